/*
 * Reads a profile change out of its request and words its detail through call.say, leaving the
 * type as it is.
 */
import { changeOf } from '../../profile/changes';
import type { RequestRows } from '../requestRow';

export default {
  INF: {
    name: ['Employee information', 'ข้อมูลพนักงาน'],
    row(call, request) {
      const { Type, DataDetail } = changeOf(request);
      return { Type, DataDetail: call.say(...DataDetail) };
    },
  },
} satisfies RequestRows;
