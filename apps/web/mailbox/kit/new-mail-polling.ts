export const LOOK_FOR_MAIL_MS = { threads: 60_000, mailboxes: 30_000 };
