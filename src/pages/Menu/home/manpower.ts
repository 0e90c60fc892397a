/*
 * Turns the client's manpower setting into the slides of the widget on home. The setting is
 * unpacked into configs, and one request per config goes out beside one for the metadata. The
 * replies then become slides with gender shares, and `useWidgetLoad` keeps the result. A slide
 * finds its config by position, so configs, requests and replies must stay in one order.
 */
import { AppRoot } from '@/AppRoot';
import { isBudgetFirst, manpowerParameters, readSlides, type ManpowerMetadata } from '@/controls/manpower/figures';
import { post } from '@/core/office/backOffice';
import { readJson } from '@/core/values/values';
import { list, numberOf, shape, textOf, type Read, type Sent } from '@/core/values/replies';
import { useWidgetLoad } from './cache';

/** The part of the company that one slide is about, as the dashboard takes it. */
interface ManpowerWidgetConfig {
  LayerCode?: string;
  LayerLevel?: number;
  DisplayType?: string;
  OUCode?: string;
  HierarchyCode?: string;
}

const widgetReply = shape({
  Description: textOf,
  DisplayType: textOf,
  Gender: list(shape({ Gender: textOf, Number: numberOf })),
  Slides: readSlides,
});

type Config = Partial<Record<'MP01_LayerCode' | 'MP02_DisplayType' | 'OU01_OUCode' | 'OU08_HierarchyCode', string>> & {
  MP01_LayerLevel?: number;
};

/** The company's choice stands as JSON text within a JSON text. */
function manpowerConfigs(): ManpowerWidgetConfig[] {
  // A missing setting becomes '', which `JSON.parse` rejects: absent and broken settings both end
  // in the empty list.
  try {
    const settings = readJson(JSON.parse(AppRoot.ClientDetail?.ManpowerWidget ?? '')) as
      { WidgetList?: { Config?: Config }[] } | undefined;
    return (settings?.WidgetList ?? []).flatMap(({ Config: config }) =>
      config
        ? {
            LayerCode: config.MP01_LayerCode,
            LayerLevel: config.MP01_LayerLevel,
            DisplayType: config.MP02_DisplayType,
            OUCode: config.OU01_OUCode,
            HierarchyCode: config.OU08_HierarchyCode,
          }
        : [],
    );
  } catch {
    return [];
  }
}

/** Each gender's share; without anybody there is none. */
function shares(genders: Read<typeof widgetReply>['Gender']) {
  const total = genders.reduce((sum, { Number: count }) => sum + count, 0);
  // Of 20 men and 22 women the men get 20 / 42 = "47.62%". Shares are rounded one by one, so they
  // need not add up to 100.
  return genders.map(({ Gender, Number: count }) => ({
    isMale: Gender === 'M',
    count,
    percentage: total ? `${((count / total) * 100).toFixed(2)}%` : '',
  }));
}

async function askManpower(signal: AbortSignal) {
  const configs = manpowerConfigs();
  // Null counts as an answer in the widget cache, where undefined would mean that nothing is known
  // yet.
  if (!configs.length) return null;
  // The metadata must stay first, as the rest is taken for slides. One failed request fails the
  // whole widget.
  const [metadata, ...replies] = await Promise.all([
    post<Sent<ManpowerMetadata>>('Handler/WM/ManPower/GetMetaDataManpower.ashx', {}, { signal }),
    ...configs.map(config =>
      post('Handler/WM/ManPower/GetManpowerDataDashboardWidget.ashx', { ...config }, { signal }),
    ),
  ]);
  const order = manpowerParameters(metadata, 3);
  return {
    colours: manpowerParameters(metadata, 0),
    isBudgetFirstCard: isBudgetFirst(order, 'DISPLAYCARD'),
    isBudgetFirstSlide: isBudgetFirst(order, 'DISPLAYSLIDE'),
    slides: replies.map(widgetReply).map((reply, index) => ({
      ...reply,
      genders: shares(reply.Gender),
      config: configs[index]!,
    })),
  };
}

export const useManpower = (isWanted: () => boolean) => useWidgetLoad('Manpower', isWanted, askManpower);
