/*
 * Builds the list row of an employee movement. The request is read into its type, the values sent
 * and the changes; the type then picks the title, route and menu code, while codes turn into
 * names.
 */
import { movementOf } from '../../movement/employment';
import { movementKinds } from '../../movement/kinds';
import { nameOf } from '../../movement/masterData';
import { jsonDate } from '../days';
import type { RequestRows } from '../requestRow';

export default {
  MM: {
    name: ['Employee movement', 'การเปลี่ยนแปลงสถานภาพ'],
    row(call, request) {
      const { type, sent, changes } = movementOf(request);
      // A type without an entry in movementKinds throws here, so a new type needs one first.
      const { title, route, menuCode } = movementKinds[type]!;
      // Position first, then unit; an empty name is dropped before joining, so one alone leaves no
      // stray comma.
      const place = [nameOf(call, 'positions', changes.OU04_PositionCode), nameOf(call, 'units', changes.OU01_OUCode)];
      return {
        Type: type,
        TypeDesc: call.say(...title),
        MovementRoute: route,
        MenuCode: menuCode,
        EffectiveDateFrom: jsonDate(request.dates[0]!),
        ReasonDetail: nameOf(call, type === 'TRM' ? 'leavingReasons' : 'reasons', sent.HR61_MovementReason),
        DataDetail: place.filter(name => name).join(', '),
      };
    },
  },
} satisfies RequestRows;
