/*
 * Lets a visitor take part in chat as if they had an account: the visit's id and name fill that
 * place, and lookups about members go through the visit.
 */
import type { Chatter } from '#service/areas/chat/chat-records.ts';
import type { Visitor } from './guest-tokens.ts';
import { aliasOf, showsAvailability } from './guest-views.ts';

export function chatterOf({ company, visit }: Visitor): Chatter {
  return {
    ...company,
    account: { id: visit.id, name: visit.displayName },
    outsider: {
      aliasOf: (accountId) => aliasOf(company, visit, accountId),
      showsAvailability: (accountId) => showsAvailability(company, visit, accountId),
    },
  };
}
