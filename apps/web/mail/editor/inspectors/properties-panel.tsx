/*
 * Renders the panel that edits the item selected on the canvas. The selection holds a kind and an
 * id, so on each render the item is looked up in the current document, and the inspector and title
 * that fit it are chosen together. When the lookup finds nothing, the general title stands over an
 * empty fieldset; with no selection at all, a note takes its place. Read-only mode is imposed in
 * one spot, by disabling the fieldset around whichever inspector is shown.
 */
import { X } from 'lucide-react';
import type { ReactNode } from 'react';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import type { EditorSelection } from '#mail/design/store/editing-and-undo.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { BLOCK_NAMES } from '#mail/editor/block-names.ts';
import { type EditorTextKey, useEditorText } from '#mail/editor/editor-texts.ts';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { findBlock, protectedItems } from '#rules/mail/design/document-rules.ts';
import { BlockInspector } from './block-inspector.tsx';
import { ColumnInspector } from './column-inspector.tsx';
import { SectionInspector } from './section-inspector.tsx';
import './inspectors.css';

/** Of what is selected on the canvas. */
export function PropertiesPanel() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const { document, selection, select, meta } = mailBuilderStore();
  const shown =
    document && selection && inspectorOf(document, selection, meta.kind === 'marketing');
  return (
    <aside aria-label={t('bProperties')}>
      <PanelTitle
        end={<IconButton size="sm" label={t('close')} icon={<X />} onClick={() => select(null)} />}
      >
        {t(shown?.title ?? 'bProperties')}
      </PanelTitle>
      {selection ? (
        // Afresh for each item, so that an open library never belongs to another picture.
        <fieldset key={selection.id} className="mail-inspector-fields" disabled={readOnly}>
          {shown?.inspector}
        </fieldset>
      ) : (
        <p className="app-note">{t('bNothingSelected')}</p>
      )}
    </aside>
  );
}

function inspectorOf(
  document: EmailDocument,
  { kind, id }: EditorSelection,
  isMarketing: boolean,
): { title: EditorTextKey; inspector: ReactNode } | undefined {
  // Protection applies to marketing mails alone: for any other kind the rule is given an empty
  // list of sections, so no item of this document can come out as protected.
  const kept = protectedItems({ sections: isMarketing ? document.sections : [] });
  if (kind === 'block') {
    const block = findBlock(document, id)?.block;
    if (!block) return undefined;
    const inspector = <BlockInspector block={block} isProtected={kept.blocks.has(id)} />;
    return { title: BLOCK_NAMES[block.type], inspector };
  }
  if (kind === 'section') {
    const section = document.sections.find((one) => one.id === id);
    if (!section) return undefined;
    const inspector = <SectionInspector section={section} isProtected={kept.sections.has(id)} />;
    return { title: 'bSection', inspector };
  }
  // What remains is a column, which is searched for section by section. `siblings` counts the
  // columns of the section that holds it, itself included: a column in a row of three gets 3.
  for (const { columns } of document.sections) {
    const column = columns.find((one) => one.id === id);
    if (column)
      return {
        title: 'bColumn',
        inspector: <ColumnInspector column={column} siblings={columns.length} />,
      };
  }
  return undefined;
}
