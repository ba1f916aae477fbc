import {
  type Contact,
  LASTING_REASONS,
  type Suppression,
  type SuppressionReason,
} from '#contracts/mail/audience/contacts.ts';

export interface MailPurpose {
  /** Marketing needs consent. Transactional mail answers something that its reader did. */
  kind: 'marketing' | 'transactional';
  /** To an address that a member typed in, to look at a design. */
  isTest?: boolean | undefined;
  /** Asked for by the company's own software, whose customers need not be contacts. */
  isAutomatic?: boolean | undefined;
}

type Recipient = Pick<Contact, 'status'> & { archived: boolean };

/** Why a mail stays here: `suppressed` by its address, or `skipped` for want of consent or leave. */
export interface Hindrance {
  status: 'suppressed' | 'skipped';
  errorCode:
    | Uppercase<SuppressionReason>
    | 'NOT_A_CONTACT'
    | 'NOT_SUBSCRIBED'
    | 'SENDING_SUSPENDED';
}

/** Asked at the moment of sending, since consent may be taken back while a mail waits. */
export function hindranceOf(
  { kind, isTest, isAutomatic }: MailPurpose,
  contact: Recipient | undefined,
  suppression: Pick<Suppression, 'reason'> | undefined,
): Hindrance | null {
  if (suppression && (kind === 'marketing' || LASTING_REASONS.has(suppression.reason))) {
    const errorCode = suppression.reason.toUpperCase() as Uppercase<SuppressionReason>;
    return { status: 'suppressed', errorCode };
  }
  if (kind === 'transactional') return null;
  if (contact && contact.status !== 'subscribed')
    return { status: 'skipped', errorCode: 'NOT_SUBSCRIBED' };
  const isReader = isTest || isAutomatic || (contact && !contact.archived);
  return isReader ? null : { status: 'skipped', errorCode: 'NOT_A_CONTACT' };
}
