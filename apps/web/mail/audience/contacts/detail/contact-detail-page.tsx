/*
 * Shows one contact: whether mail reaches them, their profile, their consent and activity, and
 * their lists. The page loads the contact by the id in the route and passes the loaded record
 * down. The cards don't change that record themselves; they send their request and then call back
 * to have it loaded again. The same reload is handed to the live news hook, so the page can also
 * follow changes made elsewhere.
 */
import { useParams } from 'react-router';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { useAudienceOptions } from '#mail/audience/contacts/use-audience-options.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { formatMediumDate, formatWorkDateTime } from '#rules/texts/formats.ts';
import { ContactListsCard } from './contact-lists-card.tsx';
import { ProfileCard } from './profile-card.tsx';
import { ReachLine } from './reach-line.tsx';
import '#mail/audience/audience.css';

export function ContactDetailPage() {
  const { id = '' } = useParams();
  // The key makes React build a new subtree for another id, so an open edit form or a chosen list
  // doesn't carry over from one contact to the next.
  return <ContactDetail key={id} id={id} />;
}

function ContactDetail({ id }: { id: string }) {
  const { t } = useContactText();
  const api = useContactsApi();
  // Supplies the attribute definitions and the lists; the contact itself holds only attribute
  // values by key and the lists it is on.
  const options = useAudienceOptions();
  const contact = useResource(() => api.contact(id), [api, id]);
  // Its reader may leave at any time.
  useNews(contact.reload);
  // Until the contact is loaded the title falls back to the general word for contacts.
  return (
    <MailPage
      title={<bdi>{contact.data?.email ?? t('navContacts')}</bdi>}
      actions={<MailBackLink to="contacts" />}
    >
      <ResourceView resource={contact} keep>
        {(loaded) => (
          <>
            <ReachLine contact={loaded} />
            <div className="mail-with-side">
              <div>
                <ProfileCard
                  contact={loaded}
                  attributes={options.attributes}
                  onChanged={contact.reload}
                />
              </div>
              <div>
                <ContactHistory contact={loaded} />
                <ContactListsCard
                  contact={loaded}
                  lists={options.lists}
                  onChanged={contact.reload}
                />
              </div>
            </div>
          </>
        )}
      </ResourceView>
    </MailPage>
  );
}

function ContactHistory({ contact }: { contact: Contact }) {
  const { t, language } = useContactText();
  const { consent, createdAt, updatedAt, lastActivityAt } = contact;
  // Times may be empty strings, which show as a dash instead of going to the formatter.
  const when = (time: string) => (time ? formatWorkDateTime(time, language) : '—');
  // The day of the first consent is added in brackets behind the latest one, and the leading space
  // belongs to this piece. Without a first consent it is an empty string, so the row shows the
  // time alone.
  const first = consent.firstAt
    ? ` (${t('consentFirst', { day: formatMediumDate(consent.firstAt, language) })})`
    : '';
  return (
    <>
      <Card title={t('consent')}>
        <KeyValueList
          items={[
            {
              label: t('status'),
              value: consent.status ? <MailStatusChip value={consent.status} /> : '—',
            },
            { label: t('consentSource'), value: <bdi>{consent.source || '—'}</bdi> },
            { label: t('consentAt'), value: `${when(consent.at)}${first}` },
            { label: t('consentReference'), value: <bdi>{consent.reference || '—'}</bdi> },
          ]}
        />
      </Card>
      <Card title={t('activity')}>
        <KeyValueList
          items={[
            { label: t('created'), value: when(createdAt) },
            { label: t('updated'), value: when(updatedAt) },
            { label: t('lastActivity'), value: when(lastActivityAt) },
          ]}
        />
      </Card>
    </>
  );
}
