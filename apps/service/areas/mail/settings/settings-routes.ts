/*
 * Serves reading and saving the mail settings. A save checks the version first, then moves the
 * default sender if another was chosen, then stores the rest and answers with a fresh read.
 */
import { MAIL_SETTINGS_CALLS } from '#contracts/mail/settings/settings-calls.ts';
import { preferSender } from '#service/areas/mail/senders.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { changeMailSettings, mailSettingsOf } from './mail-settings.ts';

export function serveMailSettings({ company }: AreaHost): void {
  const serve = serving(company, MAIL_SETTINGS_CALLS);

  serve('GET mail/settings', requires('marketing.read', 'marketing.admin'), (c) =>
    mailSettingsOf(c.var),
  );

  serve('PUT mail/settings', requires('marketing.admin'), (c, { input }) => {
    const { defaultSenderId, version: seen, ...changes } = input;
    const stored = mailSettingsOf(c.var);
    // revise gets no changes: it is used for its version check and the next version. Running it
    // before preferSender keeps a stale save from changing the sender.
    const { version, ...before } = revise(stored, seen ?? stored.version, {});
    const isNewSender = defaultSenderId !== before.defaultSenderId;
    // A sender left out or unchanged is not touched, while null counts as a choice. An unverified
    // sender is refused here, before any settings are stored.
    if (defaultSenderId !== undefined && isNewSender) preferSender(c.var, defaultSenderId);
    changeMailSettings(c.var, { ...changes, version });
    return mailSettingsOf(c.var);
  });
}
