import type { IssuedInvitation } from '#contracts/people/members.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { issuedDeliveryNote } from './delivery-rules.ts';

export function IssuedLinkBox({ issued }: { issued: IssuedInvitation }) {
  const { t } = useText();
  const note = `${t('inviteCreated')} ${issuedDeliveryNote(issued.delivery.status, t)}`;
  return <CopyLinkBox link={issued.link} note={note} />;
}
