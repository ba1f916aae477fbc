/*
 * Puts translated texts into the two forms that start from a ticket, one creating a task and one
 * merging the ticket into another. Each dialog takes its own callback out of the props and hands
 * it on as onDone, while ticket and onClose pass through unchanged. Neither closes itself after
 * success: the callback of the caller has to do that.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { useSupportText } from '#support/support-texts.ts';
import { TicketMergeForm, TicketTaskForm } from '#support/tickets/ticket-forms.tsx';

interface DialogProps {
  ticket: SupportTicket;
  onClose(): void;
}

export function CreateTaskDialog({
  onCreated,
  ...form
}: DialogProps & { onCreated(taskId: string): void }) {
  const { s } = useSupportText();
  const texts = {
    title: s('createTask'),
    lead: s('createTaskLead'),
    name: s('taskName'),
    description: s('fieldDescription'),
    due: s('taskDue'),
    confirm: s('createTask'),
  };
  return <TicketTaskForm {...form} texts={texts} onDone={onCreated} />;
}

export function MergeTicketDialog({
  onMerged,
  ...form
}: DialogProps & { onMerged(targetId: string): void }) {
  const { s } = useSupportText();
  // The lead names the ticket that is open here, since the target is not chosen yet. `explains`
  // words the two targets that need a reason: this ticket itself, and one already merged.
  const texts = {
    title: s('mergeTicket'),
    lead: s('mergeLead', { n: form.ticket.number }),
    number: s('mergeTarget'),
    find: s('mergeFind'),
    reason: s('mergeReason'),
    confirm: s('mergeConfirm'),
    explains: { self: s('mergeSelf'), merged: s('mergeTargetMerged') },
  };
  return <TicketMergeForm {...form} texts={texts} onDone={onMerged} />;
}
