/*
 * Sends a stored template to a few typed addresses and lists what became of each delivery. Text,
 * checks, sending and results are kept by useTestSending; this dialog supplies the call, the
 * sample contact and the wording. The same contact picker as in the design preview decides whose
 * values are used. Only the template's id is passed in, so edits that are not saved yet do not
 * appear in the test.
 */
import { useId, useState } from 'react';
import { Link } from 'react-router';
import type { TestDelivery } from '#contracts/mail/campaigns/campaigns.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { testDeliveryTone } from '#mail/kit/test-send-rules.ts';
import { useUndeliveredText } from '#mail/kit/undelivered.ts';
import { useTestSending } from '#mail/kit/use-test-sending.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { describeDialogError, useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';
import { SampleContactPicker } from './sample-contact-picker.tsx';
import './dialogs.css';

/**
 * Maps what the check of the typed text reports to the text shown for it; a new kind of problem
 * needs an entry here.
 */
const PROBLEMS = { invalid: 'bTestInvalidEmails', tooMany: 'bTestTooMany' } as const;

interface TestSendDialogProps {
  templateId: string;
  onClose(): void;
}

/** Sends the template as the service has it stored. */
export function TestSendDialog({ templateId, onClose }: TestSendDialogProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  // The submit button sits in the dialog's footer, outside the form, and reaches it through this
  // id.
  const formId = useId();
  const [contactId, setContactId] = useState('');
  const mailPath = useMailPath();
  // A problem with the typed text takes the place of the service's error in the single error line.
  // The raw failure is used as well, because its code decides whether the link to the senders
  // appears.
  const { text, setText, problem, deliveries, submit, busy, error, failure } = useTestSending({
    // Without a chosen contact the contactId is left out of the request instead of being sent
    // empty. The retry value comes from the hook and is passed through unchanged.
    send: (to, retry) => api.sendTest(templateId, { to, ...(contactId && { contactId }) }, retry),
    choice: contactId,
    describe: describeDialogError,
  });

  return (
    <Dialog
      title={t('bTestTitle')}
      lead={t('bTestLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <>
          <SecondaryButton onClick={onClose}>{t('close')}</SecondaryButton>
          <PrimaryButton type="submit" form={formId} disabled={busy}>
            {t(busy ? 'bTestSending' : 'bTestSend')}
          </PrimaryButton>
        </>
      }
    >
      <form id={formId} className="app-form" onSubmit={submit}>
        <Field label={t('bTestRecipients')} hint={t('bTestRecipientsHint')}>
          <TextArea
            rows={4}
            dir="ltr"
            placeholder="name@example.com"
            value={text}
            onChange={setText}
            data-autofocus
          />
        </Field>
        <SampleContactPicker value={contactId} onChange={setContactId} />
        <InlineError error={problem ? { message: t(PROBLEMS[problem]) } : error} />
        {hasCode(failure, 'NO_SENDER') && (
          <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={mailPath('senders')}>
            {t('bTestAddSender')}
          </Link>
        )}
      </form>
      {deliveries.length > 0 && <DeliveryList deliveries={deliveries} />}
    </Dialog>
  );
}

/**
 * The caller leaves this out while there are no deliveries. Rows are keyed by position, so an
 * address that appears twice causes no clash.
 */
function DeliveryList({ deliveries }: { deliveries: readonly TestDelivery[] }) {
  const { t } = useDialogText();
  // Turns the reason of a delivery into wording for the reader; rows without a reason leave that
  // line out.
  const undeliveredText = useUndeliveredText();
  return (
    <section className="mail-test-result" aria-label={t('bTestResult')} role="status">
      <h3>{t('bTestResult')}</h3>
      <ul>
        {deliveries.map(({ to, status, reason }, index) => (
          <li key={index}>
            <Chip dot tone={testDeliveryTone(status)}>
              {t(mailStatusKey(status))}
            </Chip>
            <strong dir="ltr">{to}</strong>
            {reason && (
              <small>
                {t('bTestReason')}: {undeliveredText(reason)}
              </small>
            )}
          </li>
        ))}
      </ul>
    </section>
  );
}
