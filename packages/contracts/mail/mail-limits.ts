/**
 * Gathers the limits of marketing mail as plain constants: lengths of texts, numbers of items, and
 * ranges given as `min` and `max`. Nothing is enforced here; each limit takes effect where a
 * schema applies it, as the template and webhook calls do.
 */
export const CONTACT_LENGTHS = {
  email: 254,
  name: 120,
  company: 180,
  phone: 40,
  timezone: 64,
  tag: 40,
  consentSource: 200,
  attributeValue: 2000,
} as const;

export const ATTRIBUTE_LENGTHS = { key: 60, name: 80 } as const;

export const SUPPRESSION_NOTE_LENGTH = 300;

/**
 * Its `consentSource` is a number of its own beside the equal one in `CONTACT_LENGTHS`; changing
 * one leaves the other as it was.
 */
export const IMPORT_LENGTHS = { fileName: 180, consentSource: 200 } as const;

export const LIST_LENGTHS = { name: 120, description: 500 } as const;

export const SEGMENT_LENGTHS = { name: 120, description: 500, value: 500 } as const;
/** The top group has depth 0. */
export const MAX_GROUP_DEPTH = 3;

export const MAX_RULES_IN_GROUP = 50;

export const SIGNUP_FORM_LENGTHS = {
  name: 120,
  fieldLabel: 80,
  consentText: 500,
  successMessage: 500,
  confirmationSubject: 300,
  confirmationBody: 5000,
} as const;
export const MAX_SIGNUP_FIELDS = 20;

export const AUTOMATION_LENGTHS = { name: 120, description: 500 } as const;

export const AUTOMATION_BOUNDS = {
  maxPerDay: { min: 1, max: 100 },
  maxPerWeek: { min: 1, max: 500 },
  offsetDays: { min: -365, max: 365 },
  skip: { min: 1, max: 50 },
} as const;

export const MAX_AUTOMATION_STEPS = 100;
/**
 * 366 × 24 × 60 = 527,040 minutes, so a wait can span a whole leap year.
 */
export const MAX_WAIT_MINUTES = 366 * 24 * 60;

/**
 * Templates borrow `subject` for their own check, so a change here also alters what saving a
 * template accepts.
 */
export const CAMPAIGN_LENGTHS = { name: 180, subject: 500, preheader: 300, replyTo: 254 } as const;

export const AB_TEST_BOUNDS = {
  samplePercent: { min: 10, max: 50 },
  testDurationHours: { min: 1, max: 72 },
  minSample: { min: 1, max: 10_000 },
} as const;

/** A design may be 80 sections of pasted HTML. */
export const MAX_DESIGN_BYTES = 4 * 1024 * 1024;

/**
 * `BLOCK_LENGTHS.alt.image` repeats this number and does not follow it.
 */
export const MAX_ALT_TEXT_LENGTH = 300;

/** Of a link, a picture or a webhook. */
export const MAX_WEB_ADDRESS_LENGTH = 2048;

/** Of what stands in a mail's blocks. */
export const BLOCK_LENGTHS = {
  heading: 1000,
  text: 50_000,
  button: 200,
  socialLabel: 40,
  menuLabel: 80,
  html: 100_000,
  footer: 5000,
  unsubscribe: 300,
  alt: { image: 300, logo: 200 },
} as const;
