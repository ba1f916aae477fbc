/*
 * Writes the mails about an event to one attendee and hands them to the outbox. The kind of news
 * picks subject and text from one table, and the names, the time and the language are filled in
 * from the event and the company.
 */
import type { Language } from '#contracts/language.ts';
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatPeriod } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { replyAddressFor } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * Each kind needs two entries in MAIL: the subject under its own name and the body under that name
 * with Text added, such as moved and movedText.
 */
export type EventNews = 'invited' | 'registered' | 'moved' | 'cancelled';

/**
 * English stands first, Arabic second. The words in braces are filled from the names that
 * mailAttendee passes, so a new one has to be added there too.
 */
const MAIL = defineTexts({
  invited: ['{company} invites you to {event}', 'دعوة من {company} لحضور {event}'],
  invitedText: [
    'It takes place on {time}. This is your personal link; you need no account. Open it on a computer or tablet.',
    'الموعد: {time}.\nهذا رابطك الشخصي، دون حاجة إلى حساب. افتحه على حاسوب أو جهاز لوحي.',
  ],
  registered: ['You are registered for {event}', 'تم تسجيلك في {event}'],
  registeredText: [
    'It takes place on {time}. Doors open 30 minutes before the start. This is your personal entrance link. Open it on a computer or tablet.',
    'الموعد: {time}.\nتُفتح الأبواب قبل البداية بـ30 دقيقة. هذا رابط دخولك الشخصي. افتحه على حاسوب أو جهاز لوحي.',
  ],
  moved: ['{event} has a new time', 'موعد جديد لفعالية {event}'],
  movedText: [
    '{company} has moved this event to {time}. Your personal link goes on working.',
    'نقلت {company} هذه الفعالية إلى موعد جديد: {time}.\nيبقى رابطك الشخصي صالحًا.',
  ],
  cancelled: ['{event} is cancelled', 'أُلغيت فعالية {event}'],
  cancelledText: [
    '{company} has cancelled this event, which was planned for {time}. Your personal link no longer works.',
    'ألغت {company} هذه الفعالية. كان موعدها: {time}.\nلم يعد رابطك الشخصي صالحًا.',
  ],
});

/** The event's own time zone is named, as nobody knows that of a stranger. */
export function mailAttendee(
  company: CompanyContext,
  event: OfficeEventRecord,
  news: EventNews,
  { to, link, language }: { to: string; link?: string; language?: Language | undefined },
): void {
  const own = companiesIn(company).get(company.organizationId);
  // An attendee whose language is not known is written to in the company's.
  const locale = language ?? own.locale;
  const time = formatPeriod(event, locale, event.timezone);
  const names = { company: publicNameOf(own), event: event.name, time };
  const text = mailText(MAIL, locale, `${news}Text`, names);
  // The description helps those who are about to come; news of a move or a cancellation goes
  // without it.
  const isAboutToCome = news === 'invited' || news === 'registered';
  // The link is there for invitations and registrations. tellAttendees passes none, and its mails
  // speak of the personal link the person already has.
  sendOut(company, {
    channel: 'mail',
    to,
    subject: mailText(MAIL, locale, news, names),
    text: isAboutToCome && event.description ? `${text}\n\n${event.description}` : text,
    link,
    language: locale,
    replyTo: replyAddressFor(company, event.hostUserId, 'visitors.manage'),
  });
}
