/*
 * Writes a domain's DNS records as numbered plain text in English or Arabic, worded for the
 * provider where they will be entered. Each record is first normalized to the provider's rules and
 * the zone, and the required ones are put first. A head with provider, zone and place comes before
 * the records, and a warning closes the text. `recordLines` writes one record, and leaves the
 * lines for its value to `valueLines`, where providers differ most.
 */
import type { Language } from '#contracts/language.ts';
import type { DnsPurpose, DnsRecord } from '#contracts/mail/sending/sending.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { defineTexts, fillPlaceholders } from '#rules/texts/text-table.ts';
import {
  DNS_PROVIDER_NAMES,
  DNS_WHERE_PATHS,
  dnsProviderRules,
  knownProvider,
} from './dns-providers.ts';
import { type NormalizedDnsRecord, normalizeDnsRecord, requiredFirst } from './dns-rules.ts';

/**
 * Typed as a full `Record`, so a purpose added to the contract won't compile until it has a label
 * here.
 */
const DNS_PURPOSE_LABELS: Record<DnsPurpose, readonly [string, string]> = {
  verification: ['Velkari ownership verification', 'إثبات ملكية النطاق لدى فيلكاري'],
  dkim: ['DKIM signing', 'توقيع DKIM'],
  mail_from: ['MAIL FROM (bounce) domain', 'نطاق MAIL FROM (الارتداد)'],
  spf: ['SPF for the MAIL FROM host', 'SPF لمضيف MAIL FROM'],
  dmarc: ['DMARC policy', 'سياسة DMARC'],
};

/**
 * The purpose labels share this table with the other words, so a purpose must not have the same
 * name as one of the keys below.
 */
const WORDS = defineTexts({
  ...DNS_PURPOSE_LABELS,
  title: ['DNS records for {domain} (Vel Mail)', 'سجلات DNS لـ {domain} (Vel Mail)'],
  provider: ['Provider: {name} · Zone: {zone}', 'المزوّد: {name} · المنطقة: {zone}'],
  where: ['Where', 'أين'],
  hosts: [
    'Host names are relative to the zone {zone} ("@" = the domain itself).',
    'أسماء المضيفين نسبية للمنطقة {zone} ("@" = النطاق نفسه).',
  ],
  minTtl: [
    'Minimum TTL at {name}: {minTtl} seconds.',
    'الحد الأدنى لـ TTL لدى {name}: {minTtl} ثانية.',
  ],
  required: ['required', 'مطلوب'],
  recommended: ['recommended', 'موصى به'],
  host: ['Host', 'المضيف'],
  value: ['Value', 'القيمة'],
  mailServer: ['Mail server', 'خادم البريد'],
  priority: ['Priority', 'الأولوية'],
  auto: ['Auto', 'تلقائي'],
  note: ['Note', 'ملاحظة'],
  warning: [
    'Note: leave the root MX untouched and never replace an existing DMARC record.',
    'ملاحظة: لا تغيّر سجل MX الرئيسي للنطاق، ولا تستبدل سجل DMARC الموجود.',
  ],
});

/**
 * Who the text is for: the provider and language decide the wording. Without a `zoneName` the
 * domain can stand in for the zone.
 */
interface Reader {
  provider: string;
  language: Language;
  zoneName?: string | null | undefined;
}

/** All records as plain text, for whoever enters them at the provider. */
export function DnsInstructionsText(
  domain: string,
  records: readonly DnsRecord[],
  { provider, language, zoneName }: Reader,
): string {
  // The given provider may be any text. `knownProvider` turns it into a code that the name, path
  // and rule tables can be read with.
  const code = knownProvider(provider);
  const name = DNS_PROVIDER_NAMES[code];
  const where = DNS_WHERE_PATHS[code];
  const { minTtl } = dnsProviderRules(code);
  // Sorted before the numbers are given, so number 1 is a required record if there is one.
  const normalized = requiredFirst(
    records.map((record) => normalizeDnsRecord(record, zoneName, code, domain)),
  );
  // The zone is taken from the first normalized record, so that the head agrees with the host
  // names below. With no records it is the given zone name or, if that is null or empty, the
  // domain, in lower case.
  const zone = normalized[0]?.zoneName ?? (zoneName || domain).toLowerCase();
  // One set of values serves each text, and a text takes just the placeholders it names.
  const values = { domain, name, zone, minTtl };
  const write = (key: Parameters<typeof WORDS.text>[1]) =>
    withoutDirections(WORDS.text(language, key, values));
  // The lines for the place and the minimum TTL appear only if the provider has them, and a
  // minimum of 0 counts as none. The menu path is filled in as English in both languages.
  return [
    write('title'),
    write('provider'),
    ...(where ? [`${write('where')}: ${fillPlaceholders('en', where, { zone })}`] : []),
    write('hosts'),
    ...(minTtl ? [write('minTtl')] : []),
    '',
    ...normalized.flatMap((record, index) => recordLines(record, index + 1, language)),
    write('warning'),
  ].join('\n');
}

/**
 * Gives one record as indented lines and an empty line after it, which sets it apart from the next
 * record or the warning.
 */
function recordLines(record: NormalizedDnsRecord, number: number, language: Language): string[] {
  const { type, purpose, required, host, ttl, rules, note } = record;
  const words = WORDS.of(language);
  // A purpose that this page does not know yet reads as the service names it.
  const label = words[purpose] ?? purpose;
  // The optional lines depend on the record. The proxy line is only for a CNAME at a provider with
  // a proxy switch, and the note only for a record that has one. A TTL of `auto` is put into
  // words, while a number such as 300 is written as it is.
  const lines = [
    `${number}. ${type} — ${label} (${required ? words.required : words.recommended})`,
    `${words.host}: ${host}`,
    ...valueLines(record, words),
    `TTL: ${ttl === 'auto' ? words.auto : ttl}`,
    ...(type === 'CNAME' && rules.hasProxySwitch ? ['Proxy: DNS only'] : []),
    ...(note ? [`${words.note}: ${note}`] : []),
  ];
  return [...lines.map((line) => `   ${line}`), ''];
}

/**
 * Each type but MX has a single value line. An MX record may need its server and priority apart,
 * and a hint at where to enter it.
 */
function valueLines(
  { type, value, exchange, priority, rules }: NormalizedDnsRecord,
  words: ReturnType<typeof WORDS.of>,
): string[] {
  if (type !== 'MX') {
    // Some providers want the quotation marks typed around a TXT value, so `v=DMARC1` is then
    // written as `"v=DMARC1"`. Other types never get them.
    const isQuoted = type === 'TXT' && rules.quotesText;
    return [`${words.value}: ${isQuoted ? `"${value}"` : value}`];
  }
  // Follows the provider's form: with `combined` one field takes the whole value, otherwise mail
  // server and priority have a line each.
  const lines =
    rules.mxStyle === 'combined'
      ? [`${words.value}: ${value}`]
      : [`${words.mailServer}: ${exchange}`, `${words.priority}: ${priority}`];
  // At such a provider MX records are entered on another page than the rest, so this record gets a
  // place of its own.
  const isApart = rules.mxLocation === 'mail_settings';
  return isApart ? [...lines, `${words.where}: Mail Settings → Custom MX`] : lines;
}
