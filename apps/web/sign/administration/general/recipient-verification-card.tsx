/*
 * Edits how recipients are verified: the WhatsApp number with its two templates, and whether
 * delegation is allowed by default. The card loads the settings, VerificationForm holds the edited
 * values in one versioned form, and TemplateFields writes into that same form through choose. The
 * templates on offer are fetched only on request and stay in the state of TemplateFields, apart
 * from what is saved. The channel states are for reading only.
 */
import { MessageCircle, Smartphone } from 'lucide-react';
import { useState } from 'react';
import type { VerificationView, WhatsappTemplate } from '#contracts/sign/administration.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { SaveLine } from '#sign/administration/settings-parts.tsx';
import {
  parseWhatsappTemplateValue,
  whatsappTemplateOptions,
  whatsappTemplateValue,
} from '#sign/administration/settings-rules.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { signErrorMessage, useSignText } from '#sign/texts/sign-texts.ts';

type WhatsappChoice = VerificationView['whatsapp'];

/**
 * The name is the key into the availability record. The last field is the reason used when a
 * channel is unavailable and the answer gives none: sms with a null reason shows the text
 * id_unavailable_not_configured.
 */
const CHANNELS = [
  { name: 'sms', Icon: Smartphone, term: 'a_smsState', unsaid: 'not_configured' },
  {
    name: 'whatsapp',
    Icon: MessageCircle,
    term: 'a_whatsappState',
    unsaid: 'platform_not_configured',
  },
] as const;

/**
 * Each name is a key of the WhatsApp choice, so one loop can read whatsapp[name] and write it back
 * under the same key.
 */
const TEMPLATE_FIELDS = [
  { name: 'otpTemplate', label: 'a_whatsappOtp' },
  { name: 'linkTemplate', label: 'a_whatsappLink' },
] as const;

/**
 * Without canEdit the fields are shown but disabled, and the buttons for loading templates and
 * saving are left out.
 */
export function RecipientVerificationCard({ canEdit }: { canEdit: boolean }) {
  const { s } = useSignText();
  const api = useAdministrationApi();
  const settings = useResource(() => api.verification(), [api]);
  return (
    <Card title={s('a_verificationTitle')} lead={s('a_verificationLead')}>
      <ResourceView resource={settings} keep>
        {(loaded) => <VerificationForm {...{ loaded, canEdit }} reload={settings.reload} />}
      </ResourceView>
    </Card>
  );
}

function VerificationForm(props: { loaded: VerificationView; canEdit: boolean; reload(): void }) {
  const { loaded, canEdit, reload } = props;
  const { s } = useSignText();
  const api = useAdministrationApi();
  // Only these two values are edited and sent; the channels and their availability come with the
  // same view but are just displayed.
  const form = useVersionedForm({
    values: { defaultAllowDelegation: loaded.defaultAllowDelegation, whatsapp: loaded.whatsapp },
    version: loaded.version,
    keptAs: 'sign-verification',
    isSettings: true,
    save: (values, version) => api.saveVerification({ ...values, version }),
    describe: signErrorMessage,
    reload,
  });
  const { whatsapp, defaultAllowDelegation } = form.values;
  // The form holds whatsapp as one value, so a change is spread over the present one. Choosing
  // another number therefore keeps both templates as they were, even if the new number lacks them.
  const choose = (changes: Partial<WhatsappChoice>) =>
    form.change({ whatsapp: { ...whatsapp, ...changes } });
  // A channel without an identifier is shown by its name alone. The two marks belong together: the
  // first opens a left-to-right isolate and the second closes it.
  const numbers = loaded.channels.map(({ id, name, identifier }) => ({
    value: id,
    // The marks keep the groups of a number in their order among Arabic words.
    label: identifier ? `${name} · \u2066${identifier}\u2069` : name,
  }));
  // The Select works with strings, so "no number" is '' there and null in the form, turned around
  // on the way in and out. Without a number the template fields are not drawn, but templates
  // chosen earlier stay in the values and are saved with them.
  return (
    <div className="sign-stack">
      <ChannelStates availability={loaded.availability} />
      <Field label={s('a_whatsappNumber')}>
        <Select
          value={whatsapp.channelId ?? ''}
          onChange={(id) => choose({ channelId: id || null })}
          placeholder={s('a_whatsappNone')}
          options={numbers}
          disabled={!canEdit}
        />
      </Field>
      {whatsapp.channelId && (
        <TemplateFields
          key={whatsapp.channelId}
          channelId={whatsapp.channelId}
          {...{ whatsapp, choose, canEdit }}
        />
      )}
      <CheckField
        label={s('a_defaultDelegation')}
        checked={defaultAllowDelegation}
        onChange={(isAllowed) => form.change({ defaultAllowDelegation: isAllowed })}
        disabled={!canEdit}
      />
      {canEdit && (
        <SaveLine form={form} saved={s('a_saved')}>
          <SecondaryButton disabled={form.busy} onClick={form.save}>
            {s(form.busy ? 'saving' : 'a_save')}
          </SecondaryButton>
        </SaveLine>
      )}
    </div>
  );
}

function ChannelStates({ availability }: Pick<VerificationView, 'availability'>) {
  const { s } = useSignText();
  return (
    <dl className="sign-channel-states">
      {CHANNELS.map(({ name, Icon, term, unsaid }) => {
        const { available, reason, sandbox } = availability[name];
        // The sandbox note does not depend on availability: a channel can be ready and carry it
        // too.
        return (
          <div key={name}>
            <dt>
              <Icon />
              {s(term)}
            </dt>
            <dd>
              <Chip dot tone={available ? 'success' : 'warning'}>
                {s(available ? 'a_smsReady' : 'a_notAvailable')}
              </Chip>
            </dd>
            {!available && <dd className="app-note">{s(`id_unavailable_${reason ?? unsaid}`)}</dd>}
            {sandbox && <dd className="app-note">{s('id_sandbox')}</dd>}
          </div>
        );
      })}
    </dl>
  );
}

interface TemplateFieldsProps {
  /**
   * The same id as whatsapp.channelId, but already known not to be null.
   */
  channelId: string;
  whatsapp: WhatsappChoice;
  choose(changes: Partial<WhatsappChoice>): void;
  canEdit: boolean;
}

/** Keyed by the number, whose loaded templates go with it. */
function TemplateFields({ channelId, whatsapp, choose, canEdit }: TemplateFieldsProps) {
  const { s } = useSignText();
  const api = useAdministrationApi();
  const { run, busy, error } = useSignAction();
  // Empty until the button is pressed, and again after a change of number. Meanwhile each list
  // offers just the template already chosen, or nothing.
  const [approved, setApproved] = useState<WhatsappTemplate[]>([]);
  // Replaces the whole list when the answer is there; nothing is cleared beforehand, so the
  // options do not vanish during a second load.
  const load = () =>
    run(() => api.whatsappTemplates({ channelId }), { onDone: ({ items }) => setApproved(items) });
  // An option's value is name and language joined, so 'code|ar' is parsed back to { name: 'code',
  // language: 'ar' } and '' to null. The category is lost on that way; the label takes it from the
  // loaded template when there is one.
  return (
    <>
      {canEdit && (
        <div>
          <SecondaryButton size="sm" disabled={busy} onClick={load}>
            {s('a_whatsappLoad')}
          </SecondaryButton>
        </div>
      )}
      <InlineError error={error} />
      {TEMPLATE_FIELDS.map(({ name, label }) => (
        <Field key={name} label={s(label)}>
          <Select
            value={whatsappTemplateValue(whatsapp[name])}
            onChange={(value) => choose({ [name]: parseWhatsappTemplateValue(value) })}
            placeholder={s('c_choose')}
            options={whatsappTemplateOptions(whatsapp[name], approved)}
            disabled={!canEdit}
          />
        </Field>
      ))}
    </>
  );
}
