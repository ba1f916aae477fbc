/*
 * Shows the page of contacts with its filters, table, selection and the dialog for a new one. The
 * filters give the query, the query gives the loaded pages, and the items go to the selection bar
 * and the table. Both of these share one set of selected ids, which lives here. After a bulk
 * change the set is emptied and the contacts load again; adding a contact loads them again but
 * leaves the selection.
 */
import { Users } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { useAudienceOptions } from '#mail/audience/contacts/use-audience-options.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { AddContactDialog } from './add-contact-dialog.tsx';
import { ContactActions } from './contact-actions.tsx';
import { ContactFilters, useContactFilters } from './contact-filters.tsx';
import { SelectionBar } from './selection-bar.tsx';
import { useContactColumns } from './use-contact-columns.tsx';
import '#mail/audience/audience.css';

const PAGE_SIZE = '50';

export function MailContactsPage() {
  const { t } = useContactText();
  const api = useContactsApi();
  const options = useAudienceOptions();
  const filters = useContactFilters();
  // The dependency is filters.key, not filters.query: the query is a new object on every render
  // and would count as a change each time.
  const contacts = useCursorPages(
    (cursor) => api.contacts({ ...filters.query, limit: PAGE_SIZE, cursor }),
    [api, filters.key],
  );
  // Holds ids and not contacts, so a selection outlasts a change of filters even when the rows are
  // gone from the table.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  const [isAdding, setIsAdding] = useState(false);
  // For bulk changes. Emptying the set is also what lets the selection bar show the outcome, as it
  // does so only when nothing is selected.
  const reload = () => {
    setSelected(new Set());
    contacts.resource.reload();
  };
  // A filter that finds nothing must not take the filters away, or there would be no input left to
  // undo it. They are hidden only when no contact is loaded and no filter is set.
  const isSearched = contacts.items.length > 0 || filters.isSet;
  return (
    <MailPage
      title={t('navContacts')}
      actions={
        <ContactActions
          filters={filters.query}
          canExport={contacts.items.length > 0}
          onAdd={() => setIsAdding(true)}
        />
      }
    >
      {isSearched && <ContactFilters filters={filters} lists={options.lists} />}
      <Card flush>
        <SelectionBar
          contacts={[...contacts.items]}
          total={contacts.resource.data?.total}
          selected={selected}
          onSelect={setSelected}
          lists={options.lists}
          onChanged={reload}
        />
        <ResourceView resource={contacts.resource} keep>
          {() => (
            <ContactTable items={[...contacts.items]} selected={selected} onSelect={setSelected} />
          )}
        </ResourceView>
        <LoadMore pager={contacts} label={t('loadMore')} />
      </Card>
      {isAdding && (
        <AddContactDialog
          {...options}
          onClose={() => setIsAdding(false)}
          onAdded={contacts.resource.reload}
        />
      )}
    </MailPage>
  );
}

interface ContactTableProps {
  items: readonly Contact[];
  selected: ReadonlySet<string>;
  onSelect(selected: ReadonlySet<string>): void;
}

/**
 * Clicking a row opens the contact. The id is encoded because it becomes one segment of the path.
 */
function ContactTable({ items, selected, onSelect }: ContactTableProps) {
  const { t } = useContactText();
  // Without the right to change contacts the table gets neither a selection nor a handler for it.
  const mayChange = useMay()('marketing.update');
  const navigate = useNavigate();
  const mailPath = useMailPath();
  function select(id: string, isSelected: boolean) {
    // The id is taken out first and added again only if it was checked. The result is a new Set,
    // since React would not see a change made inside the old one.
    const others = [...selected].filter((one) => one !== id);
    onSelect(new Set(isSelected ? [...others, id] : others));
  }
  return (
    <DataTable
      label={t('navContacts')}
      rows={items}
      columns={useContactColumns()}
      selected={mayChange ? selected : undefined}
      onSelect={mayChange ? select : undefined}
      onRowClick={({ id }) => navigate(mailPath(`contacts/${encodeURIComponent(id)}`))}
      empty={
        <EmptyState icon={<Users />} title={t('noContactsTitle')} lead={t('noContactsLead')} />
      }
    />
  );
}
