/*
 * Extends an open envelope either with a member who may read it or with a link to another record.
 * Both functions check first, hand the envelope back unchanged if the entry is already there, and
 * only then record the event and save a copy with the longer list. A repeated call therefore adds
 * no second event, notice or entry. Callers must go on with the returned envelope, as the one
 * passed in is not altered.
 */
import { mailText } from '#rules/texts/bidi.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { identify } from '#service/areas/sign/envelope/drafts.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { type StoredEnvelope, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { MAIL_TEXTS } from '#service/areas/sign/sending/mail-texts.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { envelopeRecords } from './envelope-records.ts';

export function shareWith(
  caller: MemberContext,
  envelope: StoredEnvelope,
  userId: string,
): StoredEnvelope {
  const { name } = identify(caller, { name: '', email: '', userId });
  const member = findMember(caller, userId);
  // This check stands before the shortcut below, so a member whose role has lost sign.read is
  // refused even if the envelope was shared with them earlier.
  if (!member || !permissionsOf(caller, member).includes('sign.read'))
    throw conflict('SIGN_SHARE_NO_ACCESS', 'This member’s role cannot open agreements.');
  const { id, title, locale, senderId, sharedWith } = envelope;
  if (userId === senderId || sharedWith.includes(userId)) return envelope;
  recordEvent(caller, id, 'envelope.shared', { recipient: { name } });
  // The title is worded in the envelope's locale, not in one taken from the member.
  notify(caller, [userId], {
    kind: 'sign.shared',
    title: mailText(MAIL_TEXTS, locale, 'shared', { title, sender: caller.account.name }),
    link: `sign/envelopes/${id}`,
  });
  return saveEnvelope(caller, { ...envelope, sharedWith: [...sharedWith, userId] });
}

export function linkToRecord(
  caller: MemberContext,
  envelope: StoredEnvelope,
  link: { type: string; id: string },
): StoredEnvelope {
  if (link.type === envelopeRecords.collection)
    throw invalid('An agreement cannot be linked to an agreement.');
  // The result is dropped: the record is opened here only so that a failure to open it stops the
  // link.
  openRecord(caller, findKind(caller, link.type), link.id);
  if (envelope.links.some(({ id }) => id === link.id)) return envelope;
  recordEvent(caller, envelope.id, 'envelope.linked');
  return saveEnvelope(caller, { ...envelope, links: [...envelope.links, link] });
}
