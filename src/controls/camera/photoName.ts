import { convertFormatDate } from '@/core/values/dates';

/** Photos are named after the moment in which they are taken over. */
export const photoName = () => `${convertFormatDate(new Date(), 'yyyyMMddHHmmss')}.jpg`;
