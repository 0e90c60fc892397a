import { isPhone, platform } from './platform';
import { listening, type Stop } from './plugins';

/** Tells the height of the soft keyboard in pixels, 0 once it is hidden. Browsers make room by themselves. */
export function onKeyboardHeight(change: (height: number) => void): Stop {
  if (!isPhone()) return () => undefined;
  const stops = [
    import('@capacitor/keyboard').then(({ Keyboard }) =>
      Keyboard.addListener('keyboardWillShow', info => change(info.keyboardHeight)),
    ),
    import('@capacitor/keyboard').then(({ Keyboard }) => Keyboard.addListener('keyboardWillHide', () => change(0))),
  ].map(listening);
  return () => stops.forEach(stop => stop());
}

/** iOS pushes the whole page up when a field takes the focus; screens that make room themselves forbid it. */
export async function lockPageScroll(locked: boolean): Promise<void> {
  if (platform() !== 'ios') return;
  const { Keyboard } = await import('@capacitor/keyboard');
  await Keyboard.setScroll({ isDisabled: locked });
}
