/*
 * Takes the send_email step of a run. It checks in turn that the contact has not left the list
 * behind the trigger, that a sender is usable, that the frequency limit leaves room and that a
 * design is found, and only then hands the mail to delivery. The first check that does not pass
 * returns its outcome at once. A deferred step is taken again from the top when its wait is over,
 * so nothing found out earlier is relied on.
 */
import { hasLeftAsReader } from '#service/areas/mail/audience/contacts/memberships.ts';
import { deliver } from '#service/areas/mail/delivery/deliver.ts';
import { canFill } from '#service/areas/mail/delivery/fillable-tags.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { listBehind } from '#service/areas/mail/lists-of-reader.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { designFor } from '#service/areas/mail/templates/fixed-designs.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { recentSends } from './step-log.ts';
import type { Situation, StepOutcome } from './steps.ts';
import { nextSendTime, USUAL_LIMIT } from './wait-and-frequency-rules.ts';

/**
 * An archived template counts as gone, just like one that was never there; mayWork relies on the
 * undefined.
 */
export function templateInUse(company: CompanyContext, id: string) {
  const template = templatesOf(company).find(id);
  return template?.archived ? undefined : template;
}

export function canFillTemplate(company: CompanyContext, id: string): boolean {
  const design = templatesOf(company).get(id);
  // The tags are looked for in the drawn mail and not in the template, and the subject is added
  // because the HTML is checked apart from it.
  const { html } = drawDesign({ design, company: mailingCompanyOf(company) });
  return canFill(company, [design.subject, html]);
}

/** Over the limit it waits its turn. Consent is asked when it leaves, and its want ends the run. */
export function sendEmail(
  company: CompanyContext,
  templateId: string,
  { automation, run, contact }: Situation,
): StepOutcome {
  const listId = listBehind(company, automation.trigger);
  if (listId && hasLeftAsReader(company, listId, contact.id))
    return { result: 'exit', reason: 'LEFT_LIST' };
  const now = company.clock.now();
  const from = usableSender(company);
  // A journey outlasts a suspension, which may have been a mistake, and the change of a sender.
  if (!from || sendingStandingOf(company).suspension)
    return { result: 'wait', until: now + HOUR_MS, isDeferred: true };
  const limit = automation.frequencyLimit ?? USUAL_LIMIT;
  // The look back of seven days in recentSends covers both periods. With a limit of one a day, a
  // mail that went at 10:00 holds one asked for at 15:00 until 10:00 the next day.
  const sendAt = nextSendTime(recentSends(company, contact.id), limit, now);
  if (sendAt > now) return { result: 'wait', until: sendAt, isDeferred: true };

  const template = designFor(company, `automation ${automation.id}`, templateId);
  if (!template) return { result: 'fail', reason: 'TEMPLATE_GONE' };
  const settings = mailSettingsOf(company);
  const mail = deliver(
    company,
    {
      // A run stands at each step once, so this names the mail.
      id: `${run.id} ${run.stepId}`,
      source: `automation ${automation.id}`,
      kind: 'marketing',
      email: contact.email,
      contactId: contact.id,
      name: `${contact.firstName} ${contact.lastName}`.trim(),
    },
    { from, replyTo: settings.replyTo, design: template },
  );
  const reason = mail.errorCode ?? '';
  // A failed mail ends the run as failed, a suppressed or skipped one ends it as exited. Any other
  // status counts as done, and its completed log entry is what recentSends counts later.
  if (mail.status === 'failed') return { result: 'fail', reason };
  const isStopped = mail.status === 'suppressed' || mail.status === 'skipped';
  return isStopped ? { result: 'exit', reason } : { result: 'done' };
}
