/*
 * Serves the routes by which members list, connect, check, pause and disconnect outside accounts.
 * Connecting starts a flow, takes the provider's answer on a local route and completes through a
 * further call. Routes that act on one existing connection go through managedConnection first,
 * which decides whether the caller may touch it. Pausing and disconnecting change only the state
 * of the record and write to the audit log when something really changed.
 */
import { z } from 'zod';
import { INTEGRATION_CALLS } from '#contracts/integrations/integration-calls.ts';
import {
  type IntegrationConnection,
  STORAGE_PROVIDERS,
} from '#contracts/integrations/integrations.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, invalid, notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import {
  type Connection,
  connectionsOf,
  isOwn,
  mayManage,
  noteUse,
  visibleConnections,
} from './connections.ts';
import { fileLinksOf } from './drives/linked-files.ts';
import { countGithubLinks } from './github/github-links.ts';
import {
  completeFlow,
  FLOW_ANSWER_PATH,
  startFlow,
  takeProviderAnswer,
} from './provider-consent.ts';

const DONE = { ok: true } as const;

export function serveConnections({ company, local }: AreaHost): void {
  const serve = serving(company, INTEGRATION_CALLS);
  const connects = requires('files.read', 'integrations.admin');

  serve(
    'GET integrations/connections',
    requires('files.read', 'integrations.read', 'integrations.admin'),
    (c) => ({
      connections: visibleConnections(c.var).map((one) => connectionFor(c.var, one)),
      available: { google_drive: true, onedrive: true, github: true },
    }),
  );

  serve('POST integrations/connections/:provider/oauth/start', connects, (c, given) => {
    const provider = z.enum(STORAGE_PROVIDERS).parse(given.provider);
    // The provider parsed from the path is spread last, so it wins over one in the input.
    return { authorizeUrl: startFlow(c.var, { ...given.input, provider }) };
  });

  local.get(FLOW_ANSWER_PATH, (c) => {
    // Without a page to return to, the flow is no longer valid and the visitor sees the expired
    // page with status 410.
    const returnPage = takeProviderAnswer(c.var, c.req.query());
    return returnPage ? c.redirect(returnPage) : c.html(expiredPage(), 410);
  });

  serve('POST integrations/connections/oauth/complete', connects, (c, { input }) =>
    completeFlow(c.var, input.flowId),
  );

  serve('POST integrations/connections/:id/check', connects, (c, { id }) => {
    // Refuses an account that is disconnected, paused or waiting for a new sign-in; otherwise it
    // stamps the time and clears the last error.
    noteUse(c.var, managedConnection(c.var, id));
    return DONE;
  });

  serve(
    'POST integrations/connections/:id/pause',
    requires('integrations.admin'),
    (c, { id, input: { paused } }) => {
      const { ownership, state, accountLabel } = managedConnection(c.var, id);
      // A disconnected account is still stored but is treated as absent.
      if (state === 'available') throw notFound();
      if (ownership === 'personal') throw invalid('Only a company account can be paused.');
      // Acts only when the wish differs from the state. Pausing twice logs once, and resuming an
      // account in 'reauth_required' changes nothing, because false equals false.
      if (paused !== (state === 'paused_by_company')) {
        connectionsOf(c.var).update(id, { state: paused ? 'paused_by_company' : 'connected' });
        logAudit(
          c.var,
          paused ? 'integration.paused' : 'integration.resumed',
          `connection:${id}`,
          accountLabel,
        );
      }
      return DONE;
    },
  );

  serve('POST integrations/connections/:id/disconnect', connects, (c, { id }) => {
    const { state, accountLabel } = managedConnection(c.var, id);
    // Disconnecting again still answers ok, but writes no second audit entry.
    if (state !== 'available') {
      connectionsOf(c.var).update(id, { state: 'available' });
      logAudit(c.var, 'integration.disconnected', `connection:${id}`, accountLabel);
    }
    return DONE;
  });
}

/**
 * Returns the connection only to those who may manage it, and chooses the refusal by what the
 * caller is allowed to know.
 */
function managedConnection(caller: MemberContext, id: string): Connection {
  const connection = connectionsOf(caller).get(id);
  if (mayManage(caller, connection)) return connection;
  // Everybody sees the company's accounts, but not a colleague's own.
  throw connection.ownership === 'organization' ? forbidden() : notFound();
}

function connectionFor(caller: MemberContext, connection: Connection): IntegrationConnection {
  // Takes owner and connectedAt out of what is spread into the answer. The owner's name returns
  // only for company accounts, and the id not at all.
  const { owner, connectedAt: _connectedAt, ...shown } = connection;
  const { id, provider, ownership } = connection;
  return {
    ...shown,
    mine: isOwn(caller, connection),
    ...(ownership === 'organization' && { connectedBy: { name: owner.name } }),
    dependents:
      provider === 'github'
        ? countGithubLinks(caller, id)
        : fileLinksOf(caller).count({ connectionId: id }),
  };
}
