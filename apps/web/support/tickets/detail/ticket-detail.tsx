/*
 * Shows one ticket in a drawer, with its editable fields, facts, rating, follow-up actions and
 * history. useTicket supplies the loaded resource, a refresh and one editor, which the title, the
 * fields and the tags share, so they also share its busy state and error. The frame of the drawer
 * renders before the ticket arrives and has to cope without it, whereas the body is drawn by
 * SupportResourceView from loaded data. Moving to another ticket is left to the caller through
 * onOpenTicket, which the merge notice, the timeline and a finished merge use.
 */
import { GitMerge, ListChecks, MessageSquare } from 'lucide-react';
import { useState } from 'react';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { DrawerSection } from '#support/parts/drawer-section.tsx';
import { SupportError, SupportResourceView } from '#support/parts/support-states.tsx';
import { useSupportText } from '#support/support-texts.ts';
import { CreateTaskDialog, MergeTicketDialog } from './detail-dialogs.tsx';
import { Satisfaction, TicketFacts } from './ticket-facts.tsx';
import { SubjectTitle, TicketFields, TicketTags } from './ticket-fields.tsx';
import { TicketTimeline } from './ticket-timeline.tsx';
import { useTicket } from './use-ticket.ts';

interface TicketDetailProps {
  ticketId: string;
  onClose(): void;
  onOpenTicket(ticketId: string): void;
  onChanged?(): void;
}

export function TicketDetail({ ticketId, onClose, onOpenTicket, onChanged }: TicketDetailProps) {
  const { s } = useSupportText();
  const { go } = useWorkspace();
  const { resource, refresh, editor } = useTicket(ticketId, onChanged);
  // Undefined until the ticket has loaded, so the number, the title and the conversation button
  // each test it first.
  const shown = resource.data?.ticket;
  // Stands in for the subject while there is no ticket: a loading text at first, then the plain
  // drawer title if loading ended without data.
  const untitled = s(resource.state === 'loading' ? 'ibLoading' : 'ticketDetails');
  return (
    <Drawer
      size="lg"
      label={s('ticketDetails')}
      closeLabel={s('close')}
      onClose={onClose}
      eyebrow={shown ? <span dir="ltr">#{shown.number}</span> : s('ticketDetails')}
      title={shown ? <SubjectTitle ticket={shown} editor={editor} /> : untitled}
      actions={
        shown?.conversationId && (
          <SecondaryButton
            size="sm"
            icon={<MessageSquare />}
            onClick={() => go(`support/inbox/${shown.conversationId}`)}
          >
            {s('openConversation')}
          </SecondaryButton>
        )
      }
    >
      <SupportResourceView resource={resource}>
        {({ ticket, events }) => (
          <div className="sup-stack">
            {ticket.mergedIntoId && (
              <MergedNotice targetId={ticket.mergedIntoId} onOpenTicket={onOpenTicket} />
            )}
            <SupportError error={editor.error} />
            <TicketFields ticket={ticket} editor={editor} />
            <TicketTags ticket={ticket} editor={editor} />
            <TicketFacts ticket={ticket} />
            {ticket.csat && <Satisfaction {...ticket.csat} />}
            <TicketActions ticket={ticket} onChanged={refresh} onOpenTicket={onOpenTicket} />
            <DrawerSection title={s('timeline')}>
              <TicketTimeline events={events} onOpenTicket={onOpenTicket} />
            </DrawerSection>
          </div>
        )}
      </SupportResourceView>
    </Drawer>
  );
}

type Opening = Pick<TicketDetailProps, 'onOpenTicket'>;

function MergedNotice({ targetId, onOpenTicket }: Opening & { targetId: string }) {
  const { s } = useSupportText();
  return (
    <Callout>
      <p className="sup-line" role="status">
        {s('mergedNotice')}
        <SecondaryButton size="sm" onClick={() => onOpenTicket(targetId)}>
          {s('openMergedTarget')}
        </SecondaryButton>
      </p>
    </Callout>
  );
}

function TicketActions({
  ticket,
  onChanged,
  onOpenTicket,
}: Opening & { ticket: SupportTicket; onChanged(): void }) {
  const { s } = useSupportText();
  const { go, membership } = useWorkspace();
  const { tasks, update, manage } = useSupportPermissions();
  // One state for both dialogs, so they can't be open together; null means that neither is.
  const [dialog, setDialog] = useState<'task' | 'merge' | null>(null);
  const close = () => setDialog(null);

  // Closes the dialog and refreshes the ticket before leaving, so that the drawer can show the new
  // task in its history even if the user stays.
  function afterTask(taskId: string): void {
    close();
    onChanged();
    // Creating a task does not imply the right to read it. Without tasks.read the user stays on
    // the ticket instead of being sent to a page that they may not open.
    if (membership.permissions.includes('tasks.read')) go(`work/tasks/${taskId}`);
  }

  // Refreshes first, because the ticket shown here has just become a merged one, and then asks the
  // caller to open the target, where the work goes on.
  function afterMerge(targetId: string): void {
    close();
    onChanged();
    onOpenTicket(targetId);
  }

  // A task needs both the tasks and the update permission, a merge needs manage. A ticket that
  // already has a mergedIntoId offers no second merge, as the notice above leads to its target
  // instead.
  return (
    <div className="sup-line">
      {tasks && update && (
        <SecondaryButton size="sm" icon={<ListChecks />} onClick={() => setDialog('task')}>
          {s('createTask')}
        </SecondaryButton>
      )}
      {manage && !ticket.mergedIntoId && (
        <SecondaryButton size="sm" icon={<GitMerge />} onClick={() => setDialog('merge')}>
          {s('mergeTicket')}
        </SecondaryButton>
      )}
      {dialog === 'task' && (
        <CreateTaskDialog ticket={ticket} onClose={close} onCreated={afterTask} />
      )}
      {dialog === 'merge' && (
        <MergeTicketDialog ticket={ticket} onClose={close} onMerged={afterMerge} />
      )}
    </div>
  );
}
