/*
 * Lists the contact lists page by page, with a search and, for those who may create, a dialog for
 * a new one. The search query feeds the cursor pages, and these feed both the cards and the button
 * that loads more. Creating goes through the same form as editing, with the loaded lists handed
 * over for comparison and the pager's reload as its way to refresh.
 */
import { ListChecks, Plus } from 'lucide-react';
import { useState } from 'react';
import { Link } from 'react-router';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { countOf, formatMediumDate } from '#rules/texts/formats.ts';
import { ContactListForm } from './contact-list-form.tsx';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';
import './lists.css';

const PAGE_SIZE = '50';

export function ContactListsPage() {
  const { t } = useListText();
  const api = useListsApi();
  const mayCreate = useMay()('marketing.create');
  const search = useMailSearch();
  // A cursor continues one particular query, so a changed query is a dependency and paging starts
  // over with it.
  const lists = useCursorPages(
    (cursor) => api.lists({ q: search.query, limit: PAGE_SIZE, cursor }),
    [api, search.query],
  );
  const [isCreating, setIsCreating] = useState(false);
  // Without the permission this is false, which React renders as nothing.
  const newList = mayCreate && (
    <PrimaryButton icon={<Plus />} onClick={() => setIsCreating(true)}>
      {t('newList')}
    </PrimaryButton>
  );
  // The search field is hidden while there is nothing to search. Checking query and text as well
  // keeps it in place when a search finds nothing; otherwise it would vanish and the search could
  // not be changed or cleared.
  return (
    <MailPage title={t('navLists')} actions={newList}>
      {(lists.items.length > 0 || search.query || search.text) && (
        <MailSearch search={search} placeholder={t('searchLists')} />
      )}
      <ResourceView resource={lists.resource} keep>
        {() =>
          lists.items.length > 0 ? (
            <ul className="mail-cards">
              {lists.items.map((list) => (
                <ListCard key={list.id} list={list} />
              ))}
            </ul>
          ) : (
            <Card>
              <EmptyState icon={<ListChecks />} title={t('noListsTitle')} lead={t('noListsLead')} />
            </Card>
          )
        }
      </ResourceView>
      <LoadMore pager={lists} label={t('loadMore')} />
      {isCreating && (
        <ContactListForm
          listed={[...lists.items]}
          onChanged={lists.resource.reload}
          onClose={() => setIsCreating(false)}
        />
      )}
    </MailPage>
  );
}

/**
 * The id is encoded for the link, since a slash in it would otherwise split the path and miss the
 * ":id" route. Names and descriptions may be Arabic or English whatever the page language is, so
 * bdi and dir="auto" let each take its own direction.
 */
function ListCard({ list }: { list: ContactList }) {
  const { t, language } = useListText();
  const mailPath = useMailPath();
  const { id, name, description, contactCount, createdAt } = list;
  return (
    <li className="app-card">
      <Link to={mailPath(`lists/${encodeURIComponent(id)}`)}>
        <bdi>{name}</bdi>
      </Link>
      {description && <p dir="auto">{description}</p>}
      <small className="app-note">
        {countOf(contactCount, t('contactsCount'), language)} · {t('created')}{' '}
        {formatMediumDate(createdAt, language)}
      </small>
    </li>
  );
}
