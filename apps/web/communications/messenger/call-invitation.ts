import { withoutDirections } from '#rules/texts/bidi.ts';
import { messengerTextIn } from './messenger-texts.ts';

type InvitationText = (key: 'joinCall', values: { link: string }) => string;

const WORDINGS = Object.values(messengerTextIn).map((t) => callInvitation('', t));

export function callInvitation(link: string, t: InvitationText): string {
  return `📞 ${withoutDirections(t('joinCall', { link }))}`;
}

/** It was sent in its caller's language, and is read in one's own. */
export function withOwnInvitation(body: string, t: InvitationText): string {
  const sent = WORDINGS.find((words) => body.startsWith(words));
  return sent ? callInvitation(body.slice(sent.length), t) : body;
}
