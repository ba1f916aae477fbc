/**
 * Pairs each refusal code with the text its receiver is shown. The keys of the table are also the
 * type of `code`, so a new entry is all that a new kind of refusal needs.
 */
const MESSAGES = {
  ACCESS_REVOKED: 'Your access to this office has ended.',
  AGENT_UNAVAILABLE: 'This agent is not in the office.',
  DESK_ACCESS_DENIED: 'This seat is assigned or reserved.',
  DESK_OCCUPIED: 'Someone is already using this seat.',
  INTERNAL_ERROR: 'Something went wrong in the service.',
  INVALID_MESSAGE: 'The service did not understand a message.',
  KNOCK_ENDED: 'This knock is no longer waiting for an answer.',
  OUT_OF_REACH: 'Move closer to use this.',
  RESUME_EXPIRED: 'The previous session expired. Join again.',
  ROOM_ACCESS_DENIED: 'Room access is required.',
  ROOM_FULL: 'This room is full.',
  SESSION_REPLACED: 'You have entered this office somewhere else.',
  TICKET_EXPIRED: 'The ticket has been used or has expired.',
  WORLD_ACCESS_DENIED: 'World access is restricted.',
  WORLD_FULL: 'The world is full.',
  WORLD_VERSION_CHANGED: 'Reload the published world.',
} as const;

/** Thrown by whatever turns a frame down; its sender is told. */
export class LiveRefusal extends Error {
  override readonly name = 'LiveRefusal';
  readonly code: keyof typeof MESSAGES;

  /**
   * A `cause` is for the service's own use: the socket passes on just the code and the message.
   */
  constructor(code: keyof typeof MESSAGES, options?: ErrorOptions) {
    super(MESSAGES[code], options);
    this.code = code;
  }
}
