/*
 * Turns the untyped data of one stream event into a typed support event, or into null. Presence,
 * visitor and typing events are built anew from the fields checked here, so other fields are
 * dropped, while a 'support.changed' event is handed on as the same object.
 */
import {
  PRESENCE_STATES,
  SUPPORT_STREAM_SCHEMA,
  type SupportEvent,
  TYPING_ACTORS,
  VISITOR_EVENTS,
} from '#contracts/support/support.ts';

/** Takes the parsed data of one event; null for whatever the desk does not know. */
export function parseSupportEvent(data: unknown): SupportEvent | null {
  if (typeof data !== 'object' || data === null) return null;
  const { type, conversationId, userId, visitId, ...told } = data as Record<string, unknown>;
  const v = SUPPORT_STREAM_SCHEMA;
  const name = isText(told.name) ? told.name : null;

  if (type === 'support.changed') return data as SupportEvent;
  if (type === 'support.presence' && isText(conversationId) && isText(userId)) {
    // Looking the value up in the known list also narrows its type; a state outside the list
    // rejects the whole event.
    const state = PRESENCE_STATES.find((known) => known === told.state);
    return state ? { v, type, conversationId, userId, name, state } : null;
  }
  if (type === 'support.visitor' && isText(visitId) && visitId) {
    const event = VISITOR_EVENTS.find((known) => known === told.event);
    return event ? { v, type, visitId, event } : null;
  }
  if (type === 'support.typing' && isText(conversationId) && conversationId) {
    const actor = TYPING_ACTORS.find((known) => known === told.actor);
    // Nothing but a literal true sets a flag: 1 or a missing field is read as false.
    const flags = { active: told.active === true, preview: told.preview === true };
    return actor ? { v, type, conversationId, actor, ...flags, name } : null;
  }
  return null;
}

function isText(value: unknown): value is string {
  return typeof value === 'string';
}
