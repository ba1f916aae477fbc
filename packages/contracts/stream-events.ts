import type { AskEvent } from './assistant/assistant.ts';
import type { ChatStreamEvents } from './communications/chat.ts';
import type { SupportEvent } from './support/support.ts';

type ByType<Event extends { type: string }> = {
  [Type in Event['type']]: Extract<Event, { type: Type }>;
};

/** What the event streams tell, by the event's name. */
export type StreamEvents = ChatStreamEvents &
  ByType<AskEvent> &
  ByType<SupportEvent> & {
    /** The first of each stream that stays open. */
    ready: Record<string, never>;
  };
