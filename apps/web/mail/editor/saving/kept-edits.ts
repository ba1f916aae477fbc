import type { SavedTemplate, TemplateChanges } from '#contracts/mail/design/template-calls.ts';
import { openKeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';
import { normalizeEmailDocument } from '#rules/mail/design/document-rules.ts';

export interface KeptEdits extends TemplateChanges {
  /** Of the template that they were made on. */
  version: number;
}

/**
 * Edits that had not reached the service when the editor was left. They wait on this device, for
 * the same person, until the mail is opened again.
 */
export function keptEdits(organizationId: string, userId: string) {
  const store = openKeyValueStore();
  const keyOf = (id: string) => `mail edits/${organizationId}/${userId}/${id}`;
  return {
    keep: (id: string, edits: SavedTemplate | undefined) => store.write({ [keyOf(id)]: edits }),

    async find(id: string): Promise<KeptEdits | undefined> {
      try {
        const kept = (await store.get(keyOf(id))) as KeptEdits | undefined;
        if (!kept?.document) return kept;
        return { ...kept, document: normalizeEmailDocument(kept.document) };
      } catch (failure) {
        logger.warn('The edits on this device cannot be read', failure);
        return undefined;
      }
    },
  };
}
