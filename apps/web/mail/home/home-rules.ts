/*
 * Derives the state of the mail home page from the overview and the settings, without any calls of
 * its own. mailSetupSteps is the core: setupComplete reads its states, and the set-up bar draws
 * them.
 */
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import type { MailSettings } from '#contracts/mail/settings/settings.ts';

export interface SetupStep {
  /**
   * Also part of the text keys: "Sender" leads to setupStepSender and setupStepSenderHint.
   */
  key: 'Sender' | 'Contacts' | 'Write' | 'Send' | 'Results';
  state: 'done' | 'checking' | 'todo' | 'locked';
  /** Below the area. */
  target: string;
}

/** From the first sender to the first results, in their order. */
export function mailSetupSteps(overview: MailOverview): SetupStep[] {
  const { contacts, campaigns, recent } = overview;
  const written = campaigns.drafts + campaigns.scheduled + campaigns.sending;
  // The 30-day count misses older campaigns, so a sent one among the recent also counts. Otherwise
  // Send and Results would lock or reopen after a quiet month.
  const hasSent = campaigns.sentLast30Days > 0 || recent.some(({ status }) => status === 'sent');
  // A recent campaign of whatever status proves that something was written, even when all the
  // counts are 0.
  const hasWritten = written > 0 || hasSent || recent.length > 0;
  const sender = senderState(overview);
  return [
    { key: 'Sender', state: sender, target: sender === 'todo' ? 'domains?add=1' : 'domains' },
    { key: 'Contacts', state: contacts.total > 0 ? 'done' : 'todo', target: 'contacts' },
    { key: 'Write', state: hasWritten ? 'done' : 'todo', target: 'campaigns/new' },
    {
      key: 'Send',
      state: hasSent ? 'done' : hasWritten ? 'todo' : 'locked',
      target: 'campaigns',
    },
    { key: 'Results', state: hasSent ? 'done' : 'locked', target: 'analytics' },
  ];
}

function senderState({ senders, domains }: MailOverview): SetupStep['state'] {
  // One verified sender or domain is enough: with 1 verified and 2 pending the step is done, not
  // checking.
  if (senders.verified + domains.verified > 0) return 'done';
  return senders.pending + domains.pending > 0 ? 'checking' : 'todo';
}

export function setupComplete(overview: MailOverview): boolean {
  return mailSetupSteps(overview).every(({ state }) => state === 'done');
}

/** Until both suggestions were followed, or somebody has had enough of them. */
export function welcomeOpen({ onboarding }: Pick<MailSettings, 'onboarding'>): boolean {
  // Following one suggestion keeps the welcome open; a dismissal closes it whatever was seen.
  return !onboarding.dismissedAt && !(onboarding.designSeen && onboarding.sendingSeen);
}

/** The page on which a recommendation can be followed. */
export function recommendationTarget(code: string): string {
  // Codes not named here, new ones included, lead to the analytics page.
  if (code === 'dmarc_missing' || code === 'domain_unverified') return 'domains';
  return code === 'no_default_sender' ? 'settings' : 'analytics';
}
