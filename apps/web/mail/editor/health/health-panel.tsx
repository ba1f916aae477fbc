import { CircleAlert, CircleCheck, TriangleAlert } from 'lucide-react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { designHealth } from './health-rules.ts';
import './health-panel.css';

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
                <SecondaryButton size="sm" onClick={() => select({ kind: 'block', id: blockId })}>
                  {t('bHealthShow')}
                </SecondaryButton>
              )}
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
