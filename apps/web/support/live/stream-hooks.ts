/*
 * Makes one subscribing hook per topic of the support stream, bound to the organization of the
 * surrounding workspace.
 */
import { useWorkspace } from '#core/session/workspace.tsx';
import {
  type SupportTopic,
  type SupportTopics,
  useSupportTopic,
} from '#core/support-presence/support-stream.ts';

/**
 * A disabled hook passes null for the organization instead of skipping the call, which keeps the
 * order of hooks the same in every render.
 */
function hookFor<Topic extends SupportTopic>(topic: Topic) {
  return function useTopic(listener: (event: SupportTopics[Topic]) => void, enabled = true): void {
    const { organizationId } = useWorkspace();
    useSupportTopic(enabled ? organizationId : null, topic, listener);
  };
}

/** A change without ids means that anything may have changed. */
export const useSupportChanges = hookFor('changes');
export const useSupportPresenceEvents = hookFor('presence');
export const useSupportVisitorEvents = hookFor('visitors');
export const useSupportTypingEvents = hookFor('typing');
