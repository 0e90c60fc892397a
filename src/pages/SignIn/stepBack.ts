import { watchEffect } from 'vue';
import { offerBack } from '@/core/screens/navigation';

/** Back leaves a later step for the one before it, and the first step as it would any screen. */
export function useStepBack(isLaterStep: () => boolean, back: () => void): void {
  watchEffect(onCleanup => {
    if (isLaterStep()) onCleanup(offerBack(back));
  });
}
