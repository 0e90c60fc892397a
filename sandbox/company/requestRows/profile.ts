import { changeOf } from '../../profile/changes';
import type { RequestRows } from '../requestRow';

export default {
  INF(call, request) {
    const { Type, DataDetail } = changeOf(request);
    return { Type, DataDetail: call.say(...DataDetail) };
  },
} satisfies RequestRows;
