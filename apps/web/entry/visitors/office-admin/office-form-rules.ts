/*
 * Defines the values the office form edits, the opening hours it starts from and the body it
 * saves.
 */
import { deviceTimeZone } from '#contracts/time-zones.ts';
import type { OfficeVisitorSettings, OpeningHours } from '#contracts/visitors/public-office.ts';

export type OfficeForm = Omit<OfficeVisitorSettings, 'version'>;

export function defaultHours(): OpeningHours {
  return {
    timezone: deviceTimeZone(),
    windows: [{ days: ['sun', 'mon', 'tue', 'wed', 'thu'], start: '09:00', end: '17:00' }],
  };
}

/**
 * Texts are trimmed before links are filtered, so a link of spaces only is dropped, while one with
 * just a label or just a URL stays.
 */
export function officeFormToBody(form: OfficeForm, version: number): OfficeVisitorSettings {
  return {
    ...form,
    welcomeTitle: form.welcomeTitle.trim(),
    welcomeMessage: form.welcomeMessage.trim(),
    links: form.links
      .map(({ label, url }) => ({ label: label.trim(), url: url.trim() }))
      .filter(({ label, url }) => label || url),
    version,
  };
}
