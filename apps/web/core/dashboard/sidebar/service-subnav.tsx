/*
 * Draws a page's own sections in the sidebar, below a button that leads back. The page either
 * renders the content itself or lists items, which become buttons here. Its navigation is read
 * from a ref, and changing a ref draws nothing by itself, so the parent must render again for new
 * items to appear.
 */
import { ArrowLeft, ArrowRight } from 'lucide-react';
import type { ReactNode, RefObject } from 'react';
import type { ServiceNav } from '#core/kit/page/surface.ts';
import { NavGroup } from './nav-group.tsx';

interface ServiceSubnavProps {
  navRef: RefObject<ServiceNav>;
  title: ReactNode;
  backLabel: string;
  /**
   * Turns the back arrow to the right, as suits Arabic.
   */
  rtl: boolean;
  onBack(): void;
  /** Sections may keep the address, by which a menu over the page would notice. */
  onChosen(): void;
}

export function ServiceSubnav({
  navRef,
  title,
  backLabel,
  rtl,
  onBack,
  onChosen,
}: ServiceSubnavProps) {
  const { label, render } = navRef.current;
  return (
    <>
      <NavGroup>
        <button type="button" className="app-nav-back" onClick={onBack}>
          {rtl ? <ArrowRight /> : <ArrowLeft />}
          {backLabel}
        </button>
      </NavGroup>
      <NavGroup label={label}>
        <div className="app-nav-title">{title}</div>
        {render ? render() : <SectionButtons navRef={navRef} onChosen={onChosen} />}
      </NavGroup>
    </>
  );
}

function SectionButtons({ navRef, onChosen }: Pick<ServiceSubnavProps, 'navRef' | 'onChosen'>) {
  const { items, value: current } = navRef.current;
  // A missing count is taken as 0, and 0 shows no number.
  return items.map(({ value, icon, label, count = 0 }) => (
    <button
      key={value}
      type="button"
      className={value === current ? 'active' : undefined}
      aria-current={value === current ? 'page' : undefined}
      // Read on the press: the page may have drawn again without the sidebar.
      onClick={() => {
        // The page changes its section first; only then is the surrounding menu told that a choice
        // was made.
        navRef.current.onChange(value);
        onChosen();
      }}
    >
      {icon}
      <span className="app-nav-label">{label}</span>
      {count > 0 && <span className="app-nav-count">{count}</span>}
    </button>
  ));
}
