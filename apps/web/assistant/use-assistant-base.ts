import { useWorkspace } from '#core/session/workspace.tsx';
import { assistantLink } from './assistant-links.ts';

/** The path of the assistant's area. */
export function useAssistantBase(): string {
  return assistantLink(useWorkspace().organizationId);
}
