/*
 * Shows one transactional message with its facts and the events recorded for it. The id comes from
 * the address and loads a single resource, whose result is split between two components: one lays
 * out the facts, the other the events. Neither makes a request of its own, so both show the same
 * state of the message.
 */
import { ArrowLeft } from 'lucide-react';
import { Link, useParams } from 'react-router';
import type {
  TransactionalMessageDetail as Detail,
  TransactionalEvent,
} from '#contracts/mail/sending/transactional.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import '#core/kit/lists/list-entry.css';
import '#mail/transactional/transactional.css';

export function TransactionalMessageDetail() {
  const { t } = useTransactionalText();
  // By its type a route parameter may be undefined; the default keeps `id` a string for the call.
  const { id = '' } = useParams();
  const api = useTransactionalApi();
  const mailPath = useMailPath();
  // With `id` among the dependencies, moving from one message to another asks for the new one even
  // if the component stays mounted.
  const message = useResource(() => api.message(id), [api, id]);
  const back = (
    <Link className="vk-btn vk-btn-secondary" to={mailPath('transactional')}>
      <ArrowLeft className="vk-mirror" />
      {t('back')}
    </Link>
  );
  return (
    <MailPage title={t('message')} actions={back}>
      <ResourceView resource={message} keep>
        {(loaded) => (
          <>
            <MessageFacts message={loaded} />
            <Card flush title={t('events')}>
              <EventList events={loaded.events} />
            </Card>
          </>
        )}
      </ResourceView>
    </MailPage>
  );
}

/**
 * The recipient and the status form the head of the card, and what remains becomes a list of
 * labelled rows.
 */
function MessageFacts({ message }: { message: Detail }) {
  const { t, language } = useTransactionalText();
  const mailPath = useMailPath();
  const { templateId, errorCode, providerMessageId } = message;
  // A message without a template id was sent with its own HTML, so a label takes the place of the
  // link. The id is encoded in the address but shown as it is.
  const template = templateId ? (
    <Link to={mailPath(`templates/${encodeURIComponent(templateId)}/edit`)}>
      <bdi dir="ltr">{templateId}</bdi>
    </Link>
  ) : (
    t('inlineHtml')
  );
  // Four rows are there for each message, with a dash for a missing subject. The error code and
  // the provider's id come last and turn into an empty value when they are missing, which the
  // filter below takes out. A message with an error code but no provider id thus has five rows.
  const facts = [
    { label: t('subject'), value: message.subject ? <bdi>{message.subject}</bdi> : '—' },
    { label: t('template'), value: template },
    { label: t('created'), value: formatWorkDateTime(message.createdAt, language) },
    { label: t('sentAt'), value: formatWorkDateTime(message.sentAt, language) },
    errorCode && {
      label: t('lastErrorLabel'),
      value: (
        <bdi className="mail-error-code" data-tone="danger" dir="ltr">
          {errorCode}
        </bdi>
      ),
    },
    providerMessageId && {
      label: t('providerMessageId'),
      value: <code dir="ltr">{providerMessageId}</code>,
    },
  ];
  // The filter has to come before the list, as the entries left empty above are not rows with a
  // label and a value.
  return (
    <Card
      title={<bdi dir="ltr">{message.recipient}</bdi>}
      action={<MailStatusChip value={message.status} />}
    >
      <KeyValueList items={facts.filter((fact) => !!fact)} />
    </Card>
  );
}

/**
 * Keeps the events in the order in which they arrive and does no sorting. The detail is optional
 * and gets its own line of small text when there is one.
 */
function EventList({ events }: { events: readonly TransactionalEvent[] }) {
  const { t, language } = useTransactionalText();
  if (events.length === 0) return <p className="app-note mail-inset">{t('noEvents')}</p>;
  // Two events can carry the same time, so the position is added to the key to tell them apart.
  // The position alone would do as well only while the list does not shift.
  return (
    <ol className="app-list">
      {events.map(({ type, at, detail }, index) => (
        <li key={`${at} ${index}`}>
          <MailStatusChip value={type} />
          <span className="app-list-entry">
            {formatWorkDateTime(at, language)}
            {detail && (
              <small className="app-note">
                <bdi>{detail}</bdi>
              </small>
            )}
          </span>
        </li>
      ))}
    </ol>
  );
}
