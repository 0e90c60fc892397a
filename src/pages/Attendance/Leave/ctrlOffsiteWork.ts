/*
 * Runs off-site work on the attendance request and the leave's form. When a slide's record
 * arrives, its list of types is made uniform and its type is chosen if the form has none yet. The
 * screen's choices then go through the form's own methods, unless the type is locked.
 */
import { computed, shallowRef, watch } from 'vue';
import type { StateParams } from '@/core/screens/states';
import { listOf, textOf, type Sent } from '@/core/values/replies';
import { useAttendanceRequest, type AttendanceSlide } from '@/requests/attendance/useAttendanceRequest';
import type { AttendanceScreen } from '@/requests/attendance/useAttendanceScreen';
import type { BaseType } from './form/leaveRecord';
import { useLeaveForm } from './form/useLeaveForm';
import { offsiteWork } from './offsite/offsiteKind';

interface OffsiteType {
  Code: string;
  Desc: string;
  IconName: 'emojiWFH' | 'emojiOffsitework';
}

/**
 * Codes may come as numbers, so they become text: 7 turns into "7", which also serves as the name
 * if there is no description. "WFH01" gets the home icon by its prefix.
 */
const typesIn = (rows: unknown) =>
  listOf(rows as Sent<OffsiteType[]>).map((row): OffsiteType => {
    const Code = textOf(row.Code);
    const IconName = Code.startsWith('WFH') ? 'emojiWFH' : 'emojiOffsitework';
    return { ...row, Code, Desc: textOf(row.Desc) || Code, IconName };
  });

/** A leave's form, but that its types come with the record and not from a lookup. */
function useOffsiteForm(slide: AttendanceSlide, screen: AttendanceScreen) {
  const form = useLeaveForm(slide, screen);
  const { leave: record, isReadonly } = form;
  const types = shallowRef<OffsiteType[]>([]);

  watch(
    slide.loaded.data,
    found => {
      if (!found) return;
      const offered = typesIn(found.OWReasonType);
      // A later reply without a list keeps the types known so far, and the record gets them back
      // in the next step.
      if (offered.length) types.value = offered;
      record.OWReasonType = types.value;
      // A type that is already chosen outlasts a record that is loaded again.
      if (!record.LVType) form.chooseType(textOf(found.OWType));
    },
    { flush: 'sync' },
  );

  return {
    ...form,
    types,
    typeName: computed(() => types.value.find(({ Code }) => Code === textOf(record.LVType))?.Desc ?? record.LVType),

    selectedOWType(code: string): void {
      if (!isReadonly.value.type) form.chooseType(code);
    },

    selectedOWBaseType(base: string): void {
      if (!isReadonly.value.type) form.chooseBaseType(base as BaseType);
    },
  };
}

export function ctrlOffsiteWork(params: StateParams = {}) {
  const request = useAttendanceRequest(offsiteWork, params, useOffsiteForm);
  return {
    ...request,
    /** The record in view, under the leave's field names. */
    model: computed(() => request.slide.value.leave),
  };
}
