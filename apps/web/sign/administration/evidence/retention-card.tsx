/*
 * Sets whether signing records are kept or deleted after some years, and shows what the policy has
 * removed and will remove. One request brings the policy, the upcoming deletions, the count and
 * the log. The policy feeds a versioned form; the form and the upcoming list both get `reload`, so
 * either can refresh the whole card. Submitting a policy that deletes first opens a dialog, and
 * only its confirmation saves, while a policy that keeps everything is saved straight away.
 */
import { useState } from 'react';
import type { RetentionEvent, RetentionPolicy } from '#contracts/sign/administration.ts';
import { SIGN_ENTERPRISE_LIMITS as LIMITS } from '#contracts/sign/sign-limits.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { NumberField, SaveLine } from '#sign/administration/settings-parts.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import {
  formatEnterpriseDate,
  formatEnterpriseNumber,
  signEnterpriseErrorMessage,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';
import { UpcomingDeletions } from './upcoming-deletions.tsx';

/**
 * The log is cut to its first entries in the order received: of 25 events, 10 are drawn.
 */
const SHOWN_EVENTS = 10;
/**
 * Actions without an entry here are drawn with the 'outline' tone.
 */
const ACTION_TONES: Partial<Record<RetentionEvent['action'], Tone>> = {
  purged: 'warning',
  hold: 'info',
};

export function RetentionCard() {
  const { t, language } = useSignEnterpriseText();
  const api = useAdministrationApi();
  const retention = useResource(() => api.retention(), [api]);
  const { reload } = retention;
  // Whatever is not named in the pattern becomes the policy. A new field in the answer would thus
  // end up in the form values and in the save, unless it is named here as well. The mode tested
  // here is the stored one, so the upcoming deletions do not appear while deletion is merely
  // selected in the form.
  return (
    <Card title={t('retention')} lead={t('retentionLead')} className="sign-retention">
      <ResourceView resource={retention} keep>
        {({ upcoming, purgedCount, log, ...policy }) => (
          <div className="sign-stack">
            <PolicyForm {...{ policy, reload }} />
            {policy.mode === 'delete_after' && <UpcomingDeletions {...{ upcoming, reload }} />}
            {purgedCount > 0 && (
              <p className="app-note">
                {t('r_purged', { n: formatEnterpriseNumber(purgedCount, language) })}
              </p>
            )}
            {log.length > 0 && <RetentionLog events={log.slice(0, SHOWN_EVENTS)} />}
          </div>
        )}
      </ResourceView>
    </Card>
  );
}

function PolicyForm({ policy, reload }: { policy: RetentionPolicy; reload(): void }) {
  const { t, language } = useSignEnterpriseText();
  const api = useAdministrationApi();
  const [isAsking, setAsking] = useState(false);
  // The version is taken out of the values because it is sent along with them but is nothing to
  // edit.
  const { version, ...stored } = policy;
  const form = useVersionedForm({
    values: stored,
    keptAs: 'sign-retention',
    isSettings: true,
    save: (values, version) => api.saveRetention({ ...values, version }),
    describe: signEnterpriseErrorMessage,
    ...{ version, reload },
  });
  const { values, change, busy } = form;
  // Follows the edited mode, not the stored one, so the extra fields and the confirmation apply as
  // soon as deletion is selected.
  const deletes = values.mode === 'delete_after';
  const { retentionMinYears, retentionMaxYears } = LIMITS;

  // Serves both the direct save and the dialog. The dialog closes only if `form.save()` reports
  // success; otherwise it stays open and shows the problem inside.
  async function save() {
    if (await form.save()) setAsking(false);
  }

  // Each save with deletion selected is confirmed, not just the switch to it. With deletion
  // already stored, raising the notice from 30 to 60 days makes the form dirty; submitting sets
  // `isAsking`, and the dialog's button then calls `save`. The notice must lie between 1 and 365
  // days, and the years within the shared limits. The title names the edited number of years, so
  // the administrator confirms what will be sent.
  return (
    <Form className="app-form" onSend={() => (deletes ? setAsking(true) : void save())}>
      <RadioGroup
        label={t('r_policy')}
        value={values.mode}
        onChange={(mode) => change({ mode })}
        options={[
          { value: 'keep', label: t('r_keep') },
          { value: 'delete_after', label: t('r_delete') },
        ]}
      />
      {deletes && (
        <div className="sign-side-by-side">
          <NumberField
            label={t('r_years')}
            min={retentionMinYears}
            max={retentionMaxYears}
            value={values.years}
            onChange={(years) => change({ years })}
          />
          <NumberField
            label={t('r_notice')}
            min={1}
            max={365}
            value={values.noticeDays}
            onChange={(noticeDays) => change({ noticeDays })}
          />
        </div>
      )}
      <p className="app-note">{t('r_kept')}</p>
      {deletes && <p className="app-note">{t('r_deleted')}</p>}
      <SaveLine form={form} saved={t('r_saved')}>
        <SaveButton busy={busy} disabled={!form.isDirty} />
      </SaveLine>
      {isAsking && (
        <SignDialog
          danger
          title={t('r_confirmTitle', { years: formatEnterpriseNumber(values.years, language) })}
          lead={t('r_confirmLead')}
          confirm={t('save')}
          busy={busy}
          onConfirm={save}
          onClose={() => setAsking(false)}
        >
          <p className="app-note">{t('r_kept')}</p>
          <p className="app-note">{t('r_deleted')}</p>
          <FormProblem form={form} />
        </SignDialog>
      )}
    </Form>
  );
}

function RetentionLog({ events }: { events: RetentionEvent[] }) {
  const { t, language } = useSignEnterpriseText();
  // The position serves as key, which suffices because the rows hold no state. An event may lack a
  // reference or an actor; without an actor the dot is left out too, and the date stands alone.
  return (
    <section>
      <h3>{t('r_log')}</h3>
      <ul className="app-list">
        {events.map(({ action, reference, at, actor }, index) => (
          <li key={index}>
            <Chip tone={ACTION_TONES[action] ?? 'outline'}>{t(`la_${action}`)}</Chip>
            {reference && <bdi dir="ltr">{reference}</bdi>}
            <span className="app-note">
              {formatEnterpriseDate(at, language)}
              {actor && ' · '}
              <bdi>{actor}</bdi>
            </span>
          </li>
        ))}
      </ul>
    </section>
  );
}
