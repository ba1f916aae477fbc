/*
 * Carries both loaded lists and their shared reload, to be called after a change to either.
 */
import type { Sender, SendingDomain } from '#contracts/mail/sending/sending.ts';
import type { ResourceState } from '#core/resources/use-resource.ts';

export interface SendingLists {
  domains: ResourceState<{ items: SendingDomain[] }>;
  senders: ResourceState<{ items: Sender[] }>;
  /** Loads both again. */
  onChanged(): void;
}
