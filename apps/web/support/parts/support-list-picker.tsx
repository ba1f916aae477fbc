/*
 * Offers a searchable list in which focus stays in the text box while arrow keys or the pointer
 * move the active option. The typed text and the wanted position are the only state; the visible
 * items and the real active index are worked out from them on each render. Enter or a click hands
 * the item to the caller, which also decides when the picker goes away.
 */
import { type KeyboardEvent, type ReactNode, useEffect, useId, useState } from 'react';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import './parts.css';

const MOST_ITEMS = 50;

interface ListPickerProps<Item> {
  label: string;
  items: readonly Item[];
  render(item: Item): ReactNode;
  /** The search comes trimmed and in lower case. */
  filter(item: Item, search: string): boolean;
  onPick(item: Item): void;
  onClose(): void;
  searchLabel: string;
  emptyText: string;
  /** Inside a panel, as opposed to over the page. */
  inline?: boolean;
}

export function SupportListPicker<Item>(props: ListPickerProps<Item>) {
  const { label, items, render, filter, onPick, onClose, searchLabel, emptyText, inline } = props;
  const listId = useId();
  const [search, setSearch] = useState('');
  const [wantedIndex, setActive] = useState(0);
  const wanted = search.trim();
  const shown = items.filter((item) => !wanted || filter(item, wanted)).slice(0, MOST_ITEMS);
  // Clamps the stored position, because the items may shrink between renders. With position 7 and
  // 3 items shown it gives 2; with none shown it gives 0, not -1.
  const active = Math.max(0, Math.min(wantedIndex, shown.length - 1));
  const activeId = `${listId}-${active}`;
  const hasItems = shown.length > 0;

  // Focus never moves to the options, so the browser would not scroll to the active one by itself.
  useEffect(() => {
    document.getElementById(activeId)?.scrollIntoView({ block: 'nearest' });
  }, [activeId]);

  function onKeyDown(event: KeyboardEvent) {
    // Wraps at both ends. Adding the length keeps the remainder from going negative: from 0 of 3
    // items, a step of -1 gives (0 - 1 + 3) % 3 = 2. The hasItems check avoids a remainder by
    // zero.
    const step = (by: number) => hasItems && setActive((active + by + shown.length) % shown.length);
    const item = shown[active];
    const actions: Partial<Record<string, () => void>> = {
      ArrowDown: () => step(1),
      ArrowUp: () => step(-1),
      Enter: () => item !== undefined && onPick(item),
      Escape: onClose,
    };
    const action = actions[event.key];
    // Keys pressed during input composition belong to the input method, where Enter accepts a
    // candidate.
    if (!action || event.nativeEvent.isComposing) return;
    event.preventDefault();
    // Keeps a handled key, such as Escape, from also reaching the key handlers of the components
    // around the picker.
    event.stopPropagation();
    action();
  }

  const naming = { role: inline ? 'group' : 'dialog', 'aria-label': label };
  return (
    <div className="sup-picker" {...naming}>
      <TextInput
        autoFocus
        role="combobox"
        aria-label={searchLabel}
        aria-expanded={hasItems}
        aria-controls={listId}
        aria-activedescendant={hasItems ? activeId : undefined}
        placeholder={searchLabel}
        value={search}
        onChange={(text) => {
          setSearch(text);
          // A new search changes the order of matches, so the first one becomes active again.
          setActive(0);
        }}
        onKeyDown={onKeyDown}
      />
      <div id={listId} role="listbox" aria-label={label} hidden={!hasItems}>
        {shown.map((item, index) => (
          <button
            key={index}
            id={`${listId}-${index}`}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={index === active}
            onPointerMove={() => setActive(index)}
            onClick={() => onPick(item)}
          >
            {render(item)}
          </button>
        ))}
      </div>
      {!hasItems && <p className="app-note">{emptyText}</p>}
    </div>
  );
}
