export const CHAT_LIMITS = {
  body: 8000,
  attachments: 10,
  fileBytes: 100 * 1024 * 1024,
  voiceMs: 3_600_000,
  waveformValues: 64,
  mentions: 50,
  pollQuestion: 300,
  pollOption: 120,
  pollOptions: 10,
  groupTitle: 160,
  channelTitle: 80,
  topic: 250,
  description: 1000,
  statusText: 100,
  statusEmoji: 16,
  keywords: 20,
  keyword: 40,
  searchText: 200,
} as const;

/** So long after it was sent, its sender may change a message, and take it back. */
export const EDITABLE_FOR_MS = 86_400_000;
export const DELETABLE_FOR_MS = 900_000;
