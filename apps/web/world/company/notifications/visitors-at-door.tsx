import { usePolling } from '#core/async/use-polling.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { VisitorRow } from './visitor-row.tsx';

const REFRESH_MS = 10_000;

/** For a phone, which draws no office and hears nothing from it: its owner may be the host. */
export function VisitorsAtDoor({ organizationId }: { organizationId: string }) {
  const waiting = useResource(
    () => productApi.guests(organizationId).visits('requested'),
    [organizationId],
  );
  usePolling(waiting, REFRESH_MS);
  if (!waiting.data?.length) return null;
  return (
    <ul>
      {waiting.data.map(({ id, displayName }) => (
        <VisitorRow
          key={id}
          organizationId={organizationId}
          visitId={id}
          name={displayName}
          onDecided={waiting.reload}
        />
      ))}
    </ul>
  );
}
