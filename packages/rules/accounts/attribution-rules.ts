/** Gives what may be kept of a trimmed value; empty for nothing. */
type FieldRule = (value: string) => string;

const keepIf = (pattern: RegExp, value: string) => (pattern.test(value) ? value : '');
// An "@" betrays an e-mail address, which has no place in a campaign's statistics.
const campaignText: FieldRule = (value) => keepIf(/^[^@]+$/, value.slice(0, 200).trim());
const clickId: FieldRule = (value) => keepIf(/^[\w-]{1,200}$/, value);

const FIELD_RULES = {
  utmSource: campaignText,
  utmMedium: campaignText,
  utmCampaign: campaignText,
  utmTerm: campaignText,
  utmContent: campaignText,
  gclid: clickId,
  gbraid: clickId,
  wbraid: clickId,
  landingPath: (value) => keepIf(/^\/[^\s@]*$/, value.replace(/[?#].*/s, '').slice(0, 500)),
  referrerHost: (value) => keepIf(/^[a-z0-9.-]{1,255}$/, value.toLowerCase()),
  locale: (value) => keepIf(/^(?=.{0,35}$)[a-z]{2,3}(-[a-z0-9]{1,8}){0,4}$/i, value),
} satisfies Record<string, FieldRule>;

/** Where a visitor came from, kept for the tab and sent with their sign-up. */
export type SignUpAttribution = Partial<Record<keyof typeof FIELD_RULES, string>>;

export function sanitizeAttribution(input: unknown): SignUpAttribution {
  if (typeof input !== 'object' || input === null) return {};
  const fields = Object.entries(FIELD_RULES).map(([field, rule]) => {
    const value: unknown = Reflect.get(input, field);
    return [field, typeof value === 'string' ? rule(value.trim()) : ''];
  });
  return Object.fromEntries(fields.filter(([, value]) => value));
}
