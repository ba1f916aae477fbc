/*
 * Gives the leader of a meeting a switch for its lock and a button that ends it. Locking acts at
 * once, while ending goes through a confirm dialog whose wording depends on what hangs on the
 * meeting.
 */
import { Lock, LockOpen } from 'lucide-react';
import { bookingsIn } from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import type { MeetingDetail } from '#contracts/communications/meetings.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';

/** Who leads a meeting locks it, and ends it for everybody. */
export function HostControls({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { act } = usePanel();
  const { ask, dialog } = useConfirm();
  // A meeting that does not say whether it is locked counts as open, so the button offers to lock
  // it.
  const { locked = false, reliedOnBy } = meeting;
  const bookings = bookingsIn(meeting);
  // It is told, be it nothing, only while ending the meeting calls it off.
  const lead = text('cmEndLead') + (reliedOnBy ? ` ${text('cmCancelLead')}` : '');
  // Bookings outweigh the rest: with 3 of them the lead is the booked text with that count, and
  // the general lead is not used. With none, the lead built above applies.
  const ending = {
    title: text('cmEndQuestion'),
    lead: bookings ? text('cmCancelBookedLead', { bookings }) : lead,
    confirm: text('cmEnd'),
    danger: true,
  };
  return (
    <div className="meeting-stack" data-tight>
      <SecondaryButton
        icon={locked ? <LockOpen /> : <Lock />}
        onClick={() => act({ action: locked ? 'unlock' : 'lock' })}
      >
        {text(locked ? 'cmUnlock' : 'cmLock')}
      </SecondaryButton>
      <Button variant="danger" onClick={() => ask(ending, () => act({ action: 'end' }))}>
        {text('cmEnd')}
      </Button>
      {dialog}
    </div>
  );
}
