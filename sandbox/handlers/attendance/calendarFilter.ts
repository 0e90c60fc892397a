/*
 * Keeps each user's calendar filter on the server, under the user's ID, and returns null until one
 * has been saved.
 */
import { byMode, type Call, type Handlers } from '../../handler';

/** What each user wants to see in the calendars. */
const filters = (call: Call) => call.keep('calendarFilters', () => new Map<string, object>());

export default {
  'K5/SysView/CalendarHandler.ashx': byMode({
    GetCalendarJson: call => filters(call).get(call.user.id) ?? null,
    SaveCalendarJson: call => {
      // Saving replaces the whole former filter.
      filters(call).set(call.user.id, JSON.parse(call.field('JsonStr')));
      return {};
    },
  }),
} satisfies Handlers;
