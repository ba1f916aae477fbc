/*
 * Draws a grid of cards from the sections that the member's permissions leave over, in the
 * console's order. Each card leads to its section's first page and lists the first few pages
 * below. Pages of a service are linked under that service's own settings, the others under the
 * administration's base.
 */
import { useId } from 'react';
import { Link } from 'react-router';
import { useWorkspace } from '#core/session/workspace.tsx';
import { adminBasePath, adminPagePath, serviceSettingsPath } from './admin-paths.ts';
import { permittedSections, servicePageKey, sortAdminSections } from './admin-rules.ts';
import { sectionMeta } from './admin-section-meta.ts';
import type { AdminPage, AdminSection } from './admin-sections.ts';
import { useAdminText } from './admin-texts.ts';
import './admin-hub.css';

const LISTED_PAGES = 4;

/** A card for every part of the settings that the member may see, the services' own included. */
export function AdminHub() {
  const { ta } = useAdminText();
  const { membership } = useWorkspace();
  const titleId = useId();
  // `permittedSections` has already dropped sections without a page, so a card can rely on
  // `pages[0]`. The overview gets no card.
  const sections = sortAdminSections(permittedSections(membership)).filter(
    ({ id }) => id !== 'overview',
  );
  if (sections.length === 0) return null;
  return (
    <section className="app-admin-hub" aria-labelledby={titleId}>
      <h3 id={titleId}>{ta('allSettings')}</h3>
      <div className="app-admin-hub-grid">
        {sections.map((section) => (
          <HubCard key={section.id} section={section} />
        ))}
      </div>
    </section>
  );
}

function HubCard({ section: { id, label, service, pages } }: { section: AdminSection }) {
  const { ta } = useAdminText();
  const { organizationId } = useWorkspace();
  const { Icon, lead } = sectionMeta(id);
  // A service's page loses its first segment: 'communications/recording' of the service 'meetings'
  // becomes `/meetings/settings/recording` below the company's home.
  const pathOf = (page: AdminPage | undefined) =>
    service && page
      ? `${serviceSettingsPath(organizationId, service)}/${servicePageKey(page)}`
      : adminPagePath(adminBasePath(organizationId), page);
  // With nine permitted pages, four are listed and the last link announces five more. Zero or less
  // adds no such link.
  const unlisted = pages.length - LISTED_PAGES;

  return (
    <article className="app-admin-hub-card" data-section={id}>
      <Link className="app-admin-hub-head" to={pathOf(pages[0])}>
        <Icon />
        {ta(label)}
      </Link>
      {lead && <p className="app-note">{ta(lead)}</p>}
      {pages.length > 1 && (
        <ul aria-label={ta(label)}>
          {pages.slice(0, LISTED_PAGES).map((page) => (
            <li key={page.path}>
              <Link to={pathOf(page)}>{ta(page.label)}</Link>
            </li>
          ))}
          {unlisted > 0 && (
            <li>
              <Link className="app-admin-hub-more" to={pathOf(pages[0])}>
                {ta('morePages', { n: unlisted })}
              </Link>
            </li>
          )}
        </ul>
      )}
    </article>
  );
}
