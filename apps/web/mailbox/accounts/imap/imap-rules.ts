/*
 * Translates between the settings of the service and a form that holds only text, and guesses a
 * provider from an address. The form never asks for the security, because the port settles it.
 */
import { ImapSettings } from '#contracts/mailbox/mailbox-fields.ts';

/**
 * A further port also needs a change in both conversions below, which compare with fixed ports: an
 * unknown one would become starttls on the way out and 993 on the way in.
 */
export const IMAP_PORT_CHOICES = ['993', '143'] as const;
export const SMTP_PORT_CHOICES = ['465', '587'] as const;

export interface ImapForm {
  imapHost: string;
  imapPort: (typeof IMAP_PORT_CHOICES)[number];
  smtpHost: string;
  smtpPort: (typeof SMTP_PORT_CHOICES)[number];
  username: string;
}

export const IMAP_FORM_DEFAULTS: ImapForm = {
  imapHost: '',
  imapPort: '993',
  smtpHost: '',
  smtpPort: '465',
  username: '',
};

const CONSUMER_DOMAINS = {
  google: ['gmail.com', 'googlemail.com'],
  microsoft: ['outlook.com', 'hotmail.com', 'live.com', 'msn.com'],
};

/** The port decides the security. Nothing when the form is invalid. */
export function toImapSettings(form: ImapForm): ImapSettings | undefined {
  // An empty username spreads to nothing, so the settings then lack the key altogether.
  const username = form.username.trim();
  return ImapSettings.safeParse({
    imapHost: form.imapHost,
    imapPort: Number(form.imapPort),
    imapSecurity: form.imapPort === '993' ? 'tls' : 'starttls',
    smtpHost: form.smtpHost,
    smtpPort: Number(form.smtpPort),
    smtpSecurity: form.smtpPort === '465' ? 'tls' : 'starttls',
    ...(username && { username }),
  }).data;
}

export function fromDiscoveredSettings(settings: ImapSettings | null): ImapForm {
  if (!settings) return IMAP_FORM_DEFAULTS;
  return {
    imapHost: settings.imapHost,
    imapPort: settings.imapPort === 143 ? '143' : '993',
    smtpHost: settings.smtpHost,
    smtpPort: settings.smtpPort === 587 ? '587' : '465',
    username: '',
  };
}

export function guessConsumerProvider(address: string): 'google' | 'microsoft' | undefined {
  const domain = address.trim().toLowerCase().split('@')[1] ?? '';
  return (['google', 'microsoft'] as const).find((one) => CONSUMER_DOMAINS[one].includes(domain));
}
