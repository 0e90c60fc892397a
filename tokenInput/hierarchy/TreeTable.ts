/*
 * Shows a tree of units as table lines and loads the units below one when it is first opened.
 * After start has fetched the top level, mouse and keys lead to activate, setOpen or choose, and
 * the TreeUser hears of the outcome. Nodes hold the state and own their lines; draw puts the lines
 * of the visible nodes into the table body. The table itself keeps the focus, and the active line
 * is marked by a class and an ARIA attribute.
 */
import { create, mark, px, take } from '../core/elements';
import { KEY } from '../core/keys';
import { text, type Row } from '../values/text';

interface TreeNode {
  /** Missing in the node that stands for an empty reply. */
  unit?: Row;
  /**
   * Missing at the top level, whose siblings are in the tree's top list.
   */
  parent?: TreeNode;
  depth: number;
  line: HTMLElement;
  /**
   * Undefined until a load succeeds, then kept, so opening the node again fetches nothing.
   */
  children?: TreeNode[];
  isOpen?: boolean;
  isLoading?: boolean;
}

interface TreeUser {
  /** The units below one, or at the top; undefined when the request failed. */
  load(parent?: Row): Promise<Row[] | undefined>;
  drawn(): void;
  /**
   * Called without a unit when the active line is one that cannot be chosen.
   */
  activated(unit?: Row): void;
  chosen(unit: Row): void;
}

const indentation = 20;
/**
 * Shared by all trees on the page, so that line ids stay unique for aria-activedescendant.
 */
let nodeCount = 0;

/** Organisation units in three columns: code, description, and the arrow that fetches and shows those below. */
export class TreeTable {
  readonly element: HTMLTableElement;
  private readonly body = create('tbody');
  private top: TreeNode[] = [];
  private active?: TreeNode;

  constructor(private readonly user: TreeUser) {
    const header = create('thead', '', {}, create('tr', '', {}, create('th'), create('th'), create('th')));
    this.element = create('table', 'HrchyTree', { outline: 'none' }, header, this.body);
    // A table takes the focus from a script only with a tabindex; -1 keeps it out of the tab
    // order.
    this.element.tabIndex = -1;
    this.element.setAttribute('role', 'treegrid');
    this.element.addEventListener('click', event => event.stopPropagation());
    this.element.addEventListener('keydown', event => this.keydown(event));
  }

  /** False when the top level could not be had. */
  async start(): Promise<boolean> {
    const units = await this.user.load();
    if (!units) return false;
    this.top = this.nodesOf(units);
    this.draw();
    return true;
  }

  /**
   * Does nothing before start has succeeded, as the top list is still empty.
   */
  enterAtTop(): void {
    this.activate(this.top[0]);
  }

  /**
   * Units with neither code nor description are dropped. If none is left, one node without a unit
   * takes their place and reads 'No Result', so a loaded list of children is never empty.
   */
  private nodesOf(units: Row[], parent?: TreeNode): TreeNode[] {
    const named = units.filter(unit => text(unit.HierarchyCode) || text(unit.Desc));
    return (named.length ? named : [undefined]).map(unit => this.createNode(unit, parent));
  }

  private createNode(unit: Row | undefined, parent?: TreeNode): TreeNode {
    const depth = parent ? parent.depth + 1 : 0;
    const icon = create('span', 'HrchyIcon liner');
    icon.setAttribute('iconStatus', unit ? text(unit.iconStatus) : 'none');
    const title = create('span', 'HrchyTitle liner', {}, unit ? text(unit.HierarchyCode) : 'No Result');
    const description = create('span', 'HrchyTitle liner', {}, text(unit?.Desc));
    const arrow = create('span', unit ? 'HrchyExpander liner' : 'liner');
    // Depth 0 has no indentation, depth 2 has 40 pixels.
    const name = create('span', 'liner', { display: 'flex', paddingLeft: px(depth * indentation) }, icon, title);
    const line = create('tr', '', {}, ...[name, description, arrow].map(part => create('td', '', {}, part)));
    line.id = `HrchyNode${++nodeCount}`;

    const node: TreeNode = { unit, parent, depth, line };
    line.addEventListener('mousemove', () => this.activate(node));
    // A click on the code or description chooses, one on the arrow opens or closes, and one
    // elsewhere in the line just activates it.
    line.addEventListener('click', ({ target }) => {
      this.activate(node);
      if (target === title || target === description) this.choose(node);
      else if (target === arrow) void this.setOpen(node, !node.isOpen);
    });
    return node;
  }

  private visible(nodes = this.top): TreeNode[] {
    // Lists a node directly before its open descendants, which is the order on screen that the up
    // and down keys rely on. A closed node hides its descendants without closing them, so they
    // reappear as they were.
    return nodes.flatMap(node => [node, ...(node.isOpen ? this.visible(node.children) : [])]);
  }

  private draw(): void {
    const nodes = this.visible();
    for (const { unit, line, isOpen } of nodes) if (unit) line.setAttribute('aria-expanded', String(Boolean(isOpen)));
    // The same line elements are put back each time, so their listeners and the active mark
    // survive.
    this.body.replaceChildren(...nodes.map(node => node.line));
    this.user.drawn();
  }

  private async setOpen(node: TreeNode, isOpen: boolean): Promise<void> {
    // The 'No Result' line cannot be opened, and a second click during a load is ignored, so one
    // node never has two loads under way.
    if (!node.unit || node.isLoading) return;
    if (isOpen && !node.children) {
      mark(node.line, 'HrchyLoading', (node.isLoading = true));
      const units = await this.user.load(node.unit);
      mark(node.line, 'HrchyLoading', (node.isLoading = false));
      // Children stay undefined after a failure, so the next attempt asks again.
      if (!units) return;
      node.children = this.nodesOf(units, node);
    }
    // At most one node among siblings is open: opening B closes A beside it, and closing a node
    // leaves the whole group closed.
    for (const sibling of node.parent?.children ?? this.top) sibling.isOpen = isOpen && sibling === node;
    this.draw();
  }

  private activate(node: TreeNode | undefined): void {
    const hasFocus = document.activeElement === this.element;
    // The active node is let through again when the table has lost the focus, so that it can be
    // won back.
    if (!node || (node === this.active && hasFocus)) return;
    this.element.focus({ preventScroll: true });
    this.active?.line.classList.remove('HrchyActive');
    this.active = node;
    node.line.classList.add('HrchyActive');
    node.line.scrollIntoView({ block: 'nearest' });
    this.element.setAttribute('aria-activedescendant', node.line.id);
    this.user.activated(choosable(node));
  }

  private choose(node: TreeNode): void {
    const unit = choosable(node);
    if (unit) this.user.chosen(unit);
  }

  private keydown(event: KeyboardEvent): void {
    const node = this.active;
    if (!node) return;
    const nodes = this.visible();
    // Undefined below the last line, which activate ignores.
    const below = nodes[nodes.indexOf(node) + 1];
    const steps: Record<number, () => unknown> = {
      [KEY.DOWN]: () => this.activate(below),
      [KEY.UP]: () => this.activate(nodes[nodes.indexOf(node) - 1]),
      // The right key opens a closed node and, on an open one, steps to its first child, which is
      // the next visible line. The left key closes an open node or goes to the parent, and does
      // nothing on a closed node at the top.
      [KEY.RIGHT]: () => (node.isOpen ? this.activate(below) : this.setOpen(node, true)),
      [KEY.LEFT]: () => (node.isOpen ? this.setOpen(node, false) : this.activate(node.parent)),
      [KEY.ENTER]: () => this.choose(node),
    };
    const step = steps[event.keyCode];
    // Other keys are left to the browser, Tab among them.
    if (!step) return;
    take(event);
    void step();
  }
}

/** Level 0 is the company itself. */
const choosable = ({ unit }: TreeNode) => (unit && text(unit.Level) !== '0' ? unit : undefined);
