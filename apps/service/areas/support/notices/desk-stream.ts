import {
  type ChangeEvent,
  SUPPORT_STREAM_SCHEMA,
  type SupportChange,
  type SupportSignal,
} from '#contracts/support/support.ts';
import { conversationsOf } from '#service/areas/support/desk-records.ts';
import { conversationTest } from '#service/areas/support/inbox-readers.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { memberStream } from '#service/frame/streams/event-stream.ts';

/** After every write to a conversation or a ticket. */
export function announceChange({ events, organizationId }: CompanyContext, change: SupportChange) {
  events.emit('supportChanged', { organizationId, change });
}

export function sendSignal({ events, organizationId }: CompanyContext, signal: SupportSignal) {
  events.emit('supportSignal', { organizationId, signal });
}

/** A quiet reader is only the bell, which has no use for who views, types or visits. */
export function deskStream(reader: MemberContext, { isQuiet }: { isQuiet: boolean }): Response {
  return memberStream(reader, (sink) => {
    const pass = (organizationId: string, event: ChangeEvent | SupportSignal) => {
      if (organizationId !== reader.organizationId) return;
      sink.send(event.type, { v: SUPPORT_STREAM_SCHEMA, ...event });
    };
    return [
      reader.events.on('supportChanged', ({ organizationId, change }) => {
        const alert = mayOpen(reader, change.conversationId) ? change.alert : undefined;
        pass(organizationId, { type: 'support.changed', ticketId: null, ...change, alert });
      }),
      reader.events.on('supportSignal', ({ organizationId, signal }) => {
        if (!isQuiet) pass(organizationId, signal);
      }),
    ];
  });
}

/** Nobody is called to an inbox that is closed to them. */
function mayOpen(reader: MemberContext, conversationId: string | null): boolean {
  const conversation = conversationId && conversationsOf(reader).find(conversationId);
  return !!conversation && conversationTest(reader, reader.account.id)(conversation);
}
