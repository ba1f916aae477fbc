/*
 * Gathers the words of the visitors' screens and maps stored values to their labels and tones. A
 * component takes the translators from useVisitorsText and passes v with one of the label maps to
 * visitorsLabel, which turns a raw value into text. The maps hold text keys rather than words, so
 * one map serves each language.
 */
import { ADMIN_WORDS } from '#core/administration/admin-texts.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { GUEST_WORDS } from './guest-words.ts';
import { EVENT_WORDS } from './texts/event-words.ts';
import { SETTING_WORDS } from './texts/setting-words.ts';
import { VISIT_WORDS } from './texts/visit-words.ts';

/**
 * These are spread last into VISITORS_WORDS, so where a key also exists in the admin or guest
 * words, the text from here wins.
 */
const { words } = gatherWords(VISIT_WORDS).and(EVENT_WORDS).and(SETTING_WORDS);

// The visitors' own words go first: their `today` counts who was let in, for one.
export const VISITORS_WORDS = { ...ADMIN_WORDS, ...GUEST_WORDS, ...words };

const VISITORS_TEXTS = defineTexts(VISITORS_WORDS, { missingValue: 'keep' });

/**
 * Keyed by the voice mode itself, so mode needs no label map. Each pair holds the English text
 * first and the Arabic second.
 */
const VOICE_MODE_LABELS = defineTexts({
  silent: ['Silent (no visitor voice)', 'صامت (بلا صوت للزوار)'],
  staff_support: ['Staff support', 'دعم من الموظفين'],
  ai_interaction: ['AI conversation', 'محادثة مع الذكاء الاصطناعي'],
  mixed_service: ['Staff or AI (mixed service)', 'موظف أو ذكاء اصطناعي (خدمة مختلطة)'],
  social_voice: ['Social voice (visitors together)', 'صوت اجتماعي (الزوار معًا)'],
  public_event: ['Public event', 'فعالية عامة'],
  private_meeting: [
    'Private meeting (never opens to visitors)',
    'اجتماع خاص (لا يُفتح للزوار أبدًا)',
  ],
});

export type VisitorsTextKey = TextKey<typeof VISITORS_TEXTS>;
/**
 * Values are checked against the known text keys, but the map's own keys are plain strings, so a
 * misspelt status is not caught by the compiler.
 */
type LabelMap = Readonly<Record<string, VisitorsTextKey>>;

export function useVisitorsText() {
  const language = useLanguage();
  return { v: useTexts(VISITORS_TEXTS), mode: useTexts(VOICE_MODE_LABELS), language };
}

/** A value that the map does not know is shown as it is. */
export function visitorsLabel(
  v: (key: VisitorsTextKey) => string,
  map: LabelMap,
  value: string | null | undefined,
): string {
  // Null, undefined and an empty string all read as the 'none' text.
  if (!value) return v('none');
  // The own-property check matters because a plain object inherits names: a value of 'constructor'
  // would otherwise find a function instead of a key.
  const key = Object.hasOwn(map, value) ? map[value] : undefined;
  return key ? v(key) : value;
}

export const EVENT_STATUS_LABELS: LabelMap = {
  draft: 'stDraft',
  scheduled: 'stScheduled',
  live: 'stLive',
  ended: 'stEnded',
  cancelled: 'stCancelled',
};

/**
 * Must keep the same keys as EVENT_STATUS_LABELS; a status added only there would have a label but
 * no tone.
 */
export const EVENT_STATUS_TONES: Readonly<Record<string, Tone>> = {
  draft: 'muted',
  scheduled: 'info',
  live: 'success',
  ended: 'outline',
  cancelled: 'danger',
};

export const EVENT_TYPE_LABELS: LabelMap = {
  town_hall: 'etTownHall',
  client_event: 'etClientEvent',
  product_launch: 'etProductLaunch',
  celebration: 'etCelebration',
  conference: 'etConference',
  training: 'etTraining',
  webinar: 'etWebinar',
  recruiting: 'etRecruiting',
  partner_event: 'etPartnerEvent',
  open_house: 'etOpenHouse',
  custom: 'etCustom',
};

export const ZONE_KIND_LABELS: LabelMap = {
  lobby: 'zkLobby',
  reception: 'zkReception',
  sales: 'zkSales',
  support: 'zkSupport',
  event_hall: 'zkEventHall',
  conference: 'zkConference',
  demo: 'zkDemo',
  interview: 'zkInterview',
  waiting: 'zkWaiting',
  corridor: 'zkCorridor',
  lounge: 'zkLounge',
};

export const VISIT_KIND_LABELS: LabelMap = {
  office: 'kindOffice',
  event: 'kindEvent',
  meeting: 'kindMeeting',
};

/**
 * The statuses match those in VISIT_STATUS_TONES, so a new one belongs in both maps.
 */
export const VISIT_STATUS_LABELS: LabelMap = {
  requested: 'vsRequested',
  approved: 'vsApproved',
  active: 'vsActive',
  ended: 'vsEnded',
  denied: 'vsDenied',
  revoked: 'vsRevoked',
};

export const LINK_STATUS_LABELS: LabelMap = {
  active: 'linkActive',
  revoked: 'linkRevoked',
  expired: 'linkExpired',
  exhausted: 'linkExhausted',
};
