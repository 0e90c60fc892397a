import { ref } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { changeOfPin } from './changes';
import { useCredentialForm } from './useCredentialForm';

/** With `isForceChange`, the gate in front of payslips and documents wants a new PIN before it opens again. */
export function CtrlChangePin({ params }: StateParams = {}) {
  const isForceChange = !!params?.isForceChange;
  const isForceChangeSuccess = ref(false);
  const form = useCredentialForm(changeOfPin(isForceChange), say => {
    isForceChangeSuccess.value = isForceChange;
    void say();
  });
  return { ...form, isForceChange, isForceChangeSuccess };
}
