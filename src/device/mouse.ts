/** At a desk: no finger on the glass, and no keyboard that rises over the page. */
export const hasMouse = () => matchMedia('(hover: hover) and (pointer: fine)').matches;
