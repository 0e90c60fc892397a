import type { StateParams } from '@/core/screens/states';
import { useFeedbackRequest } from './feedback/feedbackRequest';
import { useProbationList } from './list/useProbationList';
import { evaluatorMenu } from './shared/handler';

/** Those whom the user evaluates. About several of them at once he can ask colleagues for feedback. */
export function CtrlProbationView(params: StateParams) {
  const list = useProbationList({ screenCode: evaluatorMenu, typeGet: 'Evaluate', ableTab: 'TO_EVALUATE' }, params);
  const feedbackRequest = useFeedbackRequest({
    probationers: list.selectedEmployeeKeys,
    command: list.command,
    answered: list.turnOffMulti,
  });
  return { list, feedbackRequest };
}
