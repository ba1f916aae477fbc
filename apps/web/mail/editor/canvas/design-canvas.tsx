/*
 * Lays out the whole mail as a sheet of sections inside a scrolling canvas. The outer element
 * deals with what concerns the view: clearing the selection, holding back links, scrolling during
 * a drag and dropped picture files. The sheet inside takes dragged layouts and sections, writes
 * the aimed gap to the shared canvas state and reads it back to draw the mark. Selection comes
 * from the design store, and a change of it scrolls the selected item into view if it is out of
 * sight.
 */
import { type DragEvent, Fragment, type MouseEvent, useEffect, useRef } from 'react';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useDefaultCopy } from '#mail/editor/use-default-copy.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import type { MailDevice } from '#rules/mail/design/block-rules.ts';
import { aimAt, canvasState } from './canvas-state.ts';
import { DropMark } from './drop-mark.tsx';
import { finishDrop, gapAt } from './dropping.ts';
import { SectionView } from './section-view.tsx';
import type { PictureDrop } from './use-picture-drop.ts';
import './canvas.css';
import './nodes.css';

/**
 * Width of the sheet in pixels for the mobile device; on others the width set in the document
 * applies.
 */
const PHONE_WIDTH = 390;
/**
 * Height in pixels of the strips at the top and bottom edge in which a drag scrolls the canvas.
 */
const SCROLL_ZONE = 56;
/**
 * Pixels for each drag-over event, so the speed depends on how often the browser sends one.
 */
const SCROLL_STEP = 14;

interface DesignCanvasProps {
  document: EmailDocument;
  device: MailDevice;
  pictureDrop: PictureDrop;
  /**
   * Handed on to each section. If it is left out, the sections offer no button for saving.
   */
  onSaveSection?: ((id: string) => void) | undefined;
}

/** The mail as an approximation to work on. */
export function DesignCanvas(props: DesignCanvasProps) {
  const { t } = useEditorText();
  const { document, device, pictureDrop, onSaveSection } = props;
  const { settings, sections } = document;
  // The sheet owns the gaps between sections; those between blocks belong to the columns.
  const { dropIndex, dropHandlers } = useSectionDrop();
  const canvas = useSelectionInSight();

  const markAt = (index: number) =>
    index === dropIndex && (
      <DropMark kind="section" label={t('stDropSection', { position: index + 1 })} />
    );

  function press(event: MouseEvent) {
    // Presses on the sheet bubble up to here too. Only one on the bare canvas around it clears the
    // selection.
    if (event.target === event.currentTarget) mailBuilderStore.getState().select(null);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its blocks are reached by the keyboard
    <div
      ref={canvas}
      className="mail-canvas"
      dir={settings.direction}
      lang={settings.language}
      data-device={device}
      style={{ background: settings.pageBackground }}
      onMouseDown={press}
      onClickCapture={(event) =>
        event.target instanceof Element && event.target.closest('a') && event.preventDefault()
      }
      onDragOver={scrollNearEdges}
      {...pictureDrop}
    >
      <div
        ref={keepFocusInList}
        className="mail-page-sheet"
        style={{
          width: device === 'mobile' ? PHONE_WIDTH : settings.contentWidth,
          background: settings.contentBackground,
          color: settings.textColor,
          fontFamily: settings.fontFamily,
          fontSize: settings.fontSize,
          lineHeight: settings.lineHeight,
        }}
        {...dropHandlers}
      >
        {sections.length === 0 && dropIndex === null && (
          <p className="mail-canvas-empty">{t('bEmptyCanvas')}</p>
        )}
        {sections.map((section, index) => (
          <Fragment key={section.id}>
            {markAt(index)}
            <SectionView
              section={section}
              index={index}
              isLast={index === sections.length - 1}
              settings={settings}
              device={device}
              onSaveSection={onSaveSection}
            />
          </Fragment>
        ))}
        {markAt(sections.length)}
      </div>
    </div>
  );
}

/** What is added from the palette, or shown by a check, may lie far below. */
function useSelectionInSight() {
  const canvas = useRef<HTMLDivElement>(null);
  // Only the id is watched, so editing the selected item does not make the canvas jump.
  const id = mailBuilderStore(({ selection }) => selection?.id);
  useEffect(() => {
    // Looks for the attribute that a selected item puts on its own element. Effects run after the
    // page is updated, so an item that has just been added can be found as well.
    const item = id && canvas.current?.querySelector('[data-selected]');
    if (!item || !canvas.current) return;
    const [shown, room] = [item, canvas.current].map((one) => one.getBoundingClientRect());
    // An item that is visible even in part counts as in sight and moves nothing, so a press on a
    // half-hidden section does not shift it under the pointer.
    if (!shown || !room || (shown.bottom > room.top && shown.top < room.bottom)) return;
    // Brings the top of the item a third of the way down the canvas. With the canvas at 100 and
    // 600 high, an item at 1000 scrolls by 1000 - 100 - 200 = 700 and ends up at 300.
    canvas.current.scrollBy({ top: shown.top - room.top - room.height / 3 });
  }, [id]);
  return canvas;
}

/** So that what is dragged reaches the parts that are out of sight. */
function scrollNearEdges({ currentTarget: canvas, clientY }: DragEvent): void {
  // Files and text dragged from elsewhere set no payload and scroll nothing.
  if (!canvasState.getState().payload) return;
  const { top, bottom } = canvas.getBoundingClientRect();
  // With the canvas starting at 100, a pointer at 150 lies above 156 and scrolls up by 14; one at
  // 160 does nothing.
  if (clientY < top + SCROLL_ZONE) canvas.scrollTop -= SCROLL_STEP;
  else if (clientY > bottom - SCROLL_ZONE) canvas.scrollTop += SCROLL_STEP;
}

function useSectionDrop() {
  const readOnly = useReadOnly();
  const copy = useDefaultCopy();
  const dropIndex = canvasState(({ target }) => (target?.kind === 'section' ? target.index : null));

  const takes = () => {
    const kind = canvasState.getState().payload?.kind;
    // Palette entries and blocks are refused here, because a block has to land in a column.
    return !readOnly && (kind === 'layout' || kind === 'section');
  };

  const dropHandlers = {
    onDragOver(event: DragEvent) {
      if (!takes()) return;
      event.preventDefault();
      const isMove = canvasState.getState().payload?.kind === 'section';
      event.dataTransfer.dropEffect = isMove ? 'move' : 'copy';
      // Only sections directly in the sheet count, so the drop mark between them does not shift
      // the gap.
      const sections = event.currentTarget.querySelectorAll(':scope > [data-section-id]');
      aimAt({ kind: 'section', index: gapAt([...sections], event.clientY) });
    },
    onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
      // The event also comes when the pointer passes from one child to another. The related target
      // is the element being entered, so the mark goes only when that lies outside the sheet or is
      // unknown.
      const isInside = relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
      // The payload stays, since the drag goes on and may come back.
      if (!isInside) canvasState.setState({ target: null });
    },
    onDrop(event: DragEvent) {
      if (!takes()) return;
      event.preventDefault();
      finishDrop(copy);
    },
  };
  return { dropIndex, dropHandlers };
}
