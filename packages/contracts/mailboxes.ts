/**
 * Describes one search hit, whose subject can be null.
 */
export interface MailSearchHit {
  mailboxId: string;
  threadId: string;
  subject: string | null;
  from: string;
}
