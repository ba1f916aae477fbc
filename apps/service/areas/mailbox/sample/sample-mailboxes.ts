/*
 * Creates the sample mailboxes, personal and shared, in various states of connection, and then has
 * the sample mail filed into them. Each entry of the table gives a key, from which the id and the
 * address are made, and a status, from which the matching connection and sync details are derived.
 * People are named by their sample keys and turned into account ids on the way.
 */
import type { MailboxRole, MailboxStatus } from '#contracts/mailbox/mailboxes.ts';
import { createMailbox, type StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import { askToReconnect } from '#service/areas/mailbox/reconnecting.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { addSampleMail } from './sample-mail.ts';

/**
 * A personal entry gives an owner, a company one a name and members.
 */
interface SampleMailbox extends Pick<StoredMailbox, 'provider' | 'status'> {
  /** The part before the @, and the name of its `sampleId('mailbox …')`. */
  key: string;
  /**
   * Left out for a personal mailbox, which then shows its owner's name.
   */
  name?: string;
  /**
   * Without it `ownerId` is null, and that is what makes a mailbox shared.
   */
  owner?: SampleKey;
  members?: Partial<Record<SampleKey, MailboxRole>>;
  connectUser?: SampleKey;
}

/**
 * The reading tests depend on the members of `hello`: the employee must stay a viewer, and the
 * admin must not be listed, so that access without membership can be tested.
 */
const SAMPLE_MAILBOXES: SampleMailbox[] = [
  { key: 'owner', owner: 'owner', provider: 'google', status: 'active' },
  { key: 'manager', owner: 'manager', provider: 'microsoft', status: 'active' },
  { key: 'employee', owner: 'employee', provider: 'imap', status: 'active' },
  { key: 'sales', owner: 'sales', provider: 'google', status: 'auth_required' },
  { key: 'finance', owner: 'finance', provider: 'imap', status: 'auth_required' },
  { key: 'hr', owner: 'hr', provider: 'microsoft', status: 'connecting' },
  {
    key: 'hello',
    name: 'Enquiries',
    provider: 'google',
    status: 'active',
    members: { owner: 'manager', manager: 'member', sales: 'member', employee: 'viewer' },
  },
  {
    key: 'accounts',
    name: 'Accounts payable',
    provider: 'imap',
    status: 'sync_error',
    members: { finance: 'manager', owner: 'viewer' },
  },
  {
    key: 'careers',
    name: 'Careers',
    provider: 'microsoft',
    status: 'pending',
    members: { hr: 'manager' },
    connectUser: 'hr',
  },
  {
    key: 'press',
    name: 'Press',
    provider: 'google',
    status: 'disconnected',
    members: { manager: 'manager' },
  },
  {
    key: 'expo',
    name: 'Design Expo',
    provider: 'imap',
    status: 'archived',
    members: { owner: 'manager' },
  },
];

export function addSampleMailboxes(company: CompanyContext): void {
  for (const {
    key,
    name,
    owner,
    members = {},
    connectUser,
    provider,
    status,
  } of SAMPLE_MAILBOXES) {
    // Each entry has a name or an owner, so the last fallback is not reached; it only satisfies
    // the types.
    const displayName = name ?? samplePerson(owner ?? 'owner').name;
    // `vitalsOf` gives at most `connection` and `sync`, so spreading it in the middle overwrites
    // none of the other fields.
    const mailbox = createMailbox(company, {
      provider,
      status,
      displayName,
      ...vitalsOf(company, status),
      id: sampleId(`mailbox ${key}`),
      address: `${key}@sample.example`,
      ownerId: owner ? samplePerson(owner).accountId : null,
      members: Object.entries(members).map(([person, role]) => ({
        userId: samplePerson(person as SampleKey).accountId,
        role,
        notify: true,
      })),
      connectUserId: connectUser ? samplePerson(connectUser).accountId : null,
      signatureHtml: `<p><b>${displayName}</b><br>Cedar &amp; Palm</p>`,
      signatureEnabled: key === 'owner' || key === 'hello',
    });
    // In the table this concerns `sales` and `finance`, both personal, so their owners are the
    // ones asked.
    if (status === 'auth_required') askToReconnect(company, mailbox);
  }
  // Comes last, since filing a story reads its mailbox for the address and the name.
  addSampleMail(company);
}

/**
 * Keeps the details in step with the status, so that no mailbox claims to be active with a revoked
 * connection.
 */
function vitalsOf({ clock }: CompanyContext, status: MailboxStatus): Partial<StoredMailbox> {
  const connection = { state: 'connected', lastErrorCode: null };
  const sync = {
    phase: 'idle',
    lastSuccessAt: timestamp(clock, -4 * MINUTE_MS),
    lastErrorCode: null,
  };
  switch (status) {
    case 'pending':
      // Nothing was ever connected, so there are neither connection nor sync details.
      return {};
    case 'connecting':
      // Connected, but the first sync is still running and has had no success yet.
      return { connection, sync: { ...sync, phase: 'initial', lastSuccessAt: null } };
    case 'active':
      return { connection, sync };
    case 'auth_required':
      // The same state and code that `consentEnding` saves. The last success stays, as syncing
      // worked until then.
      return { connection: { state: 'revoked', lastErrorCode: 'AUTH_REQUIRED' }, sync };
    case 'sync_error':
      // The connection itself is sound; only the sync bears the error.
      return { connection, sync: { ...sync, lastErrorCode: 'PROVIDER_UNAVAILABLE' } };
    default:
      // Disconnected and archived mailboxes keep their last sync but get no connection.
      return { sync };
  }
}
