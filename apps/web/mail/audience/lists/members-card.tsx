/*
 * Shows the members of one list as a searchable table that loads page by page, with a remove
 * button per row for those who may update. Removing does not touch the rows here. It calls
 * onChanged, the parent loads the list again, and a changed contactCount coming back in makes the
 * table load again as well.
 */
import type { ContactList, ListMember } from '#contracts/mail/audience/contact-lists.ts';
import { useAction } from '#core/async/use-action.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useMay } from '#core/session/workspace.tsx';
import { usePersonColumns } from '#mail/audience/contacts/list/use-contact-columns.tsx';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { countOf } from '#rules/texts/formats.ts';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';

const PAGE_SIZE = '50';

export function MembersCard({ list, onChanged }: { list: ContactList; onChanged(): void }) {
  const { t, language } = useListText();
  const api = useListsApi();
  const mayChange = useMay()('marketing.update');
  const search = useMailSearch();
  // Another list or another query starts again from the first page, because a cursor from the old
  // one does not fit.
  const members = useCursorPages(
    (cursor) => api.members(list.id, { q: search.query, limit: PAGE_SIZE, cursor }),
    [api, list.id, search.query],
  );
  // This is how the table learns of members added in the neighbouring panel: when the count goes
  // from 12 to 15, the rows are fetched again. The two components share no other state.
  useReloadOn(list.contactCount, members.resource);
  const { email, name, status } = usePersonColumns();
  // One action serves the whole table, so a removal under way disables the button in every row and
  // not just its own. The finally in remove passes a failure on, which is how it still arrives in
  // error.
  const { run, busy, error } = useAction();
  /** Somebody else may have removed them, so the page loads again after a failure too. */
  const remove = ({ id }: ListMember) =>
    run(() => api.remove(list.id, { contactIds: [id] }).finally(onChanged));
  return (
    <Card title={t('members')} lead={countOf(list.contactCount, t('contactsCount'), language)}>
      <div className="mail-stack">
        <MailSearch search={search} placeholder={t('searchContacts')} />
        <ResourceView resource={members.resource} keep>
          {() => (
            <DataTable
              label={t('members')}
              rows={members.items}
              columns={[email, name, status]}
              rowActions={
                mayChange
                  ? (member) => (
                      <SecondaryButton
                        size="sm"
                        aria-label={`${t('remove')}: ${member.email}`}
                        disabled={busy}
                        onClick={() => remove(member)}
                      >
                        {t('remove')}
                      </SecondaryButton>
                    )
                  : undefined
              }
              empty={<p className="app-note">{t('noMembers')}</p>}
            />
          )}
        </ResourceView>
        <InlineError error={error} />
        <LoadMore pager={members} label={t('loadMore')} />
      </div>
    </Card>
  );
}
