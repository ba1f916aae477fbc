import { Check } from 'lucide-react';
import {
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { createPortal } from 'react-dom';
import { isInField } from '#core/browser/in-field.ts';
import { itemAfter } from '#core/browser/item-after.ts';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { foldSpelling } from '#rules/texts/search-matching.ts';
import { useMenuPlace } from './use-menu-place.ts';

export interface MenuItem {
  key: string;
  label?: ReactNode;
  icon?: ReactNode;
  onSelect?(): void;
  /** When given, the item is one of a choice. */
  checked?: boolean;
  /** Others may be checked beside it. */
  multiple?: boolean;
  tone?: Tone;
  disabled?: boolean;
  separator?: boolean;
  /** The label heads the items below it. */
  title?: boolean;
}

interface OpenMenuProps {
  anchor: HTMLElement;
  items: readonly MenuItem[];
  label: string;
  align: 'start' | 'end';
  onClose(): void;
}

type MenuRef = RefObject<HTMLDivElement | null>;

const TYPING_PAUSE_MS = 1000;
const UNPLACED = { top: 0, left: 0, visibility: 'hidden' } as const;

export function OpenMenu({ anchor, items, label, align, onClose }: OpenMenuProps) {
  const menu = useRef<HTMLDivElement>(null);
  const place = useMenuPlace(anchor, menu, align, items.length);
  const isPlaced = place !== null;

  // Hidden until it is placed, nothing in it could take the focus.
  useLayoutEffect(() => {
    if (isPlaced) rowsOf(menu)[0]?.focus({ preventScroll: true });
  }, [isPlaced]);

  // The focused item is about to vanish; and a dialog that an item opens returns the focus here.
  function close() {
    anchor.querySelector('button')?.focus({ preventScroll: true });
    onClose();
  }

  const nameOf = useNamesakes(items.map(({ label }) => label));
  const named = ({ label, ...item }: MenuItem): MenuItem => ({
    ...item,
    label: typeof label === 'string' ? nameOf(item.key, label) : label,
  });

  function choose(item: MenuItem) {
    close();
    item.onSelect?.();
  }

  useEscape(close, 'menu');
  useMenuListeners(anchor, menu, { onPressOutside: onClose, onTab: close });

  return createPortal(
    <div
      ref={menu}
      className="app-menu"
      role="menu"
      aria-label={label}
      data-align={align}
      data-portal="true"
      data-up={place?.opensUp || undefined}
      style={place ? { ...place.inset, maxBlockSize: `min(70dvh, ${place.room}px)` } : UNPLACED}
    >
      {items.map((item) => (
        <MenuRow key={item.key} item={named(item)} onChoose={() => choose(item)} />
      ))}
    </div>,
    anchor.closest('.vk-app') ?? document.body,
  );
}

function MenuRow({ item, onChoose }: { item: MenuItem; onChoose(): void }) {
  if (item.separator) return <hr className="app-menu-sep" />;
  if (item.title) return <div className="app-menu-title">{item.label}</div>;
  const role =
    item.checked === undefined
      ? { role: 'menuitem' }
      : {
          role: item.multiple ? 'menuitemcheckbox' : 'menuitemradio',
          'aria-checked': item.checked,
        };
  return (
    <button
      type="button"
      {...role}
      data-tone={item.tone}
      disabled={item.disabled}
      onClick={onChoose}
    >
      {item.icon}
      <span>{item.label}</span>
      {item.checked && <Check className="app-menu-check" />}
    </button>
  );
}

function useMenuListeners(
  anchor: HTMLElement,
  menu: MenuRef,
  { onPressOutside, onTab }: { onPressOutside(): void; onTab(): void },
): void {
  const onPointerDown = useEffectEvent((event: PointerEvent) => {
    const isInside = event.composedPath().some((node) => node === anchor || node === menu.current);
    if (!isInside) onPressOutside();
  });
  const typed = useRef({ text: '', at: 0 });

  /** Letters lead to the item that begins with them, as in a list of the system's own. */
  function onLetter(event: KeyboardEvent) {
    const isGoingOn = event.timeStamp - typed.current.at < TYPING_PAUSE_MS;
    const text = (isGoingOn ? typed.current.text : '') + event.key;
    typed.current = { text, at: event.timeStamp };
    event.preventDefault(); // or the page takes a letter that no item begins with
    const wanted = foldSpelling(text);
    rowsOf(menu)
      .find(({ textContent }) => foldSpelling(textContent).startsWith(wanted))
      ?.focus();
  }

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    // The menu lies at the end of the document: Tab from there would leave a dialog around it.
    if (event.key === 'Tab') onTab();
    const isCommand = event.ctrlKey || event.metaKey || event.altKey;
    if (/^\S$/u.test(event.key) && !isCommand && !isInField(event.target)) onLetter(event);
    // The key that opened the menu, held a moment too long, must not choose from it.
    if (event.key === 'Enter' && event.repeat) event.preventDefault();
    const row = itemAfter(rowsOf(menu), event.key, ['ArrowUp', 'ArrowDown']);
    if (!row) return;
    event.preventDefault();
    row.focus();
  });
  useEffect(() => {
    const shown = new AbortController();
    document.addEventListener('pointerdown', onPointerDown, {
      capture: true,
      signal: shown.signal,
    });
    document.addEventListener('keydown', onKeyDown, { capture: true, signal: shown.signal });
    return () => shown.abort();
  }, []);
}

function rowsOf({ current: menu }: MenuRef): HTMLElement[] {
  return menu ? [...menu.querySelectorAll<HTMLElement>('button:enabled')] : [];
}
