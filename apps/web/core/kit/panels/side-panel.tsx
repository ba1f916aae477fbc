import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { isInField } from '#core/browser/in-field.ts';
import { onBarePress } from '#core/kit/layers/modal-layer.tsx';
import { useEntered } from '#core/kit/layers/use-entered.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusRescue } from '#core/kit/layers/use-focus-rescue.ts';
import { returnFocus, useFocusTrap } from '#core/kit/layers/use-focus-trap.ts';
import { useMediaQuery, WIDE_QUERY } from '#core/kit/styles/use-media-query.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { holdOpenedRow } from './hold-row.ts';
import './dialog.css';
import './side-panel.css';

interface SidePanelProps {
  expanded?: boolean;
  onClose(): void;
  label: string;
  size?: 'sm' | 'md' | 'lg';
  children: ReactNode;
}

/**
 * One record beside its list: docked where the dashboard has room, a drawer everywhere else. Both
 * forms are the same elements, so that what is typed into them outlasts a change of the window.
 */
export function SidePanel({ expanded, onClose, label, size, children }: SidePanelProps) {
  const isInOffice = useOptionalWorkspace()?.surface === 'spatial';
  const isDocked = useMediaQuery(WIDE_QUERY) && !isInOffice;
  const panel = useRef<HTMLElement>(null);
  useFocusTrap(panel, !isDocked);
  useFocusBeside(panel, isDocked);
  useFocusRescue(panel);
  useEscape(onClose, isDocked ? 'panel' : 'modal');
  const isEntered = useEntered(panel, true);

  // The style sheet narrows the page by this, so that the panel covers nothing.
  useLayoutEffect(() => {
    if (!isDocked) return;
    const { dataset } = document.documentElement;
    holdOpenedRow();
    dataset.taskPanel = expanded ? 'wide' : (size ?? 'open');
    return () => {
      holdOpenedRow();
      delete dataset.taskPanel;
    };
  }, [isDocked, expanded, size]);

  const backdrop = !isDocked && {
    className: 'app-drawer-backdrop vk-app vk-backdrop',
    onMouseDown: onBarePress(() => isEntered() || onClose()),
  };
  const form = isDocked
    ? {
        role: 'complementary',
        className: 'wk-panel vk-app',
        'data-expanded': expanded || undefined,
        'data-size': size,
      }
    : { role: 'dialog', className: 'app-drawer wk-panel-sheet', 'aria-modal': true };
  return createPortal(
    <div {...backdrop}>
      <section ref={panel} tabIndex={-1} aria-label={label} {...form}>
        {children}
      </section>
    </div>,
    document.body,
  );
}

/**
 * The docked panel lies at the end of the document, so it takes the focus from the row that opened
 * it and gives it back, without holding Tab. Whoever types or answers a dialog is left alone.
 */
function useFocusBeside(panel: RefObject<HTMLElement | null>, isDocked: boolean): void {
  const opener = useRef<Element | null>(null);
  useEffect(() => {
    const section = panel.current;
    if (!section || !isDocked) return;
    const focused = document.activeElement;
    if (!section.contains(focused)) {
      opener.current = focused;
      const isBusy = isInField(focused) || focused?.closest('[aria-modal="true"]');
      if (!isBusy) section.focus({ preventScroll: true });
    }
    return () => {
      const isLost = !section.isConnected && document.activeElement === document.body;
      if (isLost) returnFocus(opener.current);
    };
  }, [panel, isDocked]);
}
