/*
 * Loads the member's privacy data and hands it to the export and closure cards, which both call
 * the same reload after a change.
 */
import { isBeingPrepared } from '#contracts/accounts/account.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { AccountClosureCard } from './account-closure-card.tsx';
import { DataExportCard } from './data-export-card.tsx';

const REFRESH_MS = 5000;

export function PrivacySection() {
  const resource = useResource(() => productApi.auth.privacy(), []);
  // Before the first answer `data` is undefined, so the interval is null, as it is again once no
  // export is being prepared.
  usePolling(resource, resource.data?.exports.some(isBeingPrepared) ? REFRESH_MS : null);
  return (
    <ResourceView resource={resource} keep>
      {(privacy) => (
        <div className="app-halves">
          <DataExportCard privacy={privacy} onChanged={resource.reload} />
          <AccountClosureCard privacy={privacy} onChanged={resource.reload} />
        </div>
      )}
    </ResourceView>
  );
}
