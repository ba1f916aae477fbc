import { BLOCK_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { MailMedia } from '#contracts/mail/settings/media.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { findBlock } from '#rules/mail/design/document-rules.ts';

export function pictureWith(blockId: string) {
  const { document } = mailBuilderStore.getState();
  const block = document && findBlock(document, blockId)?.block;
  return block?.type === 'image' || block?.type === 'logo' ? block : undefined;
}

/** Uploads take a while: the block may have been given words, or be deleted, by the time one ends. */
export function putPicture(blockId: string, { url, altText }: Pick<MailMedia, 'url' | 'altText'>) {
  const block = pictureWith(blockId);
  if (!block) return;
  const alt = (block.alt || altText).slice(0, BLOCK_LENGTHS.alt[block.type]);
  mailBuilderStore.getState().updateBlock(blockId, { src: url, alt });
}
