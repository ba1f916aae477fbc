/*
 * Frames the designer as a side panel and asks the service whether it is configured before any
 * chat is mounted. The conversation lives in the state of AiDesignerChat, so unmounting the panel
 * discards its messages. The line saying that nothing is sent stands outside the resource view and
 * does not depend on the status.
 */
import { X } from 'lucide-react';
import { useRef } from 'react';
import { useFocusOnOpening } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { PanelTitle } from '#mail/editor/frame/panel-title.tsx';
import { AiDesignerChat } from './ai-designer-chat.tsx';
import { useDesignerApi } from './designer-api.ts';
import { useDesignerText } from './designer-texts.ts';
import '#mail/editor/dialogs/dialogs.css';
import './ai-designer.css';

interface AiDesignerPanelProps {
  templateId: string;
  readOnly: boolean;
  onClose(): void;
}

export function AiDesignerPanel({ templateId, readOnly, onClose }: AiDesignerPanelProps) {
  const { t } = useDesignerText();
  const api = useDesignerApi();
  // api keeps its identity within one organization, so the status is not asked for on each render.
  const status = useResource(() => api.status(), [api]);
  // The section has tabIndex -1, so script can focus it while the Tab key passes it by.
  const panel = useRef<HTMLElement>(null);
  useFocusOnOpening(panel);
  return (
    <section ref={panel} className="mail-editor-aside" tabIndex={-1} aria-label={t('lndTitle')}>
      <PanelTitle end={<IconButton size="sm" label={t('close')} icon={<X />} onClick={onClose} />}>
        {t('lndTitle')}
      </PanelTitle>
      <ResourceView resource={status} keep>
        {({ configured }) =>
          configured ? (
            <AiDesignerChat templateId={templateId} readOnly={readOnly} />
          ) : (
            <div role="status">
              <strong>{t('lndNotConfigured')}</strong>
              <p>{t('lndNotConfiguredLead')}</p>
            </div>
          )
        }
      </ResourceView>
      <small className="app-note">{t('lndNoSend')}</small>
    </section>
  );
}
