import { randomUUID } from 'node:crypto';
import { createDraft, newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import {
  inRoutingOrder,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { isAllowedMethod } from '#service/areas/sign/sign-settings.ts';
import { draftFromTemplate, templateContentOf } from '#service/areas/sign/templates.ts';
import { findMember } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';

/** The same documents, people, checks and fields, before anybody has entered anything. */
export function duplicateDraft(caller: MemberContext, envelope: StoredEnvelope): StoredEnvelope {
  const { title, subject, message, classification, originId } = envelope;
  const { reminders, expiresInDays, allowDelegation } = envelope;
  // What the company has forbidden since gives way to its usual method.
  const authMethod = isAllowedMethod(caller, envelope.authMethod) ? envelope.authMethod : undefined;
  const originals = inRoutingOrder(envelope.recipients);
  const content = templateContentOf(caller, envelope);
  const draft = draftFromTemplate(
    caller,
    { ...content, name: title },
    {
      senderId: caller.account.id,
      people: originals.map(({ id, name, email, userId, locale }) => ({
        roleId: id,
        name,
        email,
        locale,
        // Who has left the company is written to like anybody outside.
        userId: userId && findMember(caller, userId) ? userId : undefined,
      })),
      ...{ subject, message, classification },
      ...{ authMethod, reminders, expiresInDays, allowDelegation },
      links: envelope.links,
      // A person's contract stays one. Lists and public links count only what they have made.
      originId: originId && findMember(caller, originId) ? originId : null,
    },
  );
  for (const { source } of content.documents) caller.bytes.remove(source);
  const recipients = draft.recipients.map((one, index) => ({
    ...one,
    ...checksOf(caller, originals[index] ?? one),
  }));
  return saveEnvelope(caller, { ...draft, recipients });
}

/** The signed documents, for the member to sign on top. Who signed before gets the result. */
export function countersignDraft(caller: MemberContext, envelope: StoredEnvelope): StoredEnvelope {
  const { id: me, name, email } = caller.account;
  const { title, locale, classification, links } = envelope;
  const others = envelope.recipients.filter(
    ({ userId, role }) => userId !== me && (role === 'signer' || role === 'approver'),
  );
  const copies = others.map((other) =>
    newRecipient(caller, {
      ...other,
      userId: other.userId && findMember(caller, other.userId) ? other.userId : null,
      role: 'cc',
      routingOrder: 2,
    }),
  );
  const signer = { name, email, userId: me, locale, role: 'signer', routingOrder: 1 } as const;
  return createDraft(caller, me, {
    ...{ title, locale, classification, links },
    recipients: [newRecipient(caller, signer), ...copies],
    documents: envelope.documents.map(({ name, pages, source, final }) => ({
      id: randomUUID(),
      name,
      pages,
      source: caller.bytes.copy(final ?? source),
      final: null,
    })),
  });
}

/** A host who has left the company is replaced, or nobody could start the signing. */
function checksOf(caller: MemberContext, recipient: StoredRecipient): Partial<StoredRecipient> {
  const { accessCodeHash, phone, phoneOwner, linkChannel, inPerson } = recipient;
  const own = recipient.authMethod;
  const authMethod = own && isAllowedMethod(caller, own) ? own : null;
  const host = recipient.hostUserId;
  const hostUserId = host && !findMember(caller, host) ? caller.account.id : host;
  return { authMethod, accessCodeHash, phone, phoneOwner, linkChannel, inPerson, hostUserId };
}
