import type { Component } from 'vue';

/* What nobody needs before he has signed in, and everybody then. */

export { storeMenuHierarchy } from '@/shell/menus';
export { default as TabFrame } from '@/shell/TabFrame.vue';

/**
 * A page's name begins in lower case and a component's in upper case, but for the few pages named here. Components
 * must stay out: each would be a file of its own.
 */
export const pages = import.meta.glob<Component>(
  ['./**/[a-z]*.vue', './**/{BenefitRequest,OffsiteWork,ShiftExchange,PlanDayOff,Transfer}.vue', '!./SignIn/**'],
  { import: 'default' },
);
