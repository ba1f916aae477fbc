/*
 * Lists what designHealth finds in the present design, or says that all is well when the list is
 * empty. Findings keep the order they come in, so errors stand above warnings. Where one belongs
 * to a block, its button selects that block in the store, and the side area then shows the block's
 * properties in place of this panel.
 */
import { CircleAlert, CircleCheck, TriangleAlert } from 'lucide-react';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { BLOCK_NAMES } from '#mail/editor/block-names.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { findBlock } from '#rules/mail/design/document-rules.ts';
import { blockText, designHealth } from './health-rules.ts';
import './health-panel.css';

/**
 * Code and block together make the key of a row: one block can have several codes and one code
 * several blocks, but a block never reports the same code twice.
 */
export function HealthPanel() {
  const { t } = useEditorText();
  const document = mailBuilderStore((state) => state.document);
  const select = mailBuilderStore((state) => state.select);
  const findings = document ? designHealth(document) : [];
  return (
    <>
      <PanelTitle>{t('bHealth')}</PanelTitle>
      {findings.length === 0 ? (
        <p className="mail-health-ok" role="status" data-tone="success">
          <CircleCheck />
          {t('bHealthOk')}
        </p>
      ) : (
        <ul className="mail-health">
          {findings.map(({ code, blockId, level }) => (
            <li
              key={`${code} ${blockId}`}
              data-level={level}
              data-tone={level === 'error' ? 'danger' : 'warning'}
            >
              {level === 'error' ? <CircleAlert /> : <TriangleAlert />}
              <span>{t(`bHealth_${code}`)}</span>
              {blockId && (
                <>
                  <BlockName block={document && findBlock(document, blockId)?.block} />
                  <SecondaryButton size="sm" onClick={() => select({ kind: 'block', id: blockId })}>
                    {t('bHealthShow')}
                  </SecondaryButton>
                </>
              )}
            </li>
          ))}
        </ul>
      )}
    </>
  );
}

/** Several blocks may have the same fault. */
function BlockName({ block }: { block: EmailBlock | null | undefined }) {
  const { t } = useEditorText();
  // The lookup by id may come back with nothing, and then the row goes without a name.
  if (!block) return null;
  // A picture has no text to read, so its alternative text stands in; a block with neither is
  // named by its kind alone.
  const words = blockText(block) || ('alt' in block && block.alt);
  return (
    <small className="app-note">
      {t(BLOCK_NAMES[block.type])}
      {words && (
        <>
          {' · '}
          <bdi>{words}</bdi>
        </>
      )}
    </small>
  );
}
