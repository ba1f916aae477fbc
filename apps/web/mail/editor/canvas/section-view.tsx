/*
 * Draws one section with its columns, the separators between them and, while it is selected, its
 * toolbar. Selection and all changes go through the design store; dragging the section goes
 * through the shared canvas state, where the start records the payload and the end clears it. The
 * look of the section follows the device, while the columns get the same content on each.
 */
import { Fragment, type MouseEvent, memo, useMemo } from 'react';
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { applySectionOverrides, type MailDevice } from '#rules/mail/design/block-rules.ts';
import { protectedItems } from '#rules/mail/design/document-rules.ts';
import { canvasState, endDrag, startDrag } from './canvas-state.ts';
import { ColumnResizer } from './column-resizer.tsx';
import { ColumnView } from './column-view.tsx';
import { backgroundImageOf, paddingOf } from './mail-styles.ts';
import { NodeToolbar } from './node-toolbar.tsx';
import { usePlaceAnnouncement } from './use-place-announcement.ts';

interface SectionViewProps {
  section: EmailSection;
  index: number;
  /**
   * Closes the way down in the toolbar, as the section does not know how many there are.
   */
  isLast: boolean;
  settings: EmailDocumentSettings;
  device: MailDevice;
  onSaveSection?: ((id: string) => void) | undefined;
}

/** Drawn anew only when something in it changes, so that a long mail stays quick to write. */
export const SectionView = memo(function SectionView(props: SectionViewProps) {
  const { section, index, settings, device, onSaveSection } = props;
  const { id, columns } = section;
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const announcePlace = usePlaceAnnouncement();
  // Compared inside the selector, so that a new selection redraws only the section that gains it
  // and the one that loses it.
  const isSelected = mailBuilderStore(({ selection }) => selection?.id === id);
  const isMarketing = mailBuilderStore(({ meta }) => meta.kind === 'marketing');
  // While text is written anywhere on the canvas no section can be dragged, or marking words with
  // the mouse would start a drag instead.
  const isAnyWritten = canvasState(({ writingId }) => writingId !== null);
  // Protection applies to marketing mails only; for others an empty list is examined. The memo
  // also keeps the set of blocks the same object, without which the memoised columns would be
  // drawn again whenever the section is.
  const kept = useMemo(
    () => protectedItems({ sections: isMarketing ? [section] : [] }),
    [section, isMarketing],
  );
  // Fetched without a subscription, for its actions only. Values that are shown come from the
  // selectors above.
  const store = mailBuilderStore.getState();
  // The overrides affect the box and the hidden mark. A hidden section is still drawn, with an
  // attribute, so that it can be selected and edited.
  const shown = applySectionOverrides(section, device);
  // Stacked columns have no boundary side by side, so the separators are left out as well.
  const isStacked = device === 'mobile';

  const select = () => store.select({ kind: 'section', id });

  function press(event: MouseEvent) {
    // Keeps the press from handlers further out, since the section has already dealt with it.
    event.stopPropagation();
    select();
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div
      className="mail-section"
      role="group"
      aria-label={t('bSection')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys of the page act on the chosen section
      tabIndex={0}
      data-section-id={id}
      data-selected={isSelected || undefined}
      data-hidden={shown.hidden || undefined}
      data-protected={kept.sections.has(id) || undefined}
      draggable={!readOnly && !isAnyWritten}
      onMouseDown={press}
      onFocus={(event) => event.target === event.currentTarget && select()}
      onDragStart={(event) => {
        // The section is the thing being dragged here, so nothing around it should handle the
        // start again.
        event.stopPropagation();
        startDrag(event.dataTransfer, { kind: 'section', id });
      }}
      onDragEnd={endDrag}
    >
      <div
        className="mail-section-box"
        style={{
          backgroundColor: shown.background,
          backgroundImage: backgroundImageOf(shown.backgroundImage),
          padding: paddingOf(shown.padding),
        }}
      >
        <div className="mail-columns" data-stacked={isStacked || undefined}>
          {columns.map((column, at) => (
            <Fragment key={column.id}>
              <ColumnView
                column={column}
                sectionIndex={index}
                columnIndex={at}
                isOnly={columns.length === 1}
                settings={settings}
                device={device}
                protectedBlocks={kept.blocks}
              />
              {!readOnly && !isStacked && at < columns.length - 1 && (
                <ColumnResizer section={section} at={at} direction={settings.direction} />
              )}
            </Fragment>
          ))}
        </div>
      </div>
      {!readOnly && isSelected && (
        <NodeToolbar
          label={t('bSection')}
          isHidden={shown.hidden}
          isProtected={kept.sections.has(id)}
          canUp={index > 0}
          canDown={!props.isLast}
          onMove={(delta) => {
            // The move has to come first, because the announcement reads the new place from the
            // store. It speaks of the selected item, which is this section whenever the toolbar is
            // shown.
            store.moveSectionBy(id, delta);
            announcePlace();
          }}
          onDuplicate={() => store.duplicateSection(id)}
          onSave={onSaveSection && (() => onSaveSection(id))}
          onDelete={() => store.deleteSection(id)}
        />
      )}
    </div>
  );
});
