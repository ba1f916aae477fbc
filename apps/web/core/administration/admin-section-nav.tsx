/*
 * Draws the console's navigation: a row per section, with the pages of the section that the
 * current address lies in. That section is found from the address alone, so there is no open or
 * closed state to keep in step. Its pages are rendered twice, inside its row and as a list after
 * all sections. Unread counts sit on the closed sections and on the single pages.
 */
import { ChevronDown } from 'lucide-react';
import { Link, NavLink, useLocation } from 'react-router';
import { countUnder } from '#core/dashboard/badge-counts.ts';
import { NavBadge, useBadgeCounts } from '#core/dashboard/badges.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useText } from '#core/texts/dictionary.ts';
import { adminPagePath } from './admin-paths.ts';
import { currentAdminSection, firstSegment, pathBelow } from './admin-rules.ts';
import { sectionMeta } from './admin-section-meta.ts';
import type { AdminSection } from './admin-sections.ts';
import { useAdminText } from './admin-texts.ts';
import '#core/kit/page/nav-rows.css';
import './admin-section-nav.css';

export function AdminSectionNav({ sections, base }: { sections: AdminSection[]; base: string }) {
  const { ta } = useAdminText();
  // Below the base, 'people/guests' is reduced to 'people', which matches the section whose pages
  // start with it. The base itself gives an empty path and so matches the overview.
  const open = currentAdminSection(sections, pathBelow(base, useLocation().pathname));
  return (
    <nav className="app-admin-nav app-nav-rows" aria-label={ta('adminTitle')}>
      <ul className="app-admin-sections">
        {sections.map((section) => (
          <SectionEntry key={section.id} section={section} base={base} isOpen={section === open} />
        ))}
      </ul>
      {open && open.pages.length > 1 && (
        <ul className="app-admin-subnav" aria-label={ta(open.label)}>
          <PageLinks section={open} base={base} />
        </ul>
      )}
    </nav>
  );
}

interface SectionProps {
  section: AdminSection;
  base: string;
}

function SectionEntry({ section, base, isOpen }: SectionProps & { isOpen: boolean }) {
  const { ta } = useAdminText();
  const { Icon } = sectionMeta(section.id);
  const [firstPage] = section.pages;
  // With several pages the row reports whether it is expanded and leaves `aria-current` to the
  // page links. With a single page the row itself is the current page.
  const hasSeveralPages = section.pages.length > 1;
  return (
    <li data-open={isOpen || undefined} ref={isOpen ? bringIntoView : undefined}>
      <Link
        to={adminPagePath(base, firstPage)}
        className={classNames('app-admin-section', isOpen && 'active')}
        aria-current={isOpen && !hasSeveralPages ? 'page' : undefined}
        aria-expanded={hasSeveralPages ? isOpen : undefined}
      >
        <Icon />
        <span className="app-admin-label">{ta(section.label)}</span>
        {!isOpen && firstPage?.path && <UnreadBadge path={firstSegment(firstPage.path)} />}
        {hasSeveralPages && <ChevronDown className="app-admin-chevron" />}
      </Link>
      {isOpen && hasSeveralPages && (
        <ul className="app-admin-pages">
          <PageLinks section={section} base={base} />
        </ul>
      )}
    </li>
  );
}

function PageLinks({ section, base }: SectionProps) {
  const { ta } = useAdminText();
  // Matching by prefix also finds the page when the address goes deeper than its own path. The
  // empty path needs `end` on its link, because the base is the beginning of every address in the
  // console.
  const current = pathBelow(base, useLocation().pathname);
  return section.pages.map((page) => (
    <li key={page.path} ref={current.startsWith(page.path) ? bringIntoView : undefined}>
      <NavLink to={adminPagePath(base, page)} end={page.path === ''}>
        <span className="app-admin-label">{ta(page.label)}</span>
        <UnreadBadge path={page.path} />
      </NavLink>
    </li>
  ));
}

function UnreadBadge({ path }: { path: string }) {
  const { t } = useText();
  // A closed section passes its first segment and asks for 'admin/visitors'; a page link passes
  // its whole path, such as 'admin/visitors/waiting'.
  const count = countUnder(useBadgeCounts(), `admin/${path}`);
  return <NavBadge count={count} label={t('newCount')} />;
}

/**
 * Serves as a `ref`, so React calls it with the element when the ref is attached and with null
 * when it is removed. Being defined outside the components it stays the same function between
 * renders, and the list does not scroll again each time. 'nearest' leaves an entry alone that is
 * already in view.
 */
function bringIntoView(entry: HTMLElement | null): void {
  entry?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}
