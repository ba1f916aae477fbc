/*
 * Loads the mail settings and the senders, lets the settings be edited as one draft and saves them
 * with their version. The form waits for the settings but not for the senders, which serve just to
 * fill one select. The fields for sending live in SendingDefaults; they and the switches here
 * write to the same draft through change. On saving, settingsToSave decides what leaves the page.
 */
import type { Sender } from '#contracts/mail/sending/sending.ts';
import type { MailSettings } from '#contracts/mail/settings/settings.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { useSettingsApi } from '#mail/settings/settings-api.ts';
import { SettingsFormView } from '#mail/settings/settings-form.tsx';
import { useSettingsText } from '#mail/settings/settings-texts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { SendingDefaults } from './sending-defaults.tsx';

export function GeneralSettings() {
  const api = useSettingsApi();
  const settings = useResource(() => api.settings(), [api]);
  // A second load of its own, so that a slow or failed list of senders does not hold back the rest
  // of the form.
  const senders = useResource(() => api.senders(), [api]);
  return (
    <ResourceView resource={settings} keep>
      {(loaded) => (
        <GeneralForm loaded={loaded} senders={senders.data?.items} reload={settings.reload} />
      )}
    </ResourceView>
  );
}

interface GeneralFormProps {
  loaded: MailSettings;
  /**
   * Undefined as long as there is no data for the senders, which is not the same as an empty list.
   */
  senders: readonly Sender[] | undefined;
  reload(): void;
}

function GeneralForm({ loaded, senders, reload }: GeneralFormProps) {
  const { t } = useSettingsText();
  const api = useSettingsApi();
  const form = useVersionedForm({
    values: loaded,
    version: loaded.version,
    loaded,
    // The version follows the spread and comes from the form; settingsToSave picks none from the
    // values.
    save: (values, version) => api.saveSettings({ ...settingsToSave(values), version }),
    keptAs: 'mail-settings',
    isSettings: true,
    reload,
  });
  const { values, change } = form;
  const isAll = values.unsubscribeBehavior === 'all';
  // Changing these settings takes marketing.admin, whereas the brand form asks for
  // marketing.update.
  return (
    <SettingsFormView form={form} editable={useMay()('marketing.admin')}>
      <Card title={t('sendingDefaults')}>
        <SendingDefaults values={values} senders={senders} onChange={change} />
      </Card>
      <Card title={t('tracking')} lead={t('trackingNote')}>
        <Toggle
          label={t('trackOpens')}
          checked={values.openTracking}
          onChange={(openTracking) => change({ openTracking })}
        />
        <Toggle
          label={t('trackClicks')}
          checked={values.clickTracking}
          onChange={(clickTracking) => change({ clickTracking })}
        />
        <Toggle
          label={t('stBadge')}
          checked={values.poweredByBadge}
          onChange={(poweredByBadge) => change({ poweredByBadge })}
        />
      </Card>
      <Card title={t('unsubscribeBehavior')}>
        <SegmentedControl
          label={t('unsubscribeBehavior')}
          value={values.unsubscribeBehavior}
          onChange={(unsubscribeBehavior) => change({ unsubscribeBehavior })}
          items={[
            { value: 'all', label: t('unsubscribeAll') },
            { value: 'preference_center', label: t('unsubscribePreferences') },
          ]}
        />
        <p className="app-note">{t(isAll ? 'unsubscribeAllNote' : 'unsubscribePreferencesNote')}</p>
      </Card>
    </SettingsFormView>
  );
}

/**
 * Names each field that is sent, so a new setting is not saved until it is added here; onboarding
 * is left out. The address and the footer may be sent as empty strings, but an empty reply address
 * becomes null: ' a ' is sent as 'a', while a lone blank trims to nothing and goes out as null.
 */
function settingsToSave(values: MailSettings) {
  return {
    ...fieldsOf(values, 'defaultSenderId', 'defaultLanguage', 'unsubscribeBehavior'),
    ...fieldsOf(values, 'openTracking', 'clickTracking', 'poweredByBadge'),
    companyAddress: values.companyAddress.trim(),
    footerText: values.footerText.trim(),
    replyTo: values.replyTo?.trim() || null,
  };
}
