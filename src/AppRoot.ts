import { reactive, toRaw } from 'vue';

/**
 * The app-wide state. Each area adds its members where they are lowest read:
 *
 *   declare module '@/AppRoot' { interface AppRootState { Lang: string } }
 *   addState({ Lang: 'en-US' });
 *
 * A value that follows from others is a getter, never a copy.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppRootState {}

export const AppRoot = reactive({}) as AppRootState;

export function addState(part: Partial<AppRootState>): void {
  Object.defineProperties(toRaw(AppRoot), Object.getOwnPropertyDescriptors(part));
}

const resets = new Set<() => void>();

/** Registers what must be forgotten when a user's session ends or another user may sign in. */
export function onUserReset(reset: () => void): void {
  resets.add(reset);
}

export function resetUser(): void {
  for (const reset of resets) reset();
}
