/*
 * The page on which a person lands after giving or refusing consent at a provider. It reads the
 * flow's id from the address, asks the service to complete the flow, and shows how it ended. A
 * settled flow also hands over to `returnFromProviderWindow` with the place to go, while a pending
 * one stays here with a link to that same place.
 */
import { useEffect } from 'react';
import { Link, useSearchParams } from 'react-router';
import type { OAuthCompletion } from '#contracts/integrations/integrations.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { returnFromProviderWindow } from '#core/routes/provider-window.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useIntegrationsApi } from './integration-hooks.ts';
import { ConnectionStateChip } from './integration-kit.tsx';
import { INTEGRATION_TEXTS, useIntegrationText } from './integration-texts.ts';
import './parts/rows.css';

/**
 * Turns the outcome of a flow into a connection state, so the usual chip can show it: `pending`
 * reads as `connecting`, `failed` as `error`.
 */
const STATES = { connected: 'connected', pending: 'connecting', failed: 'error' } as const;

/** Completes the flow again at every load: the service gives the same answer each time. */
export function IntegrationOAuthReturn() {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi();
  // An address without `flow` gives an empty id, which is still sent, so the service's answer
  // decides what is shown.
  const flowId = useSearchParams()[0].get('flow') ?? '';
  const completion = useResource(() => api.connections.complete(flowId), [api, flowId]);
  return (
    <Page>
      <PageHeader title={ti('returnTitle')} />
      <ResourceView resource={completion} keep>
        {(flow) => <Outcome {...flow} />}
      </ResourceView>
    </Page>
  );
}

function Outcome({ status, provider, returnTo, errorCode }: OAuthCompletion) {
  const { ti } = useIntegrationText();
  const isForFiles = returnTo === 'files';
  const home = companyHomePath(useWorkspace().organizationId);
  // A flow begun from the files goes back to their external tab, any other to the integrations
  // page.
  const target = home + (isForFiles ? '/files?tab=external' : '/admin/integrations');
  // Runs after rendering because it acts outside React. `target` is a string, so an equal path at
  // the next render does not run it again.
  useEffect(() => {
    if (status !== 'pending') returnFromProviderWindow(target);
  }, [status, target]);

  const name = ti(`p_${provider}`);
  // A code without a text of its own falls back to the general reason and is not shown raw, unlike
  // in `LastError`.
  const reason = `f_${errorCode}`;
  return (
    <Card className="ig-stack" title={name} action={<ConnectionStateChip state={STATES[status]} />}>
      {status === 'connected' && (
        <Callout tone="success">{ti('returnConnected', { provider: name })}</Callout>
      )}
      {status === 'pending' && <Callout>{ti('returnPending')}</Callout>}
      {status === 'failed' && (
        <Callout tone="error">
          {ti('returnFailed')} {ti(INTEGRATION_TEXTS.has(reason) ? reason : 'f_generic')}
        </Callout>
      )}
      <Link className="vk-btn vk-btn-primary" to={target} replace>
        {ti(isForFiles ? 'backToFiles' : 'backToHub')}
      </Link>
    </Card>
  );
}
