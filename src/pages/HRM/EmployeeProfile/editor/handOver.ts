import type { ESSRequestParams } from '@/requests/handOver';
import type { SkillLevel } from '../viewer/profile';

/** The menu of each editor, by the name that its handler has too. */
export const editorMenus = {
  EmpProfilePersonal: 'EHRM000093',
  EmpProfileProfessional: 'EHRM000094',
  EmpProfileFamily: 'EHRM000095',
  EmpProfileAdditionalDetails: 'EHRM000134',
};

export type EditorType = keyof typeof editorMenus;

/** Stands in for each of them when an administrator edits. */
export const adminMenu = 'EHRM000001';

/** With what the viewer opens an editor. */
export interface ProfileEditParams {
  HR01_EmployeeID: string;
  type: EditorType;
  screencode: string;
  /** The scale of skill levels. */
  resource: { SkillLevel?: SkillLevel[] };
}

/** What an editor gets: from the viewer, or from the list of approvals. */
export type HandOver = Partial<ProfileEditParams & ESSRequestParams & { screenCode: string }>;
