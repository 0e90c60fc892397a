import { plainOf, type Row } from '../values/text';
import { create, findAll, fixedWidth, highlightedNodes, px, setStyle } from './elements';
import { codeWidth, statusMarkOf } from './resultRow';
import { codeOf, descOf, type Settings } from './settings';

/** The widest code and the widest description of a page, in one layout. */
function measure(shown: Row[], settings: Settings, measurer: HTMLElement): [code: number, description: number] {
  const line = (...nodes: (Node | string)[]) =>
    create('span', '', { display: 'block', width: 'max-content', whiteSpace: 'pre' }, ...nodes);
  const codes = shown.map(record => line(...highlightedNodes(codeOf(record, settings))));
  const descriptions = (settings.showOnlyCode ? [] : shown).map(record =>
    line(...highlightedNodes(descOf(record, settings)), `  ${statusMarkOf(record, settings)}\u00a0`),
  );
  measurer.replaceChildren(...codes, ...descriptions);
  const widest = (lines: HTMLElement[]) => Math.max(0, ...lines.map(({ offsetWidth }) => offsetWidth));
  const widths: [number, number] = [widest(codes), widest(descriptions)];
  measurer.replaceChildren();
  return widths;
}

function codeColumn(shown: Row[], widestCode: number, settings: Settings): number {
  if (settings.showOnlyDesc) return 0;
  if (settings.enableHierarchy) return widestCode > 110 ? widestCode + 20 : codeWidth(widestCode);
  return codeWidth(Math.max(...shown.map(record => plainOf(codeOf(record, settings)).length)));
}

/** Lines up the columns of a page of rows, and returns the width that they need: at least the field's. */
export function fitColumns(list: HTMLElement, shown: Row[], settings: Settings, measurer: HTMLElement, width: number) {
  const [widestCode, widestDescription] = measure(shown, settings, measurer);
  const code = codeColumn(shown, widestCode, settings);
  const unit = parseFloat(findAll(list, '.OUEmp')[0]?.style.width ?? '') || 0;
  const needed = widestDescription + code + unit + 15;
  const description = needed < width ? width - code - unit - 13 : widestDescription;
  for (const cell of findAll(list, '.CodeGnrl, .CodeEmp')) setStyle(cell, fixedWidth(code));
  for (const cell of findAll(list, '.DescGnrl, .DescEmp'))
    setStyle(cell, { width: px(description), minWidth: px(description) });
  return Math.max(needed, width);
}
