/*
 * Shows a panel for choosing an emoji, by browsing sections or by searching, and remembers the
 * latest choices on the device. The query decides what the list holds: without results from a
 * search it shows the recent emoji and the catalogue's sections, otherwise one section of results.
 * The tabs and the list follow each other, a tab scrolling to its section and scrolling marking
 * the tab. One key handler on the panel moves the focus between the search field and the cells.
 */
import { Search } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { Language } from '#contracts/language.ts';
import { storedTexts } from '#core/browser/stored-texts.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import {
  EMOJI_SECTIONS,
  EMOJI_TEXTS,
  type EmojiSection,
  entryOf,
  searchEmoji,
} from './emoji-catalogue.ts';
import { cellBeside, sectionInView } from './emoji-grid.ts';
import '#core/kit/overlay/fields.css';
import './emoji-picker.css';

const STORAGE_KEY = 'velkari.emoji.recent';
const MOST_RECENT = 16;

/**
 * The keys of these two sections share one namespace with the catalogue's, for React and for
 * data-section, hence the underscores.
 */
const RECENT = { key: '__recent', icon: '🕘', title: 'recent' } as const;
const RESULTS = { key: '__results', icon: '', title: 'results' } as const;

interface EmojiPickerProps {
  onPick(emoji: string): void;
  onClose(): void;
  language: Language;
}

export function EmojiPicker({ onPick, onClose, language }: EmojiPickerProps) {
  const texts = EMOJI_TEXTS.of(language);
  const panel = useRef<HTMLDivElement>(null);
  const search = useRef<HTMLInputElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const [query, setQuery] = useState('');
  const [recent, setRecent] = useState(readRecentEmoji);
  const [reached, setReached] = useState<string>();
  useEscape(onClose, 'menu');
  usePressOutside(panel, onClose);
  useEffect(() => search.current?.focus({ preventScroll: true }), []);

  // An empty recent list gets neither a heading nor a tab, and the first catalogue section then
  // leads.
  const sections: EmojiSection[] =
    recent.length > 0
      ? [{ ...RECENT, entries: recent.map(entryOf) }, ...EMOJI_SECTIONS]
      : EMOJI_SECTIONS;
  const results = searchEmoji(query);
  // An empty array of results still counts as a search, so no tab is pressed then. Before the
  // first scroll the top section is the current one.
  const current = results ? null : (reached ?? sections[0]?.key);
  const shown = results ? [{ ...RESULTS, entries: results }] : sections;

  function pick(emoji: string) {
    setRecent(rememberEmoji(emoji, recent));
    onPick(emoji);
  }

  function goTo(key: string) {
    setQuery('');
    setReached(key);
    // While results are shown the sections are not in the document. Clearing the query brings them
    // back only with the next render, so the lookup waits for a frame.
    requestAnimationFrame(() => {
      const section = list.current?.querySelector<HTMLElement>(`[data-section="${key}"]`);
      list.current?.scrollTo({ top: section?.offsetTop });
    });
  }

  function onKeyDown(event: KeyboardEvent) {
    const { key, target } = event;
    // Read from the document at each key press, in drawn order. The tabs lie outside the list, so
    // arrow keys on them are left alone.
    const cells = [...(list.current?.querySelectorAll('button') ?? [])];
    const cell = cells.find((one) => one === target);
    if (key === 'Escape') onClose();
    else if (target === search.current && key === 'ArrowDown') cells[0]?.focus();
    else if (target === search.current && key === 'Enter') results?.[0] && pick(results[0].e);
    else if (cell && key.startsWith('Arrow')) {
      // Without a neighbour the focus stays where it is, except that going up from the top row
      // leads back to the search field.
      (cellBeside(cells, cell, key) ?? (key === 'ArrowUp' ? search.current : null))?.focus();
    } else return;
    // Only keys handled above get here; typing and Tab have returned already and keep their normal
    // effect.
    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <div
      ref={panel}
      className="app-emoji-panel"
      role="dialog"
      aria-label={texts.dialog}
      onKeyDown={onKeyDown}
    >
      <div className="app-emoji-search">
        <Search />
        <input
          ref={search}
          type="search"
          className="app-input app-emoji-search-input"
          placeholder={texts.search}
          aria-label={texts.search}
          autoComplete="off"
          spellCheck={false}
          value={query}
          onChange={(event) => setQuery(event.target.value)}
        />
      </div>
      <div className="app-emoji-tabs" role="toolbar" aria-label={texts.dialog}>
        {sections.map(({ key, icon, title }) => (
          <button
            key={key}
            type="button"
            className="app-emoji-tab"
            aria-label={texts[title]}
            title={texts[title]}
            aria-pressed={key === current}
            onClick={() => goTo(key)}
          >
            {icon}
          </button>
        ))}
      </div>
      <div
        ref={list}
        className="app-emoji-scroll"
        onScroll={({ currentTarget }) => !results && setReached(sectionInView(currentTarget))}
      >
        {results?.length === 0 ? (
          <p className="app-emoji-empty" role="status">
            {texts.empty}
          </p>
        ) : (
          shown.map((section) => (
            <Section key={section.key} section={section} language={language} onPick={pick} />
          ))
        )}
      </div>
    </div>
  );
}

function Section({
  section,
  language,
  onPick,
}: { section: EmojiSection } & Omit<EmojiPickerProps, 'onClose'>) {
  const { key, title, entries } = section;
  return (
    <section
      className={key === RECENT.key ? 'app-emoji-section app-emoji-recent' : 'app-emoji-section'}
      data-section={key}
    >
      <h3 className="app-emoji-heading">{EMOJI_TEXTS.text(language, title)}</h3>
      <div className="app-emoji-grid">
        {entries.map(({ e, n, a }, index) => (
          <button
            key={e}
            type="button"
            className="app-emoji-cell"
            aria-label={language === 'ar' ? a : n}
            title={language === 'ar' ? a : n}
            // Tab goes from section to section, the arrows from cell to cell.
            tabIndex={index === 0 ? 0 : -1}
            onClick={() => onPick(e)}
          >
            {e}
          </button>
        ))}
      </div>
    </section>
  );
}

function readRecentEmoji(): string[] {
  return shortlist(storedTexts(STORAGE_KEY));
}

/**
 * Returns the new list as well as storing it, so that the state and the device hold the same.
 */
function rememberEmoji(emoji: string, recent: readonly string[]): string[] {
  const next = shortlist([emoji, ...recent]);
  deviceStorage.setItem(STORAGE_KEY, JSON.stringify(next));
  return next;
}

/**
 * A Set keeps the first of equal items. Picking 🐱 from 🔥, 🐱 gives 🐱, 🔥, 🐱 and leaves 🐱, 🔥; a new
 * emoji on a full list pushes out the last of the 16.
 */
function shortlist(emoji: readonly string[]): string[] {
  return [...new Set(emoji)].slice(0, MOST_RECENT);
}
