/**
 * Labels the two deadlines of a ticket, first response and resolution, which TicketFacts lists.
 */
export const SUPPORT_TICKET_WORDS = {
  dueResponse: ['First response due', 'موعد الرد الأول'],
  dueResolution: ['Resolution due', 'موعد الحل'],
} as const;
