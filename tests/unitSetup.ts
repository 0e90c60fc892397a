/*
 * Switches the texts to US English and waits for it.
 */
import { switchTable } from '@/texts';

await switchTable('en-US');
