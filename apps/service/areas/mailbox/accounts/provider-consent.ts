/*
 * Connects a mailbox through the authorization page of Google or Microsoft, in three steps.
 * startFlow saves a flow and gives the page's URL, takeProviderAnswer notes on it which account
 * was chosen, and completeFlow checks it, removes it and connects the mailbox. The saved flow is
 * what links the steps, and the purpose given to the consent page carries the ids needed to find
 * it again.
 */
import { randomUUID } from 'node:crypto';
import { defineConsent } from '#service/areas/consent/consent.ts';
import type { StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import { hasPassed, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { MemberContext, ServiceContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { conflict, invalid, notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { connect, connectPersonal, openToConnect } from './connecting.ts';

export const FLOW_ANSWER_PATH = '/mailboxes/answer';
/**
 * Counted from the start of the flow and checked on completion: one started at 12:00 is over at
 * about 12:15, even if the provider answered in time.
 */
const FLOW_LIFETIME_MS = 15 * MINUTE_MS;
const PROVIDER_NAMES = { google: 'Google', microsoft: 'Microsoft' };

interface Flow {
  id: string;
  accountId: string;
  provider: keyof typeof PROVIDER_NAMES;
  /** Absent for a new personal account. */
  mailboxId?: string | undefined;
  returnTo: 'admin' | 'mailbox';
  expiresAt: string;
  /** The account that was chosen at the provider. */
  granted?: { id: string; name: string };
}

const flowsOf = companyCollection<Flow>('mailbox-flows');
const consent = defineConsent<{ organizationId: string; flowId: string }>('mailbox');

/**
 * A new personal account comes with a provider alone. For an existing mailbox the id is only noted
 * here, and openToConnect decides on completion whether the caller may connect it.
 */
export function startFlow(
  caller: MemberContext,
  {
    provider,
    id: mailboxId,
    address,
    displayName,
  }: { provider: string } & Partial<Pick<StoredMailbox, 'id' | 'address' | 'displayName'>>,
  returnTo: Flow['returnTo'] = 'mailbox',
) {
  // Besides refusing 'imap', this narrows the type to the two keys that PROVIDER_NAMES has.
  if (provider !== 'google' && provider !== 'microsoft')
    throw invalid('This provider has no authorization page.');
  const { account, organizationId } = caller;
  const { id: flowId } = flowsOf(caller).save({
    id: randomUUID(),
    accountId: account.id,
    provider,
    mailboxId,
    returnTo,
    expiresAt: timestamp(caller.clock, FLOW_LIFETIME_MS),
  });
  const authorizeUrl = consent.begin(
    caller,
    { organizationId, flowId },
    {
      provider: PROVIDER_NAMES[provider],
      asks: ['Let Velkari read and send your mail?', 'هل تسمح لفيلكاري بقراءة بريدك وإرساله؟'],
      accounts: [{ id: address ?? account.email, name: displayName || account.name }],
      takesOthers: true,
      answerPath: LOCAL_ROOT + FLOW_ANSWER_PATH,
    },
  );
  // Resolving against the caller's origin makes a relative path absolute and leaves a full URL as
  // it is.
  return { authorizeUrl: new URL(authorizeUrl, caller.origin).href };
}

/** Only notes the provider's answer, since anybody may bring it. Gives the return page's path. */
export function takeProviderAnswer(context: ServiceContext, query: Record<string, string>) {
  const answer = consent.finish(context, query);
  if (!answer) return undefined;
  const { organizationId, flowId } = answer.purpose;
  // The answer comes without a member, so the company whose flows are meant is taken from the
  // purpose.
  const flows = flowsOf({ ...context, organizationId });
  // A denial removes the flow, so completing it later fails as expired.
  if (answer.account) flows.update(flowId, { granted: answer.account });
  else flows.remove(flowId);
  const outcome = answer.account ? `flow=${flowId}` : 'error=ACCESS_DENIED';
  return `/app/${organizationId}/email/oauth/return?${outcome}`;
}

/** Once, and only for the member who started it. */
export function completeFlow(caller: MemberContext, flowId: string) {
  const flow = flowsOf(caller).find(flowId);
  // Comes before the check for expiry, so another member gets not found whatever state the flow is
  // in. A flow that does not exist falls through to the conflict below.
  if (flow && flow.accountId !== caller.account.id) throw notFound();
  if (!flow?.granted || hasPassed(caller.clock, flow.expiresAt)) {
    throw conflict('OAUTH_FLOW_EXPIRED', 'This authorization is used or over. Start again.');
  }
  // Removed before anything is connected, so that one grant serves one completion.
  flowsOf(caller).remove(flowId);
  const { provider, mailboxId, returnTo, granted } = flow;
  if (!mailboxId) {
    // The new mailbox takes the granted account as its address, so there is nothing to compare it
    // with.
    const fields = { provider, address: granted.id, displayName: granted.name };
    return { returnTo, mailbox: connectPersonal(caller, fields) };
  }
  // Access is checked now and not at the start, since it may have changed while the member was at
  // the provider.
  const mailbox = openToConnect(caller, mailboxId);
  if (mailbox.address !== granted.id)
    throw conflict('ACCOUNT_MISMATCH', 'Another account was chosen at the provider.');
  return { returnTo, mailbox: connect(caller, mailbox) };
}
