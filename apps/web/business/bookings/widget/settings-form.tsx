/*
 * Edits the settings of the public booking page and the widget, and saves them under the version
 * they were loaded with. useSettingsForm hands the values to useVersionedForm and shapes them for
 * the service; the form component draws them and checks the reminder and any half-typed domain
 * before saving. AllowedDomains edits the list but keeps no state: its text lives in the form
 * values as typedDomain, and its refusal flag in the parent. That lets the save button and the add
 * button judge the same text.
 */
import { X } from 'lucide-react';
import { type KeyboardEvent, useState } from 'react';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import {
  ChoiceField,
  ColorField,
  PageLanguageField,
  Problem,
} from '#business/bookings/parts/booking-fields.tsx';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { MAX_ALLOWED_DOMAINS, MAX_REMINDER_MINUTES } from '#contracts/bookings/booking-limits.ts';
import { LEAD_POLICIES, WIDGET_LAYOUTS } from '#contracts/bookings/bookings.ts';
import { isDomain, normalizeDomain } from '#contracts/domain-names.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { typedNumber } from '#rules/reading/numbers.ts';

export function BookingPageSettingsForm({
  overview,
  onSaved,
}: {
  overview: BookingsOverview;
  onSaved(): void;
}) {
  const { b } = useBookingsText();
  const form = useSettingsForm(overview, onSaved);
  const { values, change } = form;
  // Read again on each render, so the reminder shows its problem while it is typed and the save
  // button is disabled until it is a whole number from 0 to MAX_REMINDER_MINUTES.
  const minutes = typedNumber(values.reminderMinutes);
  const isValid = isWholeIn(minutes, { min: 0, max: MAX_REMINDER_MINUTES });
  // Kept here and not in AllowedDomains because both save and add set it.
  const [isDomainRefused, refuseDomain] = useState(false);

  function save() {
    // A domain left in the input is saved along with the form, so it must be valid by then; blank
    // text is fine. The flag is set before the decision to save, so a refused domain is marked
    // even when the reminder is what stops the save.
    const isComplete = !values.typedDomain.trim() || isDomain(normalizeDomain(values.typedDomain));
    refuseDomain(!isComplete);
    if (isValid && isComplete) void form.save();
  }

  // The status element stays in place and only its text changes, which lets screen readers
  // announce the saved message.
  return (
    <Card title={b('pageSettings')}>
      <Form className="bk-stack" aria-label={b('pageSettings')} onSend={save}>
        <Toggle
          label={b('pageEnabled')}
          hint={b('pageEnabledHint')}
          checked={values.pageEnabled}
          onChange={(pageEnabled) => change({ pageEnabled })}
        />
        <Toggle
          label={b('widgetEnabled')}
          hint={b('widgetEnabledHint')}
          checked={values.widgetEnabled}
          onChange={(widgetEnabled) => change({ widgetEnabled })}
        />
        <AllowedDomains
          domains={values.allowedDomains}
          typed={values.typedDomain}
          onChange={change}
          isRefused={isDomainRefused}
          onRefused={refuseDomain}
        />
        <div className="bk-fields">
          <ColorField
            label={b('accentColor')}
            value={values.accentColor}
            onChange={(accentColor) => change({ accentColor })}
          />
          <ChoiceField
            label={b('widgetLayout')}
            values={WIDGET_LAYOUTS}
            textOf={(layout) => b(`layout_${layout}`)}
            value={values.widgetLayout}
            onChange={(widgetLayout) => change({ widgetLayout })}
          />
          <PageLanguageField
            label={b('defaultLanguage')}
            value={values.defaultLocale}
            onChange={(defaultLocale) => change({ defaultLocale })}
          />
          <Field
            label={b('reminderMinutes')}
            hint={isValid ? b('reminderHint') : <Problem>{b('errReminder')}</Problem>}
          >
            <TextInput
              inputMode="decimal"
              aria-invalid={!isValid}
              value={values.reminderMinutes}
              onChange={(reminderMinutes) => change({ reminderMinutes })}
            />
          </Field>
        </div>
        <Toggle
          label={b('showLogo')}
          checked={values.showLogo}
          onChange={(showLogo) => change({ showLogo })}
        />
        <Field label={b('intro')} hint={b('introHint')}>
          <TextArea maxLength={500} value={values.intro} onChange={(intro) => change({ intro })} />
        </Field>
        <ChoiceField
          label={b('leadPolicy')}
          hint={b(`leadPolicyHint_${values.leadPolicy}`)}
          values={LEAD_POLICIES}
          textOf={(policy) => b(`leadPolicy_${policy}`)}
          value={values.leadPolicy}
          onChange={(leadPolicy) => change({ leadPolicy })}
        />
        <FormProblem form={form} />
        <div className="bk-row">
          <PrimaryButton type="submit" disabled={form.busy || !isValid}>
            {b('save')}
          </PrimaryButton>
          <span className="app-note" role="status">
            {form.isSaved && !form.error && !form.hasConflict && b('settingsSaved')}
          </span>
        </div>
      </Form>
    </Card>
  );
}

function useSettingsForm(overview: BookingsOverview, reload: () => void) {
  const api = useBookingsApi();
  // version is passed to the form separately and embed is not editable, so both are taken out
  // before the rest becomes form values.
  const { version, embed: _, ...settings } = overview.settings;
  // The reminder is held as text so that half-typed input can stay in the field; save turns it
  // back into a number.
  return useVersionedForm({
    values: { ...settings, reminderMinutes: String(settings.reminderMinutes), typedDomain: '' },
    version,
    keptAs: 'booking-settings',
    isSettings: true,
    // typedDomain exists only in the form, so it is split off and merged into allowedDomains
    // instead of being sent. A domain typed but never added is thus saved too. version goes along
    // only when seen is above 0; at 0 the request has no version at all.
    save: ({ typedDomain, ...values }, seen) =>
      api.saveSettings({
        ...values,
        allowedDomains: withDomain(values.allowedDomains, typedDomain),
        intro: values.intro.trim(),
        reminderMinutes: typedNumber(values.reminderMinutes),
        ...(seen > 0 && { version: seen }),
      }),
    reload,
    describe: bookingsErrorMessage,
  });
}

function withDomain(domains: string[], typed: string): string[] {
  // Compared in normalized form, so another spelling that normalizes to a listed domain is not
  // added twice. In that case, and when nothing is left after normalizing, the same array comes
  // back unchanged.
  const domain = normalizeDomain(typed);
  return domain && !domains.includes(domain) ? [...domains, domain] : domains;
}

interface AllowedDomainsProps {
  domains: string[];
  /** Saved too, when the form is saved before it was added. */
  typed: string;
  /**
   * Both fields are optional because typing changes only the text, removing changes only the list,
   * and adding changes both.
   */
  onChange(changes: { allowedDomains?: string[]; typedDomain?: string }): void;
  isRefused: boolean;
  onRefused(isRefused: boolean): void;
}

function AllowedDomains(props: AllowedDomainsProps) {
  const { domains, typed, onChange, isRefused, onRefused } = props;
  const { b } = useBookingsText();
  const isFull = domains.length >= MAX_ALLOWED_DOMAINS;

  function add() {
    // The button is disabled when the list is full, but Enter in the input comes here directly and
    // needs its own stop.
    if (isFull) return;
    const isRight = isDomain(normalizeDomain(typed));
    onRefused(!isRight);
    // The list grows and the input is cleared in one change. A refused text stays in the input so
    // that it can be corrected.
    if (isRight) onChange({ allowedDomains: withDomain(domains, typed), typedDomain: '' });
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return;
    event.preventDefault(); // or it would save the form
    add();
  }

  // Removing a domain also removes the button that was just pressed, and the focus with it.
  // tabIndex -1 lets script focus the fieldset without making it a stop for the Tab key. The
  // domains serve as keys, which relies on the list having no duplicates.
  return (
    <fieldset ref={rescueFocus} className="bk-group" tabIndex={-1}>
      <legend>{b('allowedDomains')}</legend>
      {domains.length > 0 && (
        <div className="bk-row">
          {domains.map((domain) => (
            <Chip key={domain} tone="outline" className="bk-domain">
              <bdi dir="ltr">{domain}</bdi>
              <IconButton
                size="sm"
                label={b('removeDomain', { domain })}
                icon={<X />}
                onClick={() =>
                  onChange({ allowedDomains: domains.filter((other) => other !== domain) })
                }
              />
            </Chip>
          ))}
        </div>
      )}
      <div className="bk-link-row">
        <TextInput
          dir="ltr"
          maxLength={253}
          placeholder="example.com"
          aria-label={b('addDomain')}
          aria-invalid={isRefused}
          value={typed}
          onChange={(typedDomain) => {
            // Editing withdraws the refusal at once; the text is judged again only on the next add
            // or save.
            onRefused(false);
            onChange({ typedDomain });
          }}
          onKeyDown={onKeyDown}
        />
        <SecondaryButton disabled={isFull || !typed.trim()} onClick={add}>
          {b('addDomain')}
        </SecondaryButton>
      </div>
      {isRefused ? (
        <InlineError error={{ message: b('domainHint') }} />
      ) : (
        <small className="app-note">{b('domainHint')}</small>
      )}
    </fieldset>
  );
}
