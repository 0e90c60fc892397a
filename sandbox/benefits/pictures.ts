import type { SceneName } from '../pictures/scenes';

/** The path under which the benefit handlers name one of the company's drawings. */
export const benefitPicture = (name: SceneName) => `~/TB/Handler/BenefitImage.ashx?name=${name}`;
