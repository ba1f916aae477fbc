/*
 * Gives back a function that announces the place of the selected item among its kind. It reads the
 * store when called, so it has to be called after the move.
 */
import { announce } from '#core/browser/announce.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { walkBlocks } from '#rules/mail/design/document-rules.ts';

/** Says where the chosen block or section stands, after it was moved. */
export function usePlaceAnnouncement(): () => void {
  const { t } = useEditorText();
  return () => {
    const { document, selection } = mailBuilderStore.getState();
    if (!document || !selection) return;
    const isSection = selection.kind === 'section';
    const ids = isSection
      ? document.sections.map(({ id }) => id)
      : [...walkBlocks(document)].map(({ block }) => block.id);
    // An id that is not found gives -1 and so place 0, which stays silent. The third of five gives
    // place 3.
    const place = 1 + ids.indexOf(selection.id);
    const count = ids.length;
    if (place > 0) announce(t(isSection ? 'bSectionMovedTo' : 'bMovedTo', { place, count }));
  };
}
