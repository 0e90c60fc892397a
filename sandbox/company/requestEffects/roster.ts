/*
 * Keeps approvedChanges in step with requests of four kinds: approval stores a request's roster
 * changes under its id, and revoking deletes them.
 */
import type { RequestEffects } from '../requests';
import { approvedChanges, rosterChangesOf } from '../rosterChanges';

const changesRoster: RequestEffects[string] = {
  approved: (office, request) => void approvedChanges(office).set(request.id, rosterChangesOf(request)),
  revoked: (office, request) => void approvedChanges(office).delete(request.id),
};

export default {
  TE: changesRoster,
  CSH: changesRoster,
  EXCHG: changesRoster,
  CHDO: changesRoster,
} satisfies RequestEffects;
