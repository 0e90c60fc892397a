/*
 * Names FLEXI requests; having no row function, they show their record's own fields.
 */
import type { RequestRows } from '../requestRow';

export default { FLEXI: { name: ['Insurance plan', 'แผนประกัน'] } } satisfies RequestRows;
