import { computed } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { useAttendanceRequest } from '@/requests/attendance/useAttendanceRequest';
import { leave } from './leaveKind';
import { useLeaveForm } from './useLeaveForm';

export function CtrlLeaveRequest(params: StateParams = {}) {
  const request = useAttendanceRequest(leave, params, useLeaveForm);
  return {
    ...request,
    /** The record in view, as it goes to the back office. */
    model: computed(() => request.slide.value.leave),
  };
}
