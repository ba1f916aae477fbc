import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { IntegrationCard } from '#contracts/integrations/destinations.ts';

/** Continues a line of facts, for as long as the error still matters. */
export function LastError({
  state,
  lastErrorCode,
}: Pick<IntegrationCard, 'state' | 'lastErrorCode'>) {
  const { ti } = useIntegrationText();
  if (!lastErrorCode || state === 'connected') return null;
  return (
    <>
      {` · ${ti('lastError')}: `}
      <bdi dir="ltr">{lastErrorCode}</bdi>
    </>
  );
}
