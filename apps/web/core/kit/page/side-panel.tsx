/*
 * Shows a record in one of two shells. The drawer leaves closing to `ModalLayer`; the docked panel
 * sits in the document's body, listens for Escape itself and tells the style sheet its width
 * through an attribute on the root element.
 */
import { type ReactNode, useLayoutEffect } from 'react';
import { createPortal } from 'react-dom';
import { ModalLayer } from '#core/kit/layers/modal-layer.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useMediaQuery } from '#core/kit/use-media-query.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import './dialog.css';
import './side-panel.css';

const WIDE_WINDOW = '(min-width: 1100px)';

interface SidePanelProps {
  expanded?: boolean;
  onClose(): void;
  label: string;
  size?: 'sm' | 'md' | 'lg';
  children: ReactNode;
}

/** One record beside its list: docked where the dashboard has room, a drawer everywhere else. */
export function SidePanel(props: SidePanelProps) {
  const isInOffice = useOptionalWorkspace()?.surface === 'spatial';
  const isWide = useMediaQuery(WIDE_WINDOW);
  // The shells are different components, so crossing the width while open mounts the children
  // anew. State that must survive belongs above this component.
  if (!isInOffice && isWide) return <DockedPanel {...props} />;
  return (
    <ModalLayer
      onClose={props.onClose}
      backdropClassName="app-drawer-backdrop"
      className="app-drawer wk-panel-sheet"
      aria-label={props.label}
    >
      {props.children}
    </ModalLayer>
  );
}

function DockedPanel({ expanded, onClose, label, size, children }: SidePanelProps) {
  useEscape(onClose, 'panel');

  // The style sheet narrows the page by this, so that the panel covers nothing.
  useLayoutEffect(() => {
    // A layout effect runs before painting, so page and panel change in the same frame.
    const { dataset } = document.documentElement;
    // `expanded` wins over `size`: an expanded "sm" gives "wide", a plain "sm" gives "sm", and
    // neither gives "open".
    dataset.taskPanel = expanded ? 'wide' : (size ?? 'open');
    return () => {
      delete dataset.taskPanel;
    };
  }, [expanded, size]);

  return createPortal(
    <aside
      className="wk-panel vk-app"
      data-expanded={expanded || undefined}
      data-size={size}
      aria-label={label}
    >
      {children}
    </aside>,
    document.body,
  );
}
