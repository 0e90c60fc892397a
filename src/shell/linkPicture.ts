import { storedFileAddress } from '@/core/files/files';
import { pictureAddress } from '@/core/known/markup';
import { flagOf, type Present } from '@/core/values/replies';

/** The pictures of what the back office tells its employees: each a file code, `Img` also a whole address. */
export type Pictured = Present<{
  Img: string;
  isImgURL: boolean;
  /** A larger one for the whole text. */
  PictureContent: string;
}>;

export function linkPicture({ Img, isImgURL, PictureContent }: Pictured, isLarge = false): string {
  if (isLarge && PictureContent) return storedFileAddress(PictureContent, 'VIEW');
  if (!Img) return '';
  return flagOf(isImgURL) ? pictureAddress(Img) : storedFileAddress(Img, 'VIEW');
}
