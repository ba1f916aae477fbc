import { MAIL_SETTINGS_CALLS } from '#contracts/mail/settings/settings-calls.ts';
import { preferSender } from '#service/areas/mail/senders.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { changeMailSettings, mailSettingsOf } from './mail-settings.ts';

export function serveMailSettings({ company }: AreaHost): void {
  const serve = serving(company, MAIL_SETTINGS_CALLS);

  serve('GET mail/settings', requires('marketing.read', 'marketing.admin'), (c) =>
    mailSettingsOf(c.var),
  );

  serve('PUT mail/settings', requires('marketing.admin'), (c, { input }) => {
    const { defaultSenderId, ...changes } = input;
    const isNewSender = defaultSenderId !== mailSettingsOf(c.var).defaultSenderId;
    if (defaultSenderId !== undefined && isNewSender) preferSender(c.var, defaultSenderId);
    changeMailSettings(c.var, changes);
    return mailSettingsOf(c.var);
  });
}
