import { askAbove } from '@/controls/popup/askAbove';
import DownloadPassword from './DownloadPassword.vue';

/**
 * Lets the user choose the password that a file is protected with before it is handed out. Resolves with one that the
 * company's rules allow, or with null when he would rather not.
 */
export async function askDownloadPassword(): Promise<string | null> {
  return (await askAbove<string>(DownloadPassword)) ?? null;
}
