/*
 * Collects what is known about a sealed envelope as headed rows of text and has them drawn as a
 * PDF. The evidence, the history and the envelope itself feed the sections, and small helpers turn
 * recipients and times into strings. An empty string stands for a value that is absent, and the
 * drawing skips it. The sections are built first, so an envelope without evidence is refused
 * before the drawing code is even loaded.
 */
import type { Language } from '#contracts/language.ts';
import {
  agreementTextFor,
  eventActor,
  eventMethod,
  eventTitle,
} from '#rules/sign/agreement-texts.ts';
import { zoneName } from '#rules/texts/formats.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { historyOf, type StoredEvent } from '#service/areas/sign/envelope/history.ts';
import { evidenceOf } from '#service/areas/sign/envelope/seal.ts';
import {
  inRoutingOrder,
  type StoredEnvelope,
  type StoredRecipient,
} from '#service/areas/sign/envelopes.ts';
import { canWriteAmong } from '#service/areas/sign/pdf/demand-writable.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import type { CertificateSection } from './certificate-drawing.ts';

const TEXTS = defineTexts({
  title: ['Certificate of completion', 'شهادة الإتمام'],
  agreement: ['Agreement', 'الاتفاقية'],
  reference: ['Reference', 'المرجع'],
  missingLetters: [
    'Some letters cannot be shown here, and stand as empty boxes. The manifest in the evidence package has all names as they were given.',
    'تتعذّر كتابة بعض الحروف هنا فتظهر مربعات فارغة. البيان المختوم في حزمة الأدلة يحتوي على جميع الأسماء كما أُدخلت.',
  ],
  datesOf: [
    'Times are in UTC. “Date signed” in the documents is the day in {zone}.',
    'الأوقات بتوقيت UTC، أما «تاريخ التوقيع» في المستندات فبتوقيت {zone}.',
  ],
  verifyAt: ['Verify at', 'للتحقق'],
});

/** In the envelope's language, with all times in UTC. */
export async function certificateOf(
  company: CompanyContext,
  envelope: StoredEnvelope,
): Promise<Uint8Array> {
  const sections = sectionsOf(company, envelope);
  const { locale, reference } = envelope;
  // On first use, so that the service starts quickly.
  const { drawCertificate } = await import('./certificate-drawing.ts');
  // The JSON of all sections serves twice: first to prepare the check, then as the text to be
  // checked. If it fails, the note about missing letters joins the others.
  const isWhole = (await canWriteAmong(JSON.stringify(sections)))(JSON.stringify(sections));
  const zone = zoneName(companyCalendar(company).timezone);
  const notes = [
    agreementTextFor(locale)('a_evidenceLocal'),
    TEXTS.text(locale, 'datesOf', { zone }),
  ];
  return drawCertificate({
    title: TEXTS.text(locale, 'title'),
    notes: isWhole ? notes : [...notes, TEXTS.text(locale, 'missingLetters')],
    reference,
    isRightToLeft: locale === 'ar',
    sections,
  });
}

function sectionsOf(company: CompanyContext, envelope: StoredEnvelope): CertificateSection[] {
  const evidence = evidenceOf(company, envelope);
  if (!evidence) throw notFound();
  const { locale } = envelope;
  const s = agreementTextFor(locale);
  // Two lookups are needed: s reads the shared agreement texts, t the few that are defined above.
  const t = (key: TextKey<typeof TEXTS>) => TEXTS.text(locale, key);
  const history = historyOf(company, envelope.id);
  // The seal names the hash of one event. The activity below runs up to and including that event,
  // so a match at index 4 gives five rows, and what happened after sealing is left out. Without a
  // match the index is -1, and slice(0, 0) gives no rows.
  const sealedAt = history.findIndex(({ hash }) => hash === evidence.eventChainRoot);
  return [
    {
      heading: t('agreement'),
      rows: [
        [s('name'), envelope.title],
        [t('reference'), envelope.reference],
        [s('sender'), envelope.senderName],
        [s('tl_sent'), utc(envelope.sentAt)],
        [s('st_completed'), utc(envelope.completedAt)],
      ],
    },
    {
      heading: s('recipients'),
      rows: inRoutingOrder(envelope.recipients).map((one) => recipientRow(one, history, locale)),
    },
    {
      heading: s('documents'),
      rows: envelope.documents.flatMap(({ name, source, final }) => [
        [s('name'), name],
        [s('sourceHash'), source.sha256],
        [s('signedHash'), final?.sha256 ?? ''],
      ]),
    },
    {
      heading: s('activity'),
      rows: history.slice(0, sealedAt + 1).map((event) => {
        const { at, recipientName, summary } = event;
        const words = [eventTitle(event, locale), recipientName, eventActor(event, locale)];
        const fingerprint = summary.sha256 ? `SHA-256 ${summary.sha256}` : '';
        // The first string of a row is its label, so the time stands in the label column and the
        // words and fingerprint beside it.
        return [utc(at), words.filter(Boolean).join(' · '), fingerprint];
      }),
    },
    {
      heading: s('evidence'),
      rows: [
        [s('status'), s(evidence.sealValid ? 'sealValid' : 'sealInvalid')],
        [s('manifestHash'), evidence.manifestSha256],
        [s('chainRoot'), evidence.eventChainRoot],
        [s('keyFingerprint'), evidence.keyFingerprint],
        [t('verifyAt'), evidence.verificationUrl],
      ],
    },
  ];
}

/**
 * Label first, then the values in the order they are drawn, one below the other.
 */
function recipientRow(
  { name, email, role, completedAt }: StoredRecipient,
  history: readonly StoredEvent[],
  locale: Language,
): string[] {
  // Looks for the last event under this name that has a method and is not later than the
  // completion. Both times are compared as text, and the event's is cut to whole seconds, so one
  // at 10:20:30.500 still counts for a completion at 10:20:30. Without a completion time the
  // comparison is with an empty string, which no written time can precede, so nothing is found.
  const finish = history.findLast(
    ({ recipientName, at, summary }) =>
      recipientName === name && at.slice(0, 19) <= (completedAt ?? '') && summary.method,
  );
  const label = agreementTextFor(locale)(`role_${role}`);
  // A copy recipient has nothing to sign, so the row ends before method, time and browser.
  if (role === 'cc') return [label, name, email];
  const { ipAddress, browser } = finish?.summary ?? {};
  return [
    label,
    name,
    email,
    (finish && eventMethod(finish, locale)) ?? '',
    utc(completedAt),
    ipAddress ? `IP ${ipAddress}` : '',
    String(browser ?? ''),
  ];
}

/** Begins with a letter, so that its parts keep their order on an Arabic page. */
function utc(instant: string | null): string {
  // Cuts by position: the first ten characters are the day, and 11 to 18 the time to the second.
  // Null gives an empty string.
  return instant ? `UTC ${instant.slice(0, 10)} ${instant.slice(11, 19)}` : '';
}
