/*
 * Lists the contacts that belong to a stored segment, page by page, each linking to its own page.
 * Above them stands the count stored with the segment, along with the time it was taken. That
 * count and the rows come from different sources, so they need not agree.
 */
import { Link } from 'react-router';
import type { Segment } from '#contracts/mail/audience/segments.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { PersonStatus } from '#mail/audience/contacts/person-status.tsx';
import { useSegmentText } from '#mail/audience/segments/segment-texts.ts';
import { useSegmentsApi } from '#mail/audience/segments/segments-api.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';

const PAGE_SIZE = '25';

/** Whom the segment holds now, as it was saved. */
export function SegmentContactsPanel({ segment }: { segment: Segment }) {
  const { t, language } = useSegmentText();
  const api = useSegmentsApi();
  const mailPath = useMailPath();
  const { id, version, cachedCount, cachedAt } = segment;
  // The call does not send version, yet it is a dependency on purpose: saving new rules leaves the
  // id as it was, and the changed version is what makes the contacts load again from the first
  // page.
  const contacts = useCursorPages(
    (cursor) => api.contacts(id, { limit: PAGE_SIZE, cursor }),
    [api, id, version],
  );
  // Built even when there is no stored count, but used just when cachedCount is a number. That
  // test is by type and not by truth, so a count of 0 is still shown.
  const counted = {
    count: formatMailNumber(cachedCount, language),
    at: formatWorkDateTime(cachedAt, language),
  };
  return (
    <Card title={t('segmentContacts')}>
      <div className="mail-stack">
        {typeof cachedCount === 'number' && (
          <p className="app-note">{t('segmentCachedCount', counted)}</p>
        )}
        <ResourceView resource={contacts.resource}>
          {() =>
            contacts.items.length > 0 ? (
              <ul className="mail-rows">
                {contacts.items.map((contact) => (
                  <li key={contact.id}>
                    <Link to={mailPath(`contacts/${encodeURIComponent(contact.id)}`)}>
                      <span dir="ltr">{contact.email}</span>
                    </Link>
                    <PersonStatus person={contact} />
                  </li>
                ))}
              </ul>
            ) : (
              <p className="app-note">{t('noContactsFound')}</p>
            )
          }
        </ResourceView>
        <LoadMore pager={contacts} label={t('loadMore')} />
      </div>
    </Card>
  );
}
