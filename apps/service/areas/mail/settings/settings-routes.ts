import { MAIL_SETTINGS_CALLS } from '#contracts/mail/settings-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { mailSettingsOf } from './mail-settings.ts';

export function serveMailSettings({ company }: AreaHost): void {
  const serve = serving(company, MAIL_SETTINGS_CALLS);
  serve('GET mail/settings', requires('marketing.read', 'marketing.admin'), (c) =>
    mailSettingsOf(c.var),
  );
}
