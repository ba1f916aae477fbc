/*
 * Edits the signing rules as one form. rulesOf picks the editable fields from the loaded settings,
 * useVersionedForm holds them, and Authentication, Reminders and Policies all get the same values
 * and change, keeping no state of their own. Nothing is sent until the form is, and the default
 * authentication method is settled at that moment.
 */
import type { SignSettingsView } from '#contracts/sign/administration.ts';
import type { SignSettings } from '#contracts/sign/requests/settings-requests.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { NumberField, SaveLine } from '#sign/administration/settings-parts.tsx';
import { defaultAmong, withAuthMethod } from '#sign/administration/settings-rules.ts';
import { REMINDER_FIELDS } from '#sign/kit/reminder-fields.ts';
import { signErrorMessage, useSignText } from '#sign/texts/sign-texts.ts';

/**
 * The form keeps the version beside the values and save puts it back, so no part of the form can
 * change it.
 */
type Rules = Omit<SignSettings, 'version'>;

interface PartProps {
  values: Rules;
  /**
   * Takes only the fields that differ. A nested value such as reminders has to be given whole.
   */
  change(changes: Partial<Rules>): void;
}

/**
 * The order of the checkboxes. The order inside allowedAuthMethods is another one: newly ticked
 * methods go to its end, and its first entry is the fallback for the default.
 */
const METHODS = ['email_otp', 'standard'] as const;
/**
 * The values are also the ends of text keys, all_parties giving a_download_all_parties, so a new
 * value needs a text as well. The creation policies below work the same way.
 */
const DOWNLOADS = ['all_parties', 'sender_only'] as const;
const CREATION_POLICIES = ['permission', 'admins_only'] as const;

export function SigningRulesCard(props: { settings: SignSettingsView; reload(): void }) {
  const { s } = useSignText();
  const api = useAdministrationApi();
  const form = useVersionedForm<Rules>({
    values: rulesOf(props.settings),
    version: props.settings.version ?? 0,
    keptAs: 'sign-rules',
    isSettings: true,
    reload: props.reload,
    describe: signErrorMessage,
    // Settings without a version enter the form as 0 and are sent as 1, while a version of 7 is
    // sent as 7.
    save(rules, seen) {
      // The form may still hold a default that is no longer allowed. With email_otp as default and
      // then unticked, allowed is ['standard'] and 'standard' is sent. Authentication shows the
      // result of the same function, so what is saved is what was seen.
      const defaultAuthMethod = defaultAmong(rules.allowedAuthMethods, rules.defaultAuthMethod);
      return api.saveSettings({ ...rules, defaultAuthMethod, version: seen || 1 });
    },
  });
  const { values, change } = form;
  return (
    <Card title={s('a_title')}>
      <Form className="app-form" onSend={form.save}>
        <div>
          <CheckField
            label={s('a_external')}
            checked={values.externalSigningEnabled}
            onChange={(externalSigningEnabled) => change({ externalSigningEnabled })}
          />
          <p className="app-note">{s('a_externalHelp')}</p>
        </div>
        <NumberField
          label={s('a_defaultExpiry')}
          min={1}
          max={365}
          value={values.defaultExpiryDays}
          onChange={(defaultExpiryDays) => change({ defaultExpiryDays })}
        />
        <Authentication {...{ values, change }} />
        <Reminders {...{ values, change }} />
        <Policies {...{ values, change }} />
        <SaveLine form={form} saved={s('a_saved')}>
          <PrimaryButton type="submit" disabled={form.busy}>
            {s(form.busy ? 'saving' : 'a_save')}
          </PrimaryButton>
        </SaveLine>
      </Form>
    </Card>
  );
}

/**
 * Copies the named fields only, which keeps the version and the email state out of the values sent
 * back. A new rule has to be named here to reach the form.
 */
function rulesOf(settings: SignSettingsView): Rules {
  return {
    ...fieldsOf(settings, 'externalSigningEnabled', 'defaultExpiryDays', 'reminders'),
    ...fieldsOf(settings, 'allowedAuthMethods', 'defaultAuthMethod', 'completedDownload'),
    ...fieldsOf(settings, 'defaultLocale', 'creationPolicy', 'declineReasonRequired'),
    ...fieldsOf(settings, 'manualLinkEnabled'),
  };
}

/**
 * Unticking the last allowed method returns the list unchanged, so its box stays ticked and the
 * Select below keeps at least that option. The stored default is not rewritten when its method is
 * unticked: tick email_otp again before saving and it is the default once more, though it now
 * stands last in the list.
 */
function Authentication({ values, change }: PartProps) {
  const { s } = useSignText();
  const allowed = values.allowedAuthMethods;
  return (
    <>
      <FieldGroup label={s('a_allowedAuth')} hint={s('authHelp')}>
        {METHODS.map((method) => (
          <CheckField
            key={method}
            label={s(`auth_${method}`)}
            checked={allowed.includes(method)}
            onChange={(isTicked) =>
              change({ allowedAuthMethods: withAuthMethod(allowed, method, isTicked) })
            }
          />
        ))}
      </FieldGroup>
      <Field label={s('a_defaultAuth')}>
        <Select
          value={defaultAmong(allowed, values.defaultAuthMethod)}
          onChange={(defaultAuthMethod) => change({ defaultAuthMethod })}
          options={allowed.map((value) => ({ value, label: s(`auth_${value}`) }))}
        />
      </Field>
    </>
  );
}

/**
 * The counts are one nested value, so the other counts are spread in with the changed one; without
 * that they would be missing from the change. Zero is accepted, and the upper limit differs by
 * field and comes from REMINDER_FIELDS.
 */
function Reminders({ values: { reminders }, change }: PartProps) {
  const { s } = useSignText();
  return (
    <FieldGroup label={s('reminders')}>
      <div className="sign-side-by-side">
        {REMINDER_FIELDS.map(({ name, label, max }) => (
          <NumberField
            key={name}
            label={s(label)}
            min={0}
            max={max}
            value={reminders[name]}
            onChange={(count) => change({ reminders: { ...reminders, [name]: count } })}
          />
        ))}
      </div>
    </FieldGroup>
  );
}

/**
 * These choices do not depend on each other, so each sends a change of one field. The parameter of
 * each handler bears the name of its field, which is what makes the short object form work;
 * renaming one would change a different key.
 */
function Policies({ values, change }: PartProps) {
  const { s } = useSignText();
  return (
    <>
      <Field label={s('a_download')}>
        <Select
          value={values.completedDownload}
          onChange={(completedDownload) => change({ completedDownload })}
          options={DOWNLOADS.map((value) => ({ value, label: s(`a_download_${value}`) }))}
        />
      </Field>
      <Field label={s('a_locale')}>
        <Select
          value={values.defaultLocale}
          onChange={(defaultLocale) => change({ defaultLocale })}
          options={LANGUAGE_OPTIONS}
        />
      </Field>
      <Field label={s('a_creation')}>
        <Select
          value={values.creationPolicy}
          onChange={(creationPolicy) => change({ creationPolicy })}
          options={CREATION_POLICIES.map((value) => ({ value, label: s(`a_creation_${value}`) }))}
        />
      </Field>
      <div>
        <CheckField
          label={s('a_declineReason')}
          checked={values.declineReasonRequired}
          onChange={(declineReasonRequired) => change({ declineReasonRequired })}
        />
        <CheckField
          label={s('a_manualLink')}
          checked={values.manualLinkEnabled}
          onChange={(manualLinkEnabled) => change({ manualLinkEnabled })}
        />
      </div>
    </>
  );
}
