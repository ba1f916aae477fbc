import { Check } from 'lucide-react';
import {
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import type { Tone } from '#core/kit/tone.ts';
import { type MenuPlace, placeMenu } from './menu-placement.ts';

export interface MenuItem {
  key: string;
  label?: ReactNode;
  icon?: ReactNode;
  onSelect?(): void;
  /** When given, the item is one of a choice. */
  checked?: boolean;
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

const UNPLACED = { top: 0, left: 0, visibility: 'hidden' } as const;

export function OpenMenu({ anchor, items, label, align, onClose }: OpenMenuProps) {
  const menu = useRef<HTMLDivElement>(null);
  const place = useMenuPlace(anchor, menu, align, items.length);

  // The focused item is about to vanish; and a dialog that an item opens returns the focus here.
  function close() {
    anchor.querySelector('button')?.focus({ preventScroll: true });
    onClose();
  }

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
      style={place?.inset ?? UNPLACED}
    >
      {items.map((item) => (
        <MenuRow key={item.key} item={item} onChoose={() => choose(item)} />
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
      : { role: 'menuitemradio', 'aria-checked': item.checked };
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

function useMenuPlace(
  anchor: HTMLElement,
  menu: MenuRef,
  align: 'start' | 'end',
  itemCount: number,
) {
  const [place, setPlace] = useState<MenuPlace | null>(null);
  useLayoutEffect(() => {
    function measure() {
      if (!menu.current) return;
      setPlace(
        placeMenu({
          anchor: anchor.getBoundingClientRect(),
          menu: menu.current.getBoundingClientRect(),
          // Without a scroll bar's width, as fixed positions count it.
          view: { width: document.documentElement.clientWidth, height: window.innerHeight },
          align,
          isRtl: document.dir === 'rtl',
        }),
      );
    }
    measure();
    const shown = new AbortController();
    window.addEventListener('resize', measure, { signal: shown.signal });
    window.addEventListener('scroll', measure, { capture: true, signal: shown.signal });
    return () => shown.abort();
  }, [anchor, menu, align, itemCount]);
  return place;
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
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    // The menu lies at the end of the document: Tab from there would leave a dialog around it.
    if (event.key === 'Tab') onTab();
    if (!menu.current || (event.key !== 'ArrowDown' && event.key !== 'ArrowUp')) return;
    event.preventDefault();
    focusNeighbour(menu.current, event.key === 'ArrowDown' ? 'next' : 'previous');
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

function focusNeighbour(menu: HTMLElement, which: 'next' | 'previous'): void {
  const rows = [...menu.querySelectorAll<HTMLElement>('button:enabled')];
  if (which === 'previous') rows.reverse();
  const current = rows.findIndex((row) => row.matches(':focus'));
  rows[(current + 1) % rows.length]?.focus();
}
