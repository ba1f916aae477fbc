/*
 * Words a changed setting of an audit entry with the same texts that the settings pages use. The
 * action picks a table, the table maps the stored setting name to a text key, and the value, if
 * there is one, follows after a colon. An unknown action or setting gives undefined, which leaves
 * the caller free to try its own wording. Setting names are looked up per action, since names such
 * as enabled and retentionDays occur under several actions with different texts.
 */
import { FORM_WORDS } from '#assistant/admin/texts/form-words.ts';
import { PAGE_WORDS } from '#assistant/admin/texts/page-words.ts';
import { CHECKIN_TEXTS } from '#assistant/checkin-texts.ts';
import { FINANCE_TEXTS } from '#business/finance/finance-texts.ts';
import { MEETING_ADMIN_WORDS } from '#communications/meetings/settings/settings-words.ts';
import type { Language } from '#contracts/language.ts';
import { OFFICE_WORDS } from '#entry/visitors/texts/office-words.ts';
import { SETTING_WORDS } from '#entry/visitors/texts/setting-words.ts';
import { ATTENDANCE_TEXTS } from '#people/hr/attendance-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatCount } from '#rules/texts/formats.ts';
import { defineTexts, type TextTable } from '#rules/texts/text-table.ts';
import { DELIVERY_WORDS } from '#sign/texts/delivery/delivery-words.ts';
import { EVIDENCE_WORDS } from '#sign/texts/enterprise/evidence-words.ts';
import { IDENTITY_WORDS } from '#sign/texts/main/identity-words.ts';
import { SETTINGS_WORDS } from '#sign/texts/main/settings-words.ts';
import { GENERAL_WORDS } from '#support/settings/texts/general-words.ts';

/**
 * Answers undefined for a setting that the table doesn't know; changedSettingInWords passes that
 * on to its caller.
 */
type NameOf = (language: Language, setting: string) => string | undefined;

/**
 * Ties a text table to a map from stored setting names to its keys and returns the lookup. The Key
 * type makes the compiler refuse a key that the table lacks, so renaming a text there shows up
 * here. The stored names on the left are plain strings and get no such check: they must match what
 * the entries contain.
 */
function named<Key extends string>(texts: TextTable<Key>, keys: Partial<Record<string, Key>>) {
  return (language: Language, setting: string) => {
    // For example, graceMinutes under attendance.settings_changed finds the key "grace", and the
    // text is then read in the language of the reader, not fixed when the table is built.
    const key = keys[setting];
    return key && texts.text(language, key);
  };
}

/**
 * Has two uses: it names the settings of the meeting policy, and it lends its "enabled" and
 * "disabled" texts to the true and false values of all the actions. Removing those two keys would
 * affect more than meetings.
 */
const MEETING_TEXTS = defineTexts(MEETING_ADMIN_WORDS);
/**
 * Merged because the two sign actions draw on texts from several tables. If two tables share a
 * key, the later spread wins, so a key in SETTINGS_WORDS hides one of the same name in the others.
 */
const SIGN_WORDS = { ...DELIVERY_WORDS, ...EVIDENCE_WORDS, ...IDENTITY_WORDS, ...SETTINGS_WORDS };

/** What the pages of an action call the settings that its entries name. */
const NAMES: Partial<Record<string, NameOf>> = {
  'ai.settings.updated': named(defineTexts(PAGE_WORDS), {
    ailuneEnabled: 'fAiluneEnabled',
    voiceEnabled: 'fVoiceCompany',
    proactiveEnabled: 'fProactive',
    knowledgeSources: 'sourcesTitle',
    retentionDays: 'fRetention',
  }),
  'ai.employee.updated': named(defineTexts(FORM_WORDS), {
    name: 'fName',
    title: 'fTitle',
    languages: 'fLanguages',
    departmentId: 'fDepartment',
    teamId: 'fTeam',
    managerEmployeeId: 'fManager',
    purpose: 'fPurpose',
    tone: 'fTone',
    greeting: 'fGreeting',
    instructions: 'fInstructions',
    queueIds: 'fQueues',
    channels: 'fChannels',
    capacity: 'fCapacityText',
    schedule: 'fSchedule',
    knowledge: 'stepKnowledge',
    memory: 'memoryTitle',
    autonomy: 'fAutonomy',
    tools: 'stepTools',
    escalation: 'stepEscalation',
    voice: 'fVoice',
    world: 'stepWorld',
  }),
  'ai.checkins.updated': named(CHECKIN_TEXTS, {
    enabled: 'setOn',
    timing: 'setWhen',
    fixedTime: 'setFixedTime',
    lastCall: 'setLastCall',
    scope: 'setWho',
    people: 'setPeople',
    departments: 'setDepartments',
    notifyManager: 'setManager',
    walkInOffice: 'setWalk',
  }),
  'attendance.settings_changed': named(ATTENDANCE_TEXTS, {
    enabled: 'enabled',
    worldAuto: 'worldAuto',
    graceMinutes: 'grace',
    lateAllowance: 'allowance',
    earlyMinutes: 'early',
    correctionDays: 'correctionDays',
  }),
  'communications.policy.updated': named(MEETING_TEXTS, {
    externalGuests: 'externalGuests',
    screenSharing: 'screenSharing',
    video: 'video',
    waitingRoom: 'waitingRoom',
    maxParticipants: 'maxParticipants',
    recording: 'recordingPolicy',
    guestUpload: 'guestUpload',
    guestRestrictedFiles: 'guestRestrictedFiles',
    transcription: 'transcription',
    encryption: 'encryption',
    retentionDays: 'retentionDays',
  }),
  'currencies.updated': named(FINANCE_TEXTS, {
    currencies: 'operatingCurrencies',
    baseCurrency: 'defaultCurrency',
  }),
  'payment_instructions.updated': named(FINANCE_TEXTS, {
    accountName: 'accountName',
    bankName: 'bankName',
    iban: 'iban',
    accountNumber: 'accountNumber',
    swift: 'swift',
    note: 'noteForCustomers',
  }),
  'public_office.updated': named(defineTexts(OFFICE_WORDS), {
    enabled: 'enable',
    worldId: 'world',
    welcomeTitle: 'welcomeTitle',
    welcomeMessage: 'welcomeMessage',
    maxConcurrent: 'maxConcurrent',
    hours: 'hours',
    allowFloors: 'allowFloors',
    zoneIds: 'zones',
    roomIds: 'rooms',
    visitorsVisibleTo: 'visibility',
    staffVisibilityScope: 'scope',
    visitorStaffVoice: 'staffVoice',
    visitorToVisitorVoice: 'visitorVoice',
    aiInteraction: 'aiInteraction',
    defaultVoiceMode: 'defaultVoice',
    arrivalNotifications: 'arrivals',
    supportWidgetId: 'widget',
    bookingTypeId: 'booking',
    links: 'sales',
  }),
  'sign.retention_updated': named(defineTexts(SIGN_WORDS), {
    mode: 'r_policy',
    years: 'r_years',
    noticeDays: 'r_notice',
  }),
  'sign.settings_updated': named(defineTexts(SIGN_WORDS), {
    externalSigningEnabled: 'a_external',
    defaultExpiryDays: 'a_defaultExpiry',
    reminders: 'reminders',
    allowedAuthMethods: 'a_allowedAuth',
    defaultAuthMethod: 'a_defaultAuth',
    completedDownload: 'a_download',
    defaultLocale: 'a_locale',
    creationPolicy: 'a_creation',
    declineReasonRequired: 'a_declineReason',
    manualLinkEnabled: 'a_manualLink',
    defaultAllowDelegation: 'a_defaultDelegation',
    whatsapp: 'a_whatsappNumber',
    replyTo: 'replyTo',
    companyReplyTo: 'companyReplyTo',
    expiryWarningDays: 'warningDays',
    senderId: 'ownDomain',
  }),
  'support_setup.updated': named(defineTexts(GENERAL_WORDS), {
    defaultInboxId: 'defaultInboxLabel',
    defaultQueueId: 'defaultQueueLabel',
    defaultSlaId: 'defaultSlaLabel',
    autoCloseDays: 'autoCloseDays',
    csatEnabled: 'csatEnabled',
    messageRetentionDays: 'messageRetentionDays',
    visitorRetentionDays: 'visitorRetentionDays',
  }),
  'visitor_settings.updated': named(defineTexts(SETTING_WORDS), {
    officeVisitorsEnabled: 'allowOffice',
    defaultVisitMinutes: 'defaultDuration',
    defaultApproval: 'defaultApproval',
    defaultZoneIds: 'defaultZones',
    profileFields: 'profileFields',
    allowFileUploads: 'allowFiles',
    showMemberTitles: 'showTitles',
    showMemberDepartments: 'showDepartments',
  }),
};

/** "waitingRoom=true" of a page of settings. Of most choices and texts only the name is told. */
export function changedSettingInWords(
  action: string,
  [setting, value]: readonly [setting: string, value: string],
  language: Language,
): string | undefined {
  // An action without a table ends here as undefined. The caller relies on that to fall back to
  // its general field names, so it must not become an empty string or a placeholder.
  const name = NAMES[action]?.(language, setting);
  // Two cases leave here: an unknown setting returns undefined, and a known one without a value
  // returns its name alone. "instructions=" thus says that the instructions changed without saying
  // how.
  if (!name || !value) return name;
  return `${name}: ${valueInWords(value, language)}`;
}

/**
 * Expects a value that is not empty. Number('') is 0, so an empty value would be shown as the
 * count zero if the check in changedSettingInWords were dropped.
 */
function valueInWords(value: string, language: Language): string {
  // Compared as text, because the value was cut out of a reason and is a string; as a condition,
  // "false" would count as true.
  if (value === 'true') return MEETING_TEXTS.text(language, 'enabled');
  if (value === 'false') return MEETING_TEXTS.text(language, 'disabled');
  // A value that reads as a number is formatted for the language: "graceMinutes=10" gives the
  // grace label, a colon and the formatted 10. A value such as "members_only" gives NaN and is
  // shown as it stands, isolated from the direction of the label before it.
  const count = Number(value);
  return Number.isNaN(count) ? isolateText(value) : formatCount(count, language);
}
