/*
 * Puts the library into a dialog with two tabs, one for the current and the saved worlds and one
 * for creating an office. The library state is created once here and handed to both parts of the
 * saved tab, so they share the lists, the busy flag and the lock on actions. Errors and progress
 * appear below the tabs, whichever is chosen.
 */
import { useState } from 'react';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { WorldDialog } from '#world/dialog.tsx';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { CreateOfficeDialog } from './create-office-dialog.tsx';
import { CurrentWorld } from './current-world.tsx';
import { LIBRARY_TEXTS } from './library-texts.ts';
import { SavedWorlds } from './saved-worlds.tsx';
import { useLibrary } from './use-library.ts';
import './world-library-dialog.css';

/**
 * The strings serve both as tab values and as text keys, so a new tab needs an entry in
 * LIBRARY_TEXTS.
 */
const TABS = ['saved', 'templates'] as const;

export function WorldLibraryDialog() {
  const t = useTexts(LIBRARY_TEXTS);
  const library = useLibrary();
  const [tab, setTab] = useState<(typeof TABS)[number]>('saved');

  // A request to close is ignored while an action runs, so its outcome can still be shown. The
  // first read does not count as busy and does not block closing.
  return (
    <WorldDialog
      wide
      title={t('title')}
      subtitle={t('subtitle')}
      onClose={() => !library.busy && closeModal()}
    >
      <div className="velkari-library">
        <OverlayTabs
          label={t('tabs')}
          value={tab}
          items={TABS.map((value) => ({ value, label: t(value) }))}
          onChange={setTab}
        />
        {tab === 'saved' ? (
          <>
            <CurrentWorld library={library} />
            <SavedWorlds library={library} />
            <p className="vk-note">{t('storageNote')}</p>
          </>
        ) : (
          <CreateOfficeDialog embedded />
        )}
        {(library.error || library.busy) && (
          <div className="velkari-library-news">
            <InlineError error={library.error} />
            {library.busy && <p role="status">{t('busy')}</p>}
          </div>
        )}
      </div>
    </WorldDialog>
  );
}
