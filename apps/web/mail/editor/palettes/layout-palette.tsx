/*
 * Offers the preset column layouts as buttons with a small sketch of their widths. A click inserts
 * a section by the key of its preset, and a drag passes the same key to the canvas state. Both are
 * off in read-only mode.
 */
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { endDrag, startDrag } from '#mail/editor/canvas/canvas-state.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { LAYOUT_PRESETS } from '#rules/mail/design/column-rules.ts';

export function LayoutPalette() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // Read without a subscription, as nothing shown here depends on the document.
  const { insertSection } = mailBuilderStore.getState();
  return (
    <div className="mail-layouts">
      {LAYOUT_PRESETS.map(({ key, widths, labelKey }) => (
        <button
          key={key}
          type="button"
          disabled={readOnly}
          draggable={!readOnly}
          onClick={() => insertSection(key)}
          onDragStart={(event) => startDrag(event.dataTransfer, { kind: 'layout', preset: key })}
          onDragEnd={endDrag}
        >
          <span className="mail-layout-sketch" aria-hidden="true">
            {widths.map((width, at) => (
              <i key={at} style={{ width: `${width}%` }} />
            ))}
          </span>
          {t(labelKey)}
        </button>
      ))}
    </div>
  );
}
