/*
 * Shows the settings dialog: a search field and tabs at the side, and a panel with either the
 * search results or one section. The section shown is derived on each render from the offered
 * sections, the chosen id and the id remembered from last time. Picking a tab or a result goes
 * through the same function, which remembers the section and ends the search. A result then also
 * has its setting revealed in the panel.
 */
import { X } from 'lucide-react';
import { useId, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySearch } from '#core/kit/overlay/fields.tsx';
import { WorldDialog } from '#world/dialog.tsx';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { revealSetting, SearchResults } from './search-results.tsx';
import { SectionReset } from './section-reset.tsx';
import {
  type FoundSetting,
  findSection,
  findSettings,
  offeredSections,
  type SettingsSection,
} from './section-table.ts';
import { SectionTabs } from './section-tabs.tsx';
import './settings-dialog.css';

/** Outlives the dialog, which opens there again. */
let lastSectionId: string | null = null;

export function WorldSettingsDialog() {
  const { t } = useWorldText();
  const sections = offeredSections(useWorldSession());
  // Read once, when the dialog mounts. A later change of `detailId` in the store does not move an
  // open dialog.
  const [chosenId, setChosenId] = useState(() => worldUiStore.getState().detailId);
  const [query, setQuery] = useState('');
  const panel = useRef<HTMLDivElement>(null);
  const panelId = useId();
  const section = findSection(sections, chosenId, lastSectionId);
  // Spaces alone do not count as a search, so the section stays in view.
  const isSearching = query.trim() !== '';

  function choose({ id }: SettingsSection) {
    lastSectionId = id;
    // Renders synchronously, so that the panel already holds the new section when the code after
    // it touches the DOM. Otherwise `reveal` would look for the setting among the old search
    // results.
    flushSync(() => {
      setChosenId(id);
      setQuery('');
    });
    // The panel element is the same for every section and would keep the scroll position of the
    // previous one.
    panel.current?.scrollTo(0, 0);
  }

  // The setting is found by its translated text, so the page has to show it under exactly this
  // text.
  function reveal(found: FoundSetting) {
    choose(found.section);
    if (panel.current) revealSetting(panel.current, t(found.key));
  }

  // The key on `SectionPage` remounts it for each section, so local state, such as a pending undo,
  // does not carry over to the next.
  return (
    <WorldDialog
      size="lg"
      className="velkari-settings"
      title={t('settings')}
      subtitle={t(section.id === 'notifications' ? 'settingsAccountSave' : 'settingsAutoSave')}
      onClose={closeModal}
    >
      <div className="velkari-settings-side">
        <SettingsSearch query={query} onChange={setQuery} />
        <SectionTabs sections={sections} shown={section} panelId={panelId} onChoose={choose} />
      </div>
      <div
        ref={panel}
        id={panelId}
        className="velkari-settings-panel"
        role="tabpanel"
        aria-label={t(isSearching ? 'settingsSearchResults' : section.label)}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the list of keys scrolls and has no control
        tabIndex={0}
      >
        {isSearching ? (
          <SearchResults results={findSettings(sections, query, t)} onChoose={reveal} />
        ) : (
          <SectionPage key={section.id} section={section} />
        )}
      </div>
    </WorldDialog>
  );
}

function SettingsSearch({ query, onChange }: { query: string; onChange(query: string): void }) {
  const { t } = useWorldText();
  const field = useRef<HTMLDivElement>(null);
  function clear() {
    // Focus moves before the query is emptied, because that removes the button just pressed and
    // would leave the keyboard focus nowhere.
    field.current?.querySelector('input')?.focus();
    onChange('');
  }
  return (
    <div ref={field} className="velkari-settings-search">
      <OverlaySearch
        value={query}
        onChange={onChange}
        label={t('settingsSearch')}
        placeholder={t('settingsSearch')}
      />
      {query && (
        <IconButton size="sm" label={t('settingsClearSearch')} icon={<X />} onClick={clear} />
      )}
    </div>
  );
}

/**
 * Notifications are marked as belonging to the account, the other sections to the device. Only a
 * section that lists its `fields` can be restored.
 */
function SectionPage({ section: { id, label, lead, Body, fields } }: { section: SettingsSection }) {
  const { t } = useWorldText();
  return (
    <>
      <div>
        <p className="vk-eyebrow">
          {t(id === 'notifications' ? 'settingsScopeAccount' : 'settingsScopeDevice')}
        </p>
        <h3>{t(label)}</h3>
        <p className="vk-lead">{t(lead)}</p>
      </div>
      <Body />
      {fields && <SectionReset fields={fields} />}
    </>
  );
}
