import { blockScreenshots } from '@/device/screenshots';
import { onVisit, type Visit } from './navigation';

const isPrivate = (visit: Visit | null) =>
  !!visit?.state.secondPassword || visit?.state.name === 'goTabMenu.goLoginPassword2';

// Screenshots are blocked on the way between screens and not by each page, so that no gap opens between the gate and
// what lies behind it.
onVisit((visit, from) => {
  if (isPrivate(visit) !== isPrivate(from)) void blockScreenshots(isPrivate(visit)).catch(() => undefined);
});
