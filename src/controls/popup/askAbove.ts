import { createApp, h, ref, Transition, type Component } from 'vue';

/**
 * Puts a component above everything until it emits `settle`, and resolves with what it settled with. Any part of the
 * app may ask, with or without a page around it.
 */
export function askAbove<T>(component: Component, props: Record<string, unknown> = {}): Promise<T | undefined> {
  return new Promise(resolve => {
    const place = document.body.appendChild(document.createElement('div'));
    const isOpen = ref(true);
    const onSettle = (result?: T) => {
      isOpen.value = false;
      resolve(result);
    };
    const onAfterLeave = () => {
      layer.unmount();
      place.remove();
    };
    const layer = createApp(() =>
      h(Transition, { name: 'layer', appear: true, onAfterLeave }, () =>
        isOpen.value ? h(component, { ...props, onSettle }) : undefined,
      ),
    );
    layer.mount(place);
  });
}
