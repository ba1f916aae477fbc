/*
 * Gives a page its frame, its header and its toolbar. `PageHeader` reads the surface from context
 * and picks one of two forms: a full heading, or, on the "world" surface, just the actions and
 * children. Outside that surface, a header may also show the title of the current section in place
 * of its own. The choice is made anew on each render, so a header follows its surroundings without
 * the page taking part.
 */
import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useSurface } from './surface.ts';
import './page.css';

export function Page({ className, children }: { className?: string; children: ReactNode }) {
  return <section className={classNames('app-page', className)}>{children}</section>;
}

interface PageHeaderProps {
  title: ReactNode;
  /** Shown on hover only. */
  lead?: ReactNode;
  icon?: ReactNode;
  actions?: ReactNode;
  eyebrow?: ReactNode;
  /** The header of a whole area: on the dashboard it names the current section. */
  service?: boolean;
  /**
   * Shows the current section's title as the heading and keeps `title` for screen readers. Has an
   * effect only outside "world" and while a section title exists.
   */
  bySection?: boolean;
  children?: ReactNode;
}

export function PageHeader(props: PageHeaderProps) {
  const { surface, detail, sectionTitle } = useSurface();
  if (surface === 'world') {
    return detail && !props.service ? <TitledHeader {...props} /> : <SheetHeader {...props} />;
  }
  if ((props.service || props.bySection) && sectionTitle) {
    // Whose section it is shows below. Who hears the heading alone must learn it there.
    const title = props.bySection ? (
      <>
        {sectionTitle}
        <span className="vk-visually-hidden"> {props.title}</span>
      </>
    ) : (
      sectionTitle
    );
    // The new title has to follow the spread to win over the one in `props`; nulls drop eyebrow
    // and icon the same way.
    return <TitledHeader {...props} title={title} eyebrow={null} icon={null} />;
  }
  return <TitledHeader {...props} />;
}

/**
 * A lead that is not a string cannot go into the `title` attribute and is left out.
 */
function TitledHeader({ title, lead, icon, actions, eyebrow, children }: PageHeaderProps) {
  return (
    <header className="app-page-header" title={typeof lead === 'string' ? lead : undefined}>
      <div className="app-page-title">
        {icon && <span className="app-page-icon">{icon}</span>}
        <div>
          {eyebrow && <span className="app-eyebrow">{eyebrow}</span>}
          <h1>{title}</h1>
          {children}
        </div>
      </div>
      {actions && <div className="app-page-actions">{actions}</div>}
    </header>
  );
}

/** The sheet's title bar already names the page, and takes its actions once it is drawn. */
function SheetHeader({ actions, children }: PageHeaderProps) {
  const { actionsSlot } = useSurface();
  const buttons = actions && <div className="app-page-actions">{actions}</div>;
  // Exactly one place holds the buttons: this header until the slot exists, the slot from then on.
  // With no children and no buttons of its own, no header element is drawn, so no empty box
  // remains.
  const ownButtons = actionsSlot ? null : buttons;
  return (
    <>
      {actionsSlot && createPortal(buttons, actionsSlot)}
      {(children || ownButtons) && (
        <header className="app-page-header" data-surface="world">
          {children}
          {ownButtons}
        </header>
      )}
    </>
  );
}

interface ToolbarProps {
  end?: ReactNode;
  className?: string;
  children?: ReactNode;
}

export function Toolbar({ end, className, children }: ToolbarProps) {
  return (
    <div className={classNames('app-toolbar', className)}>
      {children}
      {end && <div className="app-toolbar-end">{end}</div>}
    </div>
  );
}
