import { byMode, type Handlers } from '../../handler';

export default {
  /** Sees the right face at every second look, and never while the company refuses. */
  'Handler/ValidateFaceRecognition.ashx': byMode({
    ValidateFace: call => {
      const looks = call.keep('faceChecks', () => ({ count: 0 }));
      const IsMatch = !call.switches.refusal && ++looks.count % 2 === 0;
      return { IsSuccess: true, IsMatch, Message: IsMatch ? '' : call.say('The face does not match.', 'ใบหน้าไม่ตรงกัน') };
    },
  }),
} satisfies Handlers;
