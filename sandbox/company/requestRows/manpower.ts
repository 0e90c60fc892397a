/*
 * Names the manpower request kind, MP, and gives it no row builder.
 */
import type { RequestRows } from '../requestRow';

export default { MP: { name: ['Manpower', 'อัตรากำลัง'] } } satisfies RequestRows;
