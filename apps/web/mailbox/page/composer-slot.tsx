import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { Dialog } from '#core/kit/page/dialog.tsx';
import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';
import type { ComposeSeed } from '#mailbox/kit/compose-seed.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';

interface ComposerSlotProps {
  seed: ComposeSeed | null;
  /** Those to send from. */
  mailboxes: Mailbox[];
  onClose(): void;
  onSent(): void;
}

export function ComposerSlot({ seed, onClose }: ComposerSlotProps) {
  const { e } = useMailboxText();
  if (!seed) return null;
  return (
    <Dialog title={e('newMessage')} closeLabel={e('close')} onClose={onClose}>
      <NotBuiltYet />
    </Dialog>
  );
}
