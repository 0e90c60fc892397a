/*
 * Binds the general attendance request to leave: it passes on a fixed description of the kind, the
 * screen's parameters and the leave form, and adds the current slide's leave record as a computed
 * value that follows the slide.
 */
import { computed } from 'vue';
import type { StateParams } from '@/core/screens/states';
import type { AbsenceKind } from '@/requests/attendance/kind';
import { useAttendanceRequest } from '@/requests/attendance/useAttendanceRequest';
import { useLeaveForm } from './form/useLeaveForm';

const leave: AbsenceKind = {
  mode: 'LV',
  rights: 'LV',
  screenCode: 'ESS0000H13',
  subScreenCode: 'EME0000001',
  rosterScreens: ['ELVH000001'],
  foldsRun: true,
  saveRight: 'SAVE',
};

export function CtrlLeaveRequest(params: StateParams = {}) {
  const request = useAttendanceRequest(leave, params, useLeaveForm);
  return {
    ...request,
    /** The record in view, as it goes to the back office. */
    model: computed(() => request.slide.value.leave),
  };
}
