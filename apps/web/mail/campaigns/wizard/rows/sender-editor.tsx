/*
 * Lets the user pick a sender and a reply address, and shows how the mail would look in an inbox.
 * The draft stores the sender's id alone, so name and address are looked up in the loaded list of
 * senders. Choices go straight into the draft through change, and the preview redraws from it.
 */
import { Link } from 'react-router';
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useSenders } from '#mail/campaigns/wizard/use-choices.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { useBlockReason } from './use-block-reason.ts';

/**
 * Senders that are not verified stay in the list but are disabled, with the note from
 * useBlockReason beside them. The reply address is trimmed on each change and stored as null when
 * nothing is left, so an entry of two spaces counts as no address.
 */
export function SenderEditor({ draft, change }: CampaignDraftState) {
  const { t } = useWizardText();
  const mailPath = useMailPath();
  const senders = useSenders();
  const blockReason = useBlockReason();
  // Undefined while the list loads, when no sender is chosen, or when the chosen id is not in the
  // list. The name field is then blank and the preview shows the field label in its place.
  const chosen = senders.data?.items.find(({ id }) => id === draft.senderId);
  return (
    <>
      <ResourceView resource={senders}>
        {({ items }) =>
          items.length === 0 ? (
            <p>
              {t('noSenders')}. <Link to={mailPath('senders')}>{t('addSender')}</Link>
            </p>
          ) : (
            <RecordSelect
              label={t('emailAddress')}
              value={draft.senderId}
              onChange={(senderId) => change({ senderId })}
              options={items.map((sender) => ({
                id: sender.id,
                name: sender.email,
                disabled: sender.status !== 'verified',
                note: blockReason(sender),
              }))}
            />
          )
        }
      </ResourceView>
      <Field label={t('senderName')} hint={t('senderNameHint')}>
        <input className="app-input" readOnly value={chosen?.name ?? ''} />
      </Field>
      <Field label={`${t('replyTo')} (${t('optional')})`}>
        <TextInput
          type="email"
          dir="ltr"
          maxLength={CAMPAIGN_LENGTHS.replyTo}
          value={draft.replyTo ?? ''}
          onChange={(address) => change({ replyTo: address.trim() || null })}
        />
      </Field>
      <InboxPreview
        sender={chosen?.name || t('senderName')}
        subject={draft.subject || t('bSubject')}
        preheader={draft.preheader || t('preheader')}
      />
    </>
  );
}

/** How the mail will stand among others. */
function InboxPreview(entry: { sender: string; subject: string; preheader: string }) {
  // The two empty blocks at the end stand for neighbouring mails and are hidden from screen
  // readers, as they carry no content.
  const { t } = useWizardText();
  return (
    <figure className="mail-inbox">
      <figcaption>{t('inInbox')}</figcaption>
      <div>
        <strong>
          <bdi>{entry.sender}</bdi>
        </strong>
        <span>
          <bdi>{entry.subject}</bdi>
        </span>
        <small>
          <bdi>{entry.preheader}</bdi>
        </small>
      </div>
      <div aria-hidden="true" />
      <div aria-hidden="true" />
    </figure>
  );
}
