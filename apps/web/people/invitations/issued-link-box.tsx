/*
 * Shows the link of a just issued invitation with a note on what happened to its e-mail.
 */
import type { IssuedInvitation } from '#contracts/people/members.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { issuedDeliveryNote } from './delivery-rules.ts';

interface IssuedLinkBoxProps {
  issued: IssuedInvitation;
  /** Where no row beside it says for whom it is. */
  email?: string;
}

export function IssuedLinkBox({ issued, email }: IssuedLinkBoxProps) {
  const { t } = useText();
  // The parts are joined in this order, and a missing address drops out. Isolating the address
  // keeps its direction from disturbing the text around it in a right-to-left language.
  const note = [
    email && `${isolateText(email)}:`,
    t('inviteCreated'),
    issuedDeliveryNote(issued.delivery.status, t),
  ];
  return <CopyLinkBox link={issued.link} note={note.filter(Boolean).join(' ')} />;
}
