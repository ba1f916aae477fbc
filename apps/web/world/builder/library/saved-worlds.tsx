/*
 * Shows the saved worlds as a list that can be searched by name, with two buttons on a row to open
 * that world. The parent hands in the library object: the list reads its worlds and loading flag,
 * and a row calls its act to open a world. The search text is local to the list, while the badge
 * for the current world comes from the world UI store.
 */
import { Folder } from 'lucide-react';
import { useState } from 'react';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySearch } from '#core/kit/overlay/fields.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { joinParts } from '#world/page/labels.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { SavedWorldSummary } from '#world/storage/saved-worlds.ts';
import { formatSaveTime, LIBRARY_TEXTS } from './library-texts.ts';
import type { Library } from './use-library.ts';

export function SavedWorlds({ library }: { library: Library }) {
  const t = useTexts(LIBRARY_TEXTS);
  const [search, setSearch] = useState('');
  const { worlds, loading } = library;
  // Filtered on each render, so a list refreshed by an action keeps the search already typed. The
  // empty text further down looks at worlds instead, so a search without a match does not bring it
  // up.
  const found = worlds.filter(({ name }) => containsFolded(name, search));

  return (
    <>
      <OverlaySearch
        label={t('search')}
        placeholder={t('searchHint')}
        value={search}
        onChange={setSearch}
      />
      {loading && <OverlayLoading label={t('loading')} />}
      {found.length > 0 && (
        <ul className="velkari-saved-worlds">
          {found.map((world) => (
            <SavedWorld key={world.worldId} saved={world} library={library} />
          ))}
        </ul>
      )}
      {!loading && worlds.length === 0 && <p className="vk-lead">{t('empty')}</p>}
    </>
  );
}

function SavedWorld({ saved, library }: { saved: SavedWorldSummary; library: Library }) {
  const t = useTexts(LIBRARY_TEXTS);
  const language = useLanguage();
  const { worldId, rooms, objects, walls, savedAt } = saved;
  // With no world loaded, world?.worldId is undefined and no row gets the badge.
  const isCurrent = worldUiStore(({ world }) => world?.worldId === worldId);
  // Goes through library.act so that opening cannot overlap another library action and the lists
  // are read again afterwards. The "open" button passes false, the "edit" button true.
  const open = (build: boolean) => library.act((engine) => engine.openSavedWorld(worldId, build));

  return (
    <li>
      <h3>
        <Folder />
        <bdi>{saved.name}</bdi>
        {isCurrent && <Badge accent>{t('current')}</Badge>}
      </h3>
      <p className="vk-note">
        {joinParts(t('counts', { rooms, objects, walls }), saved.backup && t('backup'))}
      </p>
      <p className="vk-note">{savedAt ? formatSaveTime(savedAt, language) : t('recovered')}</p>
      <div className="velkari-library-actions">
        <SecondaryButton size="sm" disabled={library.busy} onClick={() => open(false)}>
          {t('open')}
        </SecondaryButton>
        <SecondaryButton size="sm" disabled={library.busy} onClick={() => open(true)}>
          {t('edit')}
        </SecondaryButton>
      </div>
    </li>
  );
}
