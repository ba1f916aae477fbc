/*
 * Shows and edits the addresses of a company: its own slug, the slugs of its worlds and its custom
 * domains. One resource feeds the three panels, which do not alter that data themselves but call
 * `onChanged` so that it is loaded again. The slug panels share one small form, which holds a
 * draft and leaves saving and closing to the panel around it. A change to the worlds also goes up
 * to the parent through `onWorldsChanged`.
 */
import { useState } from 'react';
import { OpenAddressLink } from '#admin/addresses/open-address-link.tsx';
import { SlugInput } from '#admin/addresses/slug-input.tsx';
import { useAddressChange } from '#admin/addresses/use-address-change.ts';
import { useWorldAddresses } from '#admin/addresses/use-world-addresses.ts';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyAddress } from '#contracts/company/addresses.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import { worldPath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { CustomDomainsPanel } from './custom-domains-panel.tsx';

interface PanelProps {
  address: CompanyAddress;
  onChanged(): void;
}

export function WorkspaceAddressSection({ onWorldsChanged }: { onWorldsChanged(): void }) {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  // The organization id is a dependency, so switching to another company loads that company's
  // address.
  const resource = useResource(() => companyAddressApi(organizationId).get(), [organizationId]);
  // Goes to the worlds panel alone: its changes concern the worlds the parent deals with as well,
  // while the company slug and the domains need just the local reload.
  function reloadWithWorlds() {
    resource.reload();
    onWorldsChanged();
  }
  return (
    <Card title={s('addressSettings')} lead={s('addressLead')}>
      <ResourceView resource={resource} keep>
        {(address) => (
          <div className="st-parts">
            <CompanyAddressPanel address={address} onChanged={resource.reload} />
            <WorldAddressesPanel address={address} onChanged={reloadWithWorlds} />
            <CustomDomainsPanel address={address} onChanged={resource.reload} />
          </div>
        )}
      </ResourceView>
    </Card>
  );
}

/**
 * The address is host and slug joined by a slash: `office.example.com` and `north` give
 * `office.example.com/north`. Both the text and the open link use the saved slug, so a draft in
 * the form does not show in them. The error line stands outside the form and therefore does not
 * depend on it being open.
 */
function CompanyAddressPanel({ address: { appHost, slug, slugUpdatedAt }, onChanged }: PanelProps) {
  const { s, language } = useSettingsText();
  const change = useAddressChange(onChanged);
  return (
    <div className="st-stack">
      <h3>{s('companyAddress')}</h3>
      <div className="st-row">
        <div>
          <code className="st-code" dir="ltr">{`${appHost}/${slug}`}</code>
        </div>
        <OpenAddressLink slug={slug} />
        {!change.isEditing && (
          <SecondaryButton size="sm" onClick={change.edit}>
            {s('changeAddress')}
          </SecondaryButton>
        )}
      </div>
      <p className="app-note">
        {s('addressHint')}
        {slugUpdatedAt && ` · ${formatMediumDate(slugUpdatedAt, language)}`}
      </p>
      {change.isUpdated && <StatusNote>{s('addressUpdated')}</StatusNote>}
      {change.isEditing && (
        <SlugForm
          label={s('companyAddress')}
          initial={slug}
          busy={change.busy}
          onSave={change.save}
          onCancel={change.cancel}
        />
      )}
      <ErrorLine error={change.error} />
    </div>
  );
}

/**
 * One `useWorldAddresses` serves the default choice and every row, so a running change disables
 * the select and all the change buttons, and errors share the line at the bottom.
 */
function WorldAddressesPanel({ address, onChanged }: PanelProps) {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  // One id for the whole list, so at most one form is open. Opening another world's form unmounts
  // the first, and its draft goes with it. Cancelling sets null directly, while saving hands that
  // step to `setSlug` as a callback.
  const [editedId, setEditedId] = useState<string | null>(null);
  const { setSlug, setDefault, busy, error } = useWorldAddresses(onChanged);
  const { appHost, slug, defaultWorldId, worlds } = address;
  // `worldPath` needs the company as well as the world to build each address. A default of null is
  // passed on as undefined, that is, as absent.
  const company = { organizationId, slug, defaultWorldId: defaultWorldId ?? undefined };
  // Narrows the choice of default world only: the list below shows every world, so an unpublished
  // one can be given an address too. With three worlds of which one is published, the select has
  // one option and the list three rows; with none published, the select is left out.
  const published = worlds.filter(({ status }) => status === 'published');

  return (
    <div className="st-stack">
      <div>
        <h3>{s('worldAddresses')}</h3>
        <p className="app-note">{s('worldAddressHint')}</p>
      </div>
      {published.length > 0 && (
        <Field label={s('defaultWorld')} hint={s('defaultWorldHint')}>
          <Select
            actsAtOnce
            placeholder={defaultWorldId ? undefined : ''}
            options={published.map(({ id, name }) => ({ value: id, label: name }))}
            value={defaultWorldId ?? ''}
            disabled={busy}
            onChange={setDefault}
          />
        </Field>
      )}
      <ul className="st-stack">
        {worlds.map((world) => (
          <li key={world.id} className="st-stack">
            <div className="st-row">
              <div>
                <strong>{world.name}</strong>
                <small className="app-note">
                  <bdi dir="ltr">{appHost + worldPath(company, world)}</bdi>
                  {world.id === defaultWorldId && ` · ${s('defaultWorld')}`}
                </small>
              </div>
              {world.id !== editedId && (
                <SecondaryButton
                  size="sm"
                  aria-description={world.name}
                  disabled={busy}
                  onClick={() => setEditedId(world.id)}
                >
                  {s('changeAddress')}
                </SecondaryButton>
              )}
            </div>
            {world.id === editedId && (
              <SlugForm
                label={s('worldAddresses')}
                initial={world.slug ?? ''}
                busy={busy}
                onSave={(chosen) => setSlug(world.id, chosen, () => setEditedId(null))}
                onCancel={() => setEditedId(null)}
              />
            )}
          </li>
        ))}
      </ul>
      <ErrorLine error={error} />
    </div>
  );
}

interface SlugFormProps {
  label: string;
  /**
   * Empty for a world that has no slug yet.
   */
  initial: string;
  busy: boolean;
  onSave(slug: string): void;
  onCancel(): void;
}

function SlugForm({ label, initial, busy, onSave, onCancel }: SlugFormProps) {
  const { t } = useText();
  // `initial` counts only when the form mounts, so a reload while it is open does not overwrite
  // what was typed. Both panels mount the form when editing starts, so reopening it begins with
  // the current slug instead of an abandoned draft.
  const [slug, setSlug] = useState(initial);
  return (
    <Form busy={busy} className="st-row" onSend={() => onSave(slug)}>
      <Field label={label}>
        <SlugInput value={slug} onChange={setSlug} />
      </Field>
      <footer className="st-actions">
        <SaveButton busy={busy} />
        <SecondaryButton onClick={onCancel}>{t('cancel')}</SecondaryButton>
      </footer>
    </Form>
  );
}
