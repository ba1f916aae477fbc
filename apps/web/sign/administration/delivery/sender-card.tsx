/*
 * Edits who signing mail comes from and where replies to it go. The card keeps no state of its
 * own: it draws the view it is given and reports each edit through `change`, and the form that
 * owns the values passes the result back in. The part for the company's own senders works by the
 * same two props.
 */
import { MailWarning } from 'lucide-react';
import type { SignDeliveryView } from '#contracts/sign/administration.ts';
import type { SignDeliverySettings } from '#contracts/sign/requests/settings-requests.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { isReplyAddressValid } from '#sign/administration/settings-rules.ts';
import { useSignDeliveryText } from '#sign/texts/delivery-texts.ts';

interface SenderCardProps {
  /** With the edits in it. */
  view: SignDeliveryView;
  /**
   * Takes just the fields that differ, for example `{ replyTo: 'company' }`.
   */
  change(changes: Partial<SignDeliverySettings>): void;
}

export function SenderCard({ view, change }: SenderCardProps) {
  const { t } = useSignDeliveryText();
  // The name is a text with a placeholder in it, not a stored value. The address comes from the
  // loaded view, so it does not follow a sender that was picked but not saved.
  const facts = [
    { label: t('fromName'), value: t('fromNameValue', { name: t('senderPlaceholder') }) },
    { label: t('fromAddress'), value: <bdi dir="ltr">{view.effectiveFrom.address || '—'}</bdi> },
  ];
  // Switching replies back to the sender changes `replyTo` alone, so a company address typed
  // before is still there on return. A wrong address is only marked here; the page holds back the
  // save.
  return (
    <Card title={t('fromCard')}>
      <div className="app-form">
        <KeyValueList items={facts} />
        <RadioGroup
          label={t('replyTo')}
          value={view.replyTo}
          onChange={(replyTo) => change({ replyTo })}
          options={[
            { value: 'sender', label: t('replySender') },
            { value: 'company', label: t('replyCompany') },
          ]}
        />
        {view.replyTo === 'company' && (
          <Field label={t('companyReplyTo')}>
            <TextInput
              type="email"
              dir="ltr"
              aria-invalid={!isReplyAddressValid(view)}
              value={view.companyReplyTo ?? ''}
              onChange={(companyReplyTo) => change({ companyReplyTo })}
            />
          </Field>
        )}
        <OwnDomain {...{ view, change }} />
      </div>
    </Card>
  );
}

function OwnDomain({ view: { senders, senderId, effectiveFrom }, change }: SenderCardProps) {
  const { t, language } = useSignDeliveryText();
  const options = senders.map(({ id, email, ready, missing }) => {
    // Each missing item is turned into a text key, so a new kind of item needs a `miss_` text as
    // well.
    const lacks = missing.map((item) => t(`miss_${item}`));
    const label = (
      <>
        <bdi dir="ltr">{email}</bdi>{' '}
        {!ready && <small>{t('notReady', { missing: joinNames(lacks, language) })}</small>}
      </>
    );
    // A sender that is not ready can't be picked, unless it is the current choice. With `senderId`
    // 'a', an unready 'a' stays enabled and an unready 'b' is disabled. The id includes unsaved
    // edits, so moving away from 'a' disables it at once.
    return { value: id, label, disabled: !ready && id !== senderId };
  });
  // Radio values are strings, so "no own sender" is the empty string here and becomes null again
  // on the way out.
  return (
    <>
      <RadioGroup
        label={t('ownDomain')}
        hint={t('ownDomainLead')}
        value={senderId ?? ''}
        onChange={(id) => change({ senderId: id || null })}
        options={[{ value: '', label: t('ownDomainNone') }, ...options]}
      />
      {senders.length === 0 && <p className="app-note">{t('ownDomainEmpty')}</p>}
      {effectiveFrom.fallbackReason && (
        <div role="status">
          <Callout tone="warning">
            <MailWarning /> {t('fallbackNow')}
          </Callout>
        </div>
      )}
    </>
  );
}
