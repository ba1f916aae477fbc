/*
 * Shows the company's address and those of its worlds, both taken from one loaded record. Either
 * card reloads that whole record after a change, because the world addresses contain the company's
 * slug and would otherwise show the old one. The company card has a reading view and a form, and
 * useAddressChange decides which is shown.
 */
import { useState } from 'react';
import { OpenAddressLink } from '#admin/addresses/open-address-link.tsx';
import { useAddressChange } from '#admin/addresses/use-address-change.ts';
import { Code } from '#admin/console/console-parts.tsx';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyAddress } from '#contracts/company/addresses.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { SlugField } from './slug-field.tsx';
import { WorldAddressesCard } from './world-addresses-card.tsx';

export function CompanyAddressesPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  // The organization id is the dependency, so moving to another company loads that company's
  // address.
  const address = useResource(() => companyAddressApi(organizationId).get(), [organizationId]);
  return (
    <AdminPageFrame path="company/addresses" lead={s('addressLead')}>
      <ResourceView resource={address} keep>
        {(loaded) => (
          <>
            <CompanyAddressCard address={loaded} onChanged={address.reload} />
            <WorldAddressesCard address={loaded} onChanged={address.reload} />
          </>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * What is typed stays in this card until it is saved. The reading view shows the slug of the
 * loaded record, so a new address appears there once onChanged has brought a new record.
 */
function CompanyAddressCard(props: { address: CompanyAddress; onChanged(): void }) {
  const { appHost, slug, slugUpdatedAt } = props.address;
  const { s, language } = useSettingsText();
  const change = useAddressChange(props.onChanged);
  // useState reads the slug on the first render only. A later reload does not reach this value,
  // which is why edit() sets it again.
  const [typed, setTyped] = useState(slug);

  // Cancelling leaves the typed text in place, so each edit starts again from the saved slug.
  // After typing acme-2 over acme and cancelling, the form opens with acme.
  function edit() {
    setTyped(slug);
    change.edit();
  }

  // The hooks stand above this return because React needs the same hooks in the same order in both
  // views.
  if (change.isEditing) {
    return (
      <Card title={s('companyAddress')}>
        <Form busy={change.busy} className="st-stack" onSend={() => change.save(typed)}>
          <SlugField
            label={s('companyAddress')}
            prefix={appHost}
            value={typed}
            onChange={setTyped}
          />
          <ErrorLine error={change.error} />
          <footer className="st-actions">
            <SaveButton busy={change.busy} />
            <SecondaryButton onClick={change.cancel}>{s('cancel')}</SecondaryButton>
          </footer>
        </Form>
      </Card>
    );
  }
  const actions = (
    <div className="st-actions st-end">
      <OpenAddressLink slug={slug} />
      <SecondaryButton size="sm" onClick={edit}>
        {s('changeAddress')}
      </SecondaryButton>
    </div>
  );
  // Without a slugUpdatedAt the hint stands alone, with neither the dot nor a date.
  return (
    <Card title={s('companyAddress')} action={actions}>
      <div className="st-stack">
        <p>
          <Code>{`${appHost}/${slug}`}</Code>
        </p>
        <p className="app-note">
          {s('addressHint')}
          {slugUpdatedAt && ` · ${formatMediumDate(slugUpdatedAt, language)}`}
        </p>
        {change.isUpdated && <StatusNote>{s('addressUpdated')}</StatusNote>}
      </div>
    </Card>
  );
}
