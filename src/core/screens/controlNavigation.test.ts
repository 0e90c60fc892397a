import { expect, it } from 'vitest';
import { back, controlGroup, next, register, start, type GroupControl } from './controlNavigation';

/** A form of inputs, registered in another order than they stand in; "(b)" is hidden, "[c]" hidden but always open to steps. */
function form(layout: string) {
  const group = controlGroup();
  const opened: string[] = [];
  const controls: Record<string, GroupControl> = {};
  const withdraw: Record<string, () => void> = {};
  document.body.innerHTML = '';
  for (const word of layout.split(' ')) {
    const name = word.replace(/\W/g, '');
    const element = document.createElement('div');
    element.innerHTML = '<button></button>';
    if (name !== word) element.style.display = 'none';
    document.body.append(element);
    controls[name] = {
      element: () => element.firstElementChild,
      open: () => opened.push(name),
      alwaysNavigate: () => word.startsWith('['),
    };
  }
  for (const name of Object.keys(controls).reverse()) withdraw[name] = register(group, controls[name]!);
  return { group, opened, controls, withdraw };
}

it('steps follow the page, over what cannot be reached', async () => {
  const { group, opened, controls } = form('(a) b (c) d [e]');
  await start(group);
  next(group, controls.b!);
  next(group, controls.d!);
  next(group, controls.e!);
  back(group, controls.d!);
  back(group, controls.b!);
  expect(opened).toEqual(['b', 'd', 'e', 'b']);
});

it('a control that is gone takes no part, and one of no group stands before the first', () => {
  const { group, opened, controls, withdraw } = form('a b c');
  withdraw.b!();
  next(group, controls.a!);
  next(group, controls.b!);
  back(group, controls.b!);
  expect(opened).toEqual(['c', 'a']);
});
