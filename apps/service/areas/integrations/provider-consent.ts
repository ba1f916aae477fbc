/*
 * Connects a company or a member to a provider in three steps. Starting saves a pending flow and
 * gives the consent page; the provider's answer is then noted on the flow; completing it, as the
 * member who began, makes the connection. The flow record carries the state between the steps, and
 * the consent attempt holds just the organization and flow id needed to find it. No connection is
 * saved before the last step, because the answer arrives without proof of who brought it.
 */
import { randomUUID } from 'node:crypto';
import type {
  ConnectionProvider,
  OAuthCompletion,
  Ownership,
  ReturnPlace,
} from '#contracts/integrations/integrations.ts';
import { type ConsentQuestion, defineConsent } from '#service/areas/consent/consent.ts';
import { hasPassed, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { MemberContext, ServiceContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand } from '#service/frame/route.ts';
import { logAudit } from '#service/records/audit.ts';
import { companyCollection } from '#service/store/collection.ts';
import { connectionsOf, liveConnections } from './connections.ts';
import { GITHUB_ACCOUNTS } from './github/github-stand-in.ts';

export const FLOW_ANSWER_PATH = '/integrations/answer';
const FLOW_LIFETIME_MS = 15 * MINUTE_MS;

interface FlowRequest {
  provider: ConnectionProvider;
  ownership: Ownership;
  returnTo: ReturnPlace;
}

/**
 * A flow is `pending` until it ends as `connected` or `failed`. An answer with an account leaves
 * it pending and sets just `accountLabel`.
 */
interface Flow extends FlowRequest, OAuthCompletion {
  id: string;
  accountId: string;
  expiresAt: string;
  /** Set once the provider has answered with an account. */
  accountLabel?: string;
}

const flowsOf = companyCollection<Flow>('integration-flows');
const consent = defineConsent<{ organizationId: string; flowId: string }>('integration');

/** Gives the path of the provider's consent page. */
export function startFlow(caller: MemberContext, request: FlowRequest): string {
  // Checked before saving, so a refused member leaves no flow behind.
  demandRightFor(caller, request);
  const { id: flowId } = flowsOf(caller).save({
    ...request,
    id: randomUUID(),
    accountId: caller.account.id,
    status: 'pending',
    expiresAt: timestamp(caller.clock, FLOW_LIFETIME_MS),
  });
  const question = { ...questionFor(caller, request), answerPath: LOCAL_ROOT + FLOW_ANSWER_PATH };
  return consent.begin(caller, { organizationId: caller.organizationId, flowId }, question);
}

/** Only notes the provider's answer, since anybody may bring it. Gives the return page's path. */
export function takeProviderAnswer(
  context: ServiceContext,
  query: Record<string, string>,
): string | undefined {
  const answer = consent.finish(context, query);
  if (!answer) return undefined;
  const { organizationId, flowId } = answer.purpose;
  const outcome = answer.account ? { accountLabel: answer.account.id } : failed('access_denied');
  flowsOf({ ...context, organizationId }).update(flowId, outcome);
  return `/app/${organizationId}/integrations/return?flow=${flowId}`;
}

/** Only for the member who started it, and as often as they like. */
export function completeFlow(caller: MemberContext, flowId: string): OAuthCompletion {
  const flow = flowsOf(caller).get(flowId);
  if (flow.accountId !== caller.account.id) throw notFound();
  // A settled flow gives its stored outcome, so repeating the call does not connect again.
  const { status, provider, returnTo, errorCode } =
    flow.status === 'pending' ? flowsOf(caller).update(flowId, settle(caller, flow)) : flow;
  return { status, provider, returnTo, errorCode };
}

/**
 * Gives the changes for a pending flow. Expiry is tested first, so a late completion fails whether
 * or not an account was chosen.
 */
function settle(caller: MemberContext, flow: Flow): Partial<Flow> {
  const { provider, ownership, accountLabel } = flow;
  if (hasPassed(caller.clock, flow.expiresAt)) return failed('expired');
  // No answer yet: nothing changes, the flow stays pending and may be completed later.
  if (!accountLabel) return {};
  // The right may have been taken away since the start, so it is demanded again before connecting.
  demandRightFor(caller, flow);
  // The same account is let through as a renewal. With `design-studio` live, `studio-labs` fails
  // but `design-studio` does not.
  const hasOtherInstallation = liveConnections(caller, 'github').some(
    (one) => one.accountLabel !== accountLabel,
  );
  if (provider === 'github' && hasOtherInstallation) return failed('already_installed');

  // Looks beyond live connections, so that a disconnected one is found and saved again under its
  // id, which file and GitHub links refer to. An organization's connection matches whoever owned
  // it; a personal one must be the caller's own.
  const earlier = connectionsOf(caller)
    .where({ provider, ownership, accountLabel })
    .find(({ owner }) => ownership === 'organization' || owner.id === caller.account.id);
  const now = timestamp(caller.clock);
  // On a renewal the first `connectedAt` is kept, while the owner becomes the caller and the last
  // error is cleared.
  const { id } = connectionsOf(caller).save({
    id: earlier?.id ?? randomUUID(),
    ...{ provider, ownership, accountLabel },
    owner: { id: caller.account.id, name: caller.account.name },
    state: 'connected',
    connectedAt: earlier?.connectedAt ?? now,
    lastSuccessAt: now,
    lastErrorCode: null,
  });
  logAudit(caller, 'integration.connected', `connection:${id}`, accountLabel);
  return { status: 'connected' };
}

function failed(errorCode: string): Partial<Flow> {
  return { status: 'failed', errorCode };
}

/**
 * A personal connection needs no more than the right to read files.
 */
function demandRightFor(caller: MemberContext, { ownership }: FlowRequest): void {
  demand(caller, ownership === 'organization' ? 'integrations.admin' : 'files.read');
}

function questionFor(
  { account }: MemberContext,
  { provider }: FlowRequest,
): Omit<ConsentQuestion, 'answerPath'> {
  if (provider === 'github') {
    return {
      provider: 'GitHub',
      asks: ['Let Velkari read the repositories?', 'هل تسمح لفيلكاري بقراءة المستودعات؟'],
      accounts: GITHUB_ACCOUNTS,
    };
  }
  // The caller's own address is offered first, but another may be given; the id of the chosen
  // account becomes the connection's label.
  return {
    provider: provider === 'google_drive' ? 'Google Drive' : 'OneDrive',
    asks: ['Let Velkari link your files?', 'هل تسمح لفيلكاري بربط ملفاتك؟'],
    accounts: [{ id: account.email, name: account.name }],
    takesOthers: true,
  };
}
