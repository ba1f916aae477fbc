import type { MessagePriority } from '#contracts/communications/chat.ts';
import type { PollInput } from '#contracts/communications/chat-forms.ts';
import type { NewMessage, Seat, StoredConversation } from '#service/areas/chat/chat-records.ts';
import type { SampleKey } from '#service/sample/people.ts';

export interface SampleFile {
  name: string;
  mimeType: string;
  content: Buffer;
  voice?: Omit<NewMessage['attachments'][number], 'fileId'>;
}

export interface LineExtras {
  /** Answers the line before it with a quote. */
  quotes?: true;
  /** A reply in the thread of the last line that is not one. */
  inThread?: true;
  mentions?: SampleKey[];
  priority?: MessagePriority;
  poll?: PollInput;
  files?: () => SampleFile[];
  votes?: Partial<Record<SampleKey, number[]>>;
  reactions?: Record<string, SampleKey[]>;
  ackedBy?: SampleKey[];
  savedBy?: SampleKey[];
  /** Has a reminder for tomorrow. */
  reminds?: SampleKey;
  forwardedFrom?: SampleKey;
  pinned?: true;
  edited?: true;
  deletedBy?: SampleKey;
}

export type Line = [hoursAgo: number, by: SampleKey, body: string, extras?: LineExtras];

export interface Script {
  /** Without it, two people talk directly, and nobody named means the general channel. */
  room?: Pick<StoredConversation, 'kind' | 'title'> & Partial<StoredConversation>;
  /** The first began it. */
  people: SampleKey[];
  lines: Line[];
  /** Everybody has read what is older than this. */
  readHoursAgo: number;
  seats?: Partial<Record<SampleKey, Partial<Seat>>>;
  /** Waits to be sent tomorrow. */
  scheduled?: [by: SampleKey, body: string];
}
