/*
 * Chooses the icon for a file by its type: first from a table, then the picture icon for picture
 * types, and the text icon for everything else.
 */
import csvIcon from '@tabler/icons/outline/file-spreadsheet.svg?raw';
import textIcon from '@tabler/icons/outline/file-text.svg?raw';
import pdfIcon from '@tabler/icons/outline/file-type-pdf.svg?raw';
import zipIcon from '@tabler/icons/outline/file-zip.svg?raw';
import pictureIcon from '@tabler/icons/outline/photo.svg?raw';
import { isPictureType } from '@/core/values/fileNames';

/**
 * Keys must be upper case, since fileIcon looks up "xlsx" as "XLSX".
 */
const icons: Record<string, string> = {
  'PDF': pdfIcon,
  'CSV': csvIcon,
  'XLS': csvIcon,
  'XLSX': csvIcon,
  'ZIP': zipIcon,
  'RAR': zipIcon,
  '7Z': zipIcon,
};

export const fileIcon = (fileType: string) =>
  icons[fileType.toUpperCase()] ?? (isPictureType(fileType) ? pictureIcon : textIcon);
