/*
 * Asks for addresses, sends them a test of the campaign and lists how each delivery went. The
 * shared test-sending hook keeps the typed text, the input problem, the request state and the
 * deliveries; the dialog gives it the request to make and the wording of errors. Submitting the
 * form starts the hook's submit, and the results appear below the form once there is at least one.
 */
import { useId } from 'react';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { describeWizardError, useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { testDeliveryTone } from '#mail/kit/test-send-rules.ts';
import { useUndeliveredText } from '#mail/kit/undelivered.ts';
import { useTestSending } from '#mail/kit/use-test-sending.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';

/**
 * Text keys for the problems the hook reports about the input. Such a problem is shown in place of
 * a request error, so one message appears at a time.
 */
const PROBLEMS = { invalid: 'testInvalid', tooMany: 'testTooMany' } as const;

interface TestSendDialogProps {
  campaignId: string;
  onClose(): void;
}

/** Sends the campaign as the service has it stored. */
export function TestSendDialog({ campaignId, onClose }: TestSendDialogProps) {
  const { t } = useWizardText();
  const undeliveredText = useUndeliveredText();
  const api = useCampaignsApi();
  // The submit button sits in the dialog's footer, outside the form. This id ties the two together
  // through the form attribute; without it a press would submit nothing.
  const formId = useId();
  const { text, setText, problem, deliveries, submit, busy, error } = useTestSending({
    // The body carries only the addresses, so edits on the page that are not saved do not reach
    // the test. The retry value is passed on untouched.
    send: (to, retry) => api.sendTest(campaignId, { to }, retry),
    describe: describeWizardError,
  });

  // Each delivery row is keyed by its address, so an address has to occur once in the list for
  // React to tell the rows apart.
  return (
    <Dialog
      title={t('testTitle')}
      lead={t('testLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <PrimaryButton type="submit" form={formId} disabled={busy}>
          {t(busy ? 'sendingNow' : 'sendTest')}
        </PrimaryButton>
      }
    >
      <form id={formId} className="app-form" onSubmit={submit}>
        <Field label={t('recipientsTitle')}>
          <TextArea rows={3} dir="ltr" value={text} onChange={setText} data-autofocus />
        </Field>
        <InlineError error={problem ? { message: t(PROBLEMS[problem]) } : error} />
      </form>
      {deliveries.length > 0 && (
        <section className="mail-test-deliveries" aria-label={t('testResults')} role="status">
          <h3>{t('testResults')}</h3>
          <ul>
            {deliveries.map(({ to, status, reason }) => (
              <li key={to}>
                <span>
                  <strong dir="ltr">{to}</strong>{' '}
                  {reason && <small>{undeliveredText(reason)}</small>}
                </span>
                <Chip dot tone={testDeliveryTone(status)}>
                  {t(mailStatusKey(status))}
                </Chip>
              </li>
            ))}
          </ul>
        </section>
      )}
    </Dialog>
  );
}
