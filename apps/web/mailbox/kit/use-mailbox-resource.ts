import type { DependencyList } from 'react';
import { type Resource, useResource } from '#core/resources/use-resource.ts';
import { mailboxErrorMessage } from '#mailbox/mailbox-texts.ts';

/** Says in the mailbox's own words what went wrong. */
export function useMailboxResource<Value>(
  load: () => Promise<Value>,
  inputs: DependencyList,
): Resource<Value> {
  return useResource(load, inputs, mailboxErrorMessage);
}
