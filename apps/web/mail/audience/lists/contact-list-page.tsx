/*
 * Shows a single contact list with its members, and lets those who may update it edit it and add
 * people. The page loads the lists, picks out the one named in the address and passes it down.
 * Panels below never change that record themselves: they call onChanged, the lists load again, and
 * the fresh record comes back down with its new version and count.
 */
import { Pencil } from 'lucide-react';
import { useState } from 'react';
import { useParams } from 'react-router';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useArchiving } from '#mail/kit/use-archiving.tsx';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { AddMembersPanel } from './add-members-panel.tsx';
import { ContactListForm } from './contact-list-form.tsx';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';
import { MembersCard } from './members-card.tsx';
import '#mail/audience/audience.css';

export function ContactListPage() {
  const { id = '' } = useParams();
  const { t } = useListText();
  const api = useListsApi();
  // The loader does not use id, but having it among the dependencies makes a move to another list
  // fetch fresh data.
  const lists = useResource(() => wholeMailList(api.lists), [api, id]);
  return (
    <ResourceView resource={lists} keep>
      {({ items }) => {
        // No match, be it an unknown id or a list that is no longer returned, ends in the "not
        // available" page below.
        const list = items.find((one) => one.id === id);
        // The key builds the view anew when the id changes, so an open edit dialog, ticked
        // contacts or a search text from one list do not carry over to the next.
        if (list) return <ListView key={id} list={list} onChanged={lists.reload} />;
        return (
          <MailPage title={t('navLists')} actions={<MailBackLink to="lists" />}>
            <Card>
              <EmptyState title={t('listNotFound')} />
            </Card>
          </MailPage>
        );
      }}
    </ResourceView>
  );
}

function ListView({ list, onChanged }: { list: ContactList; onChanged(): void }) {
  const { t } = useListText();
  const api = useListsApi();
  const may = useMay();
  const [isEditing, setIsEditing] = useState(false);
  // A conflict loads the list again, so that the next attempt works from the current record. The
  // hook supplies the button, the dialog and the error, and all three have to be placed in the
  // markup below.
  const archiving = useArchiving({
    question: t('archiveListConfirm', { name: list.name }),
    record: list,
    archive: api.archive,
    to: 'lists',
    onConflict: onChanged,
  });
  return (
    <MailPage
      title={<bdi>{list.name}</bdi>}
      actions={
        <>
          <MailBackLink to="lists" />
          {may('marketing.update') && (
            <SecondaryButton icon={<Pencil />} onClick={() => setIsEditing(true)}>
              {t('edit')}
            </SecondaryButton>
          )}
          {archiving.button}
        </>
      }
    >
      {list.description && (
        <p className="app-lead" dir="auto">
          {list.description}
        </p>
      )}
      <InlineError error={archiving.error} />
      {may('marketing.update') && <AddMembersPanel listId={list.id} onAdded={onChanged} />}
      <MembersCard list={list} onChanged={onChanged} />
      {isEditing && (
        <ContactListForm list={list} onChanged={onChanged} onClose={() => setIsEditing(false)} />
      )}
      {archiving.dialog}
    </MailPage>
  );
}
