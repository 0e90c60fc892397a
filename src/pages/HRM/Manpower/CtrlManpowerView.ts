import { computed, reactive, shallowRef } from 'vue';
import { useLoad } from '@/core/office/loads';
import { choose } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { isState } from '@/core/screens/states';
import { acGetDesc, acGetExtra1, acGetExtra2, acGetExtra3, codeOf } from '@/core/values/lookupValues';
import { isJson } from '@/core/values/values';
import { menuRights, menuTitle } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { readSettings } from './dashboard/settings';
import { sayLoadFailed, useUnitSection } from './dashboard/useUnitSection';
import {
  askDashboard,
  askStart,
  makeManpowerParams,
  type GivenParams,
  type ManpowerRequestParams,
} from './dashboard/wire';
import { additionalResourceMenu, manpowerMenu, type RequestUnit } from './rows/unit';

function requestChoices() {
  const budget = menuRights(manpowerMenu).SUB ? resourceText('ManpowerRequestBudget') : '';
  return [
    { value: 'goTabMenu.budgetRequest', text: budget },
    { value: 'goTabMenu.additionalResource', text: menuTitle(additionalResourceMenu) },
  ].filter(({ text }) => text);
}

/** `given` is the layer of a home widget; without one the dashboard opens on the user's own. */
export function CtrlManpowerView(given: GivenParams = {}) {
  const start = useLoad(
    () => true,
    (_, signal) => askStart(signal),
    now => {
      if (!now?.defaultLayer) return;
      picked.value = makeManpowerParams({ ...(given.LayerCode ? given : now.defaultLayer), ParentLayerCode: '' });
      defaultParams.value = picked.value;
      Object.assign(params, picked.value);
    },
  );
  const settings = computed(() => readSettings(start.data.value?.metadata));

  /** What the pickers hold. */
  const params = reactive(makeManpowerParams({}));
  const defaultParams = shallowRef<ManpowerRequestParams>();
  /** What the figures are about. It follows the pickers once they have come to a display type. */
  const picked = shallowRef<ManpowerRequestParams | null>(null);
  /** The pickers as they stood before another unit was begun with. */
  const earlier = shallowRef<ManpowerRequestParams>();

  const isFirst = () => picked.value === defaultParams.value;
  const dashboard = useLoad(
    () => picked.value,
    async (asked, signal) => {
      try {
        return await askDashboard(asked, signal);
      } catch (failure) {
        if (!signal.aborted && !isFirst()) void sayLoadFailed(failure);
        throw failure;
      }
    },
    now => {
      if (now && isFirst()) params.ParentLayerCode = now.Code;
      section.shown.value = now ? { ...picked.value!, ParentLayerCode: params.ParentLayerCode } : null;
    },
  );
  const section = useUnitSection(settings);

  /** Another unit asks for its display type anew. False when the same one was picked again. */
  function beginWith(member: 'OUCode' | 'LayerCode', former: string): boolean {
    if (codeOf(params[member]) === codeOf(former)) return false;
    earlier.value ??= { ...params, [member]: former };
    params.DisplayType = '';
    return true;
  }

  const ddlRequest = requestChoices();

  return {
    title: menuTitle(manpowerMenu),
    start,
    settings,
    params,
    defaultParams,
    dashboard,
    section,
    isNoData: computed(() => !!start.data.value && !start.data.value.defaultLayer),
    displayType: computed(() => acGetDesc((earlier.value ?? params).DisplayType)),
    canRequest: computed(() => picked.value?.DisplayType === 'POS' && ddlRequest.length > 0),

    pickOU(unit: string, former: string): void {
      if (beginWith('OUCode', former)) params.LayerCode = acGetExtra1(unit);
    },

    pickLayer: (_: string, former: string) => void beginWith('LayerCode', former),

    pickDisplayType(DisplayType: string, former: string): void {
      if (codeOf(DisplayType) === codeOf(former)) return;
      // A plain code is one that the list does not know, and would stand for each of the three.
      const known = isJson(params.LayerCode) ? params.LayerCode : '';
      const layer = {
        LayerLevel: acGetExtra1(known),
        HierarchyCode: acGetExtra2(known),
        OUCode: acGetExtra3(known),
      };
      const now = makeManpowerParams(layer, params);
      Object.assign(params, { LayerLevel: now.LayerLevel, HierarchyCode: now.HierarchyCode });
      if (now.OUCode !== codeOf(params.OUCode)) params.OUCode = now.OUCode;
      earlier.value = undefined;
      picked.value = now;
    },

    /** Without a display type nothing was loaded, and the old figures must not stand under a new name. */
    endPicking(): void {
      Object.assign(params, earlier.value);
      earlier.value = undefined;
    },

    async clickOnDropdownList(): Promise<void> {
      const state = await choose(ddlRequest);
      if (!state || !isState(state) || !picked.value) return;
      const { OUCode, HierarchyCode, LayerCode, DisplayType } = picked.value;
      const unit = {
        OU01_OUCode: OUCode,
        OU08_HierarchyCode: HierarchyCode,
        OU03_FunctionCode: LayerCode,
        MP02_DisplayType: DisplayType,
      } satisfies RequestUnit;
      await goto(state, { params: unit });
    },
  };
}
