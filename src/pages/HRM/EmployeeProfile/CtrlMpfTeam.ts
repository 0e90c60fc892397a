import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useHierarchy } from '@/controls/employees/hierarchy';
import { useLoad } from '@/core/office/loads';
import { goto, keptForBack } from '@/core/screens/navigation';
import type { StateName, StateParams } from '@/core/screens/states';
import { acGetCode } from '@/core/values/lookupValues';
import { hasMenu, menuRights, menuTitle } from '@/requests/menuRights';
import { localText, resourceText } from '@/texts';
import { adminMenu, editorMenus, type EditorType, type ProfileEditParams } from './editor/handOver';
import { loadProfile, teamMenu, type Profile } from './viewer/profile';

interface Editor {
  type: EditorType;
  state: () => StateName;
  /** The row of the configuration that may forbid editing. */
  rightsKey: string;
}

interface Section {
  /** Also the key of its title where the menu's own is not used. */
  key: 'Professional' | 'Performance' | 'Personal' | 'Family' | 'Asset' | 'AdditionDetails';
  menuCode: string;
  exists?: (profile: Profile) => boolean;
  editor?: Editor;
}

const checkEmptyTabProfessional = ({ Employment, Skill, Language, list }: Profile) =>
  !Employment.size && [Skill, Language, list('WorkExperience'), list('Qualification')].every(rows => !rows.length);

const allSections: Section[] = [
  {
    key: 'Professional',
    menuCode: editorMenus.EmpProfileProfessional,
    exists: profile => !checkEmptyTabProfessional(profile),
    editor: {
      type: 'EmpProfileProfessional',
      state: () => 'goTabMenu.ProfessionalEditor',
      rightsKey: 'Professional',
    },
  },
  {
    key: 'Performance',
    menuCode: editorMenus.EmpProfileProfessional,
    exists: profile => profile.isVisible('Performance'),
  },
  {
    key: 'Personal',
    menuCode: editorMenus.EmpProfilePersonal,
    editor: {
      type: 'EmpProfilePersonal',
      state: () => 'goTabMenu.PersonalEditor',
      rightsKey: 'Personal',
    },
  },
  {
    key: 'Family',
    menuCode: editorMenus.EmpProfileFamily,
    editor: {
      type: 'EmpProfileFamily',
      state: () => (AppRoot.ClientDetail?.IsNewFamilyPage ? 'goTabMenu.FamilyEditor2' : 'goTabMenu.FamilyEditor'),
      rightsKey: 'Family',
    },
  },
  { key: 'Asset', menuCode: 'EHRM000119' },
  {
    key: 'AdditionDetails',
    menuCode: editorMenus.EmpProfileAdditionalDetails,
    editor: {
      type: 'EmpProfileAdditionalDetails',
      state: () => 'goTabMenu.AdditionaldetailsEditor',
      rightsKey: 'AdditionalDetails',
    },
  },
];

/** Back offices take change requests from their version 3 on. */
const takesChanges = () => Number.parseInt(AppRoot.PublishVersion, 10) >= 3;

export function CtrlMpfTeam({ params = {} }: StateParams = {}) {
  const screenCode = String(params.screenCode || teamMenu);
  const isAdmin = screenCode === adminMenu;

  /** An administrator looks anybody up; all others choose from their team. */
  const hierarchy = isAdmin ? null : useHierarchy({ menuCode: teamMenu });
  const accEmpID = keptForBack('employee', () => ref(String(params.HR01_EmployeeID || AppRoot.EmployeeID)));
  const empID = computed(() => hierarchy?.active.value.EmployeeID ?? acGetCode(accEmpID.value));

  const load = useLoad(
    () => empID.value,
    (id, signal) => loadProfile(id, screenCode, signal),
  );
  /** The strip asks for a tapped employee's team before it names him; the former profile goes at the tap. */
  const isLeaving = computed(() => (hierarchy?.pending.value?.EmployeeID ?? empID.value) !== empID.value);
  const model = computed(() => (isLeaving.value ? undefined : load.data.value));

  const sections = computed(() => {
    const profile = model.value;
    return profile
      ? allSections.filter(({ menuCode, exists }) => hasMenu(menuCode) && (exists?.(profile) ?? true))
      : [];
  });
  /** Kept by name: the next employee may have other sections before it. */
  const chosen = keptForBack('section', () => ref<Section['key']>());
  const activeSection = computed({
    get: () =>
      Math.max(
        0,
        sections.value.findIndex(({ key }) => key === chosen.value),
      ),
    set: index => (chosen.value = sections.value[index]?.key),
  });

  const configRow = (key: string) => model.value?.MovementFieldConfig.hashFieldAll.get(key);
  const editMenu = (section: Section) => (isAdmin ? adminMenu : section.menuCode);

  return {
    title: menuTitle(teamMenu) || menuTitle(screenCode),
    screenCode,
    hierarchy,
    accEmpID,
    load,
    hasFailed: computed(() => load.state.value === 'failed' && !isLeaving.value),
    model,
    sections,
    activeSection,

    getSubMenuTitle({ key, menuCode }: Section): string {
      if (key === 'Performance') return localText(configRow(key), 'HR55_Description');
      return isAdmin ? resourceText(key) : menuTitle(menuCode);
    },

    isAllowEdit(section: Section): boolean {
      if (!section.editor || !takesChanges()) return false;
      const { SUB, RQC } = menuRights(editMenu(section));
      const row = configRow(isAdmin ? 'Admin' : section.editor.rightsKey);
      return !!(SUB || RQC) && (!row || row.HR55_isEdit);
    },

    async gotoEditPage(section: Section): Promise<void> {
      const { editor } = section;
      if (!editor || !model.value) return;
      const handOver: ProfileEditParams = {
        HR01_EmployeeID: empID.value,
        type: editor.type,
        screencode: editMenu(section),
        resource: { SkillLevel: model.value.SkillLevel },
      };
      await goto(editor.state(), { params: { ...handOver } });
    },
  };
}
