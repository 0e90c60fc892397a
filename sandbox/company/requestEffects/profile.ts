/*
 * Applies the change an INF request carries once it is approved, and takes it back when revoked.
 */
import { applyChange, takeBackChange } from '../../profile/changes';
import type { RequestEffects } from '../requests';

export default {
  INF: {
    approved: (office, request) => applyChange(office, request),
    revoked: (office, request) => takeBackChange(office, request),
  },
} satisfies RequestEffects;
