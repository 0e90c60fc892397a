import { create, onPress } from './elements';
import { setDataItem } from './library';

export const pageSize = 10;

/** Which ten of a list are on show, and the footer that turns them. */
export class Pages {
  PageIndex = 0;
  PageCount = 0;
  Pager?: HTMLElement;
  PagerCtrl?: HTMLElement;

  /** `RePop` draws the page again; after a turn it is told the place at which the user enters the new page. */
  constructor(
    private readonly input: HTMLInputElement,
    readonly RePop: (place?: number) => void,
  ) {}

  /** The items of the current page, or of the last one when the list has become too short for it. */
  cut<Item>(items: Item[]): Item[] {
    this.PageCount = Math.ceil(items.length / pageSize);
    this.PageIndex = Math.max(0, Math.min(this.PageIndex, this.PageCount - 1));
    return items.slice(this.PageIndex * pageSize, (this.PageIndex + 1) * pageSize);
  }

  ChangePage(index: number, place = 0): void {
    const exists = index >= 0 && index < this.PageCount;
    if (exists) this.PageIndex = index;
    // Only a blur that this very turn causes may keep the focus in the field.
    setDataItem(this.input, 'PageFocus', true);
    try {
      this.RePop(exists ? place : undefined);
    } finally {
      setDataItem(this.input, 'PageFocus', false);
    }
  }

  NextP(): void {
    this.ChangePage(this.PageIndex + 1);
  }

  BackP(): void {
    this.ChangePage(this.PageIndex - 1, pageSize - 1);
  }

  drawFooter(information = ''): HTMLElement {
    const link = (className: string, act: () => void, ...children: Node[]) => {
      const element = create('a', className, {}, ...children);
      onPress(element, act);
      return element;
    };
    const buttons = Array.from({ length: this.PageCount }, (_, index) => {
      const sign = create('span', index === this.PageIndex ? 'Page_U Page_S' : 'Page_U');
      const button = link('apage', () => this.ChangePage(index), sign);
      button.setAttribute('pageIndex', String(index));
      return button;
    });
    const arrows = [link('Page_B', () => this.BackP()), link('Page_N', () => this.NextP())];
    this.PagerCtrl = this.PageCount > 1 ? create('div', 'Page_PW', {}, ...arrows) : undefined;
    this.Pager = create('div', '', {}, create('div', 'Page_Info', {}, information));
    this.Pager.append(this.PagerCtrl ?? '', create('div', 'PC', {}, ...buttons));
    return this.Pager;
  }
}
