/*
 * Shows the external files above one card for each storage provider. The cards report a change of
 * an account, and the count of changes is what ties them to the list.
 */
import { useReducer } from 'react';
import { ExternalFilesSection } from '#business/integrations/external-files-section.tsx';
import { StorageConnectionsCard } from '#business/integrations/storage-connections-card.tsx';
import { STORAGE_PROVIDERS } from '#contracts/integrations/integrations.ts';

export function LinkedTab() {
  // A link's status follows its account's, so the list is loaded anew after each change.
  const [changes, countChange] = useReducer((count: number) => count + 1, 0);
  // As a key, the count makes React discard the section and mount a new one when it goes from 0 to
  // 1. The cards keep their keys and stay as they are.
  return (
    <div className="ig-stack">
      <ExternalFilesSection key={changes} />
      {STORAGE_PROVIDERS.map((provider) => (
        <StorageConnectionsCard
          key={provider}
          provider={provider}
          scope="personal"
          returnTo="files"
          onChanged={countChange}
        />
      ))}
    </div>
  );
}
