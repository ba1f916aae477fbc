/** Why somebody assigned a conversation, or merged or erased a person. */
export const MAX_REASON_LENGTH = 300;
export const MAX_ATTACHMENTS = 10;
export const MAX_MESSAGE_LENGTH = 10_000;
export const VISITOR_MESSAGE_LENGTH = 5000;
export const MAX_SUPPORT_PICTURE_SIDE = 2048;

export const TICKET_LENGTHS = {
  subject: 200,
  body: 10_000,
  reason: 300,
  taskName: 180,
  taskDescription: 5000,
} as const;

export const ARTICLE_POSITIONS = { min: 0, max: 10_000 } as const;
export const KNOWLEDGE_LENGTHS = { title: 160, body: 20_000, question: 300, reply: 5000 } as const;

/** Whole numbers, both ends included. */
export const SETUP_RANGES = {
  capacityPerAgent: { min: 1, max: 500 },
  routingPriority: { min: 0, max: 10_000 },
  responseMinutes: { min: 1, max: 43_200 },
  resolutionMinutes: { min: 1, max: 525_600 },
  warningPercent: { min: 10, max: 99 },
  autoCloseDays: { min: 1, max: 90 },
  messageRetentionDays: { min: 30, max: 3650 },
  visitorRetentionDays: { min: 7, max: 3650 },
} as const;

export const SETUP_LENGTHS = { name: 120, description: 500, brand: 80, address: 254 } as const;

/** The texts of a website's chat widget, each language by itself. */
export const WIDGET_LENGTHS = {
  brandName: 80,
  message: 500,
  buttonLabel: 40,
  starterLabel: 60,
  starterHint: 90,
  greeting: 80,
  lead: 160,
} as const;

export const MAX_CONDITIONS = 10;
export const MAX_STARTERS = 4;
export const MAX_PAGE_RULES = 5;
export const MAX_LAUNCHER_OFFSET = 240;

/** The largest difference between the first and the last day of a period. */
export const MAX_RANGE_DAYS = 366;
