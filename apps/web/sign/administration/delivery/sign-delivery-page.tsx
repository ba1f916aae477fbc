/*
 * Loads the delivery settings of signing mail and lets an administrator edit and save them. The
 * form takes the four editable fields out of the loaded view and lays the edited values over it
 * again for the sender card, which therefore shows unsaved edits beside fixed facts. Saving sends
 * those fields with the version they belong to. The mail status and the brand come from the same
 * view but are only shown.
 */
import type { SignDeliveryView } from '#contracts/sign/administration.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { NumberField, SaveLine } from '#sign/administration/settings-parts.tsx';
import { isReplyAddressValid, replyAddressToSave } from '#sign/administration/settings-rules.ts';
import { useSignDeliveryText } from '#sign/texts/delivery-texts.ts';
import { signErrorMessage } from '#sign/texts/sign-texts.ts';
import { BrandCard } from './brand-card.tsx';
import { SenderCard } from './sender-card.tsx';

export function SignDeliveryPage() {
  const { t } = useSignDeliveryText();
  const api = useAdministrationApi();
  // `api` keeps its identity between renders, so drawing the page again does not load the settings
  // again.
  const delivery = useResource(() => api.delivery(), [api]);
  return (
    <AdminPageFrame path="sign/delivery" lead={t('pageLead')}>
      <ResourceView resource={delivery} keep>
        {(view) => <DeliveryForm view={view} reload={delivery.reload} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

function DeliveryForm({ view, reload }: { view: SignDeliveryView; reload(): void }) {
  const { t } = useSignDeliveryText();
  const api = useAdministrationApi();
  // An absent address or sender becomes null, so both cases give the same form values. Null also
  // survives in JSON, whereas an undefined field would be dropped from the request.
  const { replyTo, companyReplyTo = null, expiryWarningDays, senderId = null } = view;
  const form = useVersionedForm({
    values: { replyTo, companyReplyTo, expiryWarningDays, senderId },
    version: view.version,
    keptAs: 'sign-delivery',
    isSettings: true,
    describe: signErrorMessage,
    reload,
    // The converted address stands after the spread, so it replaces the text as typed; in the
    // other order the raw input would be sent.
    save(values, version) {
      const address = replyAddressToSave(values.companyReplyTo);
      return api.saveDelivery({ ...values, companyReplyTo: address, version });
    },
  });
  const { values, change, busy } = form;
  // `values` is spread after `view` so that edits win over what was loaded. The save button judges
  // the reply address by those edited values too, and it is locked during a save. The warning
  // period accepts 0 to 30 days. The two cards in the second column stand outside the form because
  // they add nothing to what it sends.
  return (
    <div className="sign-columns">
      <Form className="sign-stack" onSend={form.save}>
        <SenderCard view={{ ...view, ...values }} change={change} />
        <Card title={t('warningCard')}>
          <div className="app-form">
            <NumberField
              label={t('warningDays')}
              hint={t('warningHelp')}
              min={0}
              max={30}
              value={values.expiryWarningDays}
              onChange={(expiryWarningDays) => change({ expiryWarningDays })}
            />
            <SaveLine form={form} saved={t('saved')}>
              <PrimaryButton type="submit" disabled={busy || !isReplyAddressValid(values)}>
                {t('save')}
              </PrimaryButton>
            </SaveLine>
          </div>
        </Card>
      </Form>
      <div className="sign-stack">
        <EmailCard {...view.email} />
        <BrandCard brand={view.brand} isSaving={busy} />
      </div>
    </div>
  );
}

/**
 * Tells whether mail is switched on, as the loaded view reports it; there is no control for it
 * here. The explanatory note appears only when it is off.
 */
function EmailCard({ enabled }: SignDeliveryView['email']) {
  const { t } = useSignDeliveryText();
  return (
    <Card title={t('emailCard')}>
      <div className="sign-line">
        <Chip dot tone={enabled ? 'success' : 'warning'}>
          {t(enabled ? 'emailOn' : 'emailOff')}
        </Chip>
        {!enabled && <p className="app-note">{t('emailOffNote')}</p>}
      </div>
    </Card>
  );
}
