/*
 * Settles one waiting request: the verdict is stored as a revision of the leave, and then the
 * requester is told. Whether the actor may decide is not checked here; the route does that before
 * it calls.
 */
import type { Decision } from '#contracts/people/hr.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { leaveOf, type StoredLeave } from './leave.ts';

/** Without an account, it was approved because nobody else may decide. */
export function decideLeave(
  actor: ActorContext,
  leave: StoredLeave,
  { version, decision, note }: { version: number; decision: Decision; note: string },
): void {
  if (leave.status !== 'submitted') throw conflict('LEAVE_NOT_PENDING', 'It no longer waits.');
  const decided = { status: decision, decidedByName: actor.account?.name ?? null };
  // Saved before anybody is told, so that no notice goes out for a verdict that was refused.
  leaveOf(actor).save(revise(leave, version, { ...decided, decisionNote: note }));
  notify(actor, [leave.userId], {
    kind: 'leave_decided',
    title: {
      says: actor.account ? decision : 'approvedAlone',
      days: [leave.firstDay, leave.lastDay],
    },
    body: note || undefined,
    link: 'people?tab=leave',
  });
}
