/*
 * Draws the corner dock from what the provider has published: a launcher and, when open, a dialog
 * around the messenger panel. Whether it is open is kept in the provider's state, not here.
 * `MessengerDock` decides if there is anything to show, `ShownDock` lays it out, and `Panel`
 * fetches the code on demand and shows a loading line until it is there.
 */
import { useEffect, useEffectEvent } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { type MessengerDockContext, useMessengerDock } from '#core/messenger/dock-context.ts';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { useCode } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { DockLauncher } from './dock-launcher.tsx';
import './messenger-dock.css';

const DOCK_ID = 'vk-messenger';

export interface MessengerDockProps {
  hidden: boolean;
  onExpand(conversationId: string | null): void;
}

export function MessengerDock({ hidden, onExpand }: MessengerDockProps) {
  const messenger = useMessengerDock();
  // A dock that is open and unseen would have its messages marked read.
  const isOpenUnseen = hidden && messenger?.dock.open;
  // As an effect event it reads the latest messenger, while the effect runs only when
  // `isOpenUnseen` changes.
  const close = useEffectEvent(() => messenger?.closeDock());
  useEffect(() => {
    if (isOpenUnseen) close();
  }, [isOpenUnseen]);

  // Comes after the hooks, because React needs the same hooks in each render.
  if (!messenger || hidden || messenger.engine.status === 'unavailable') return null;
  return <ShownDock messenger={messenger} onExpand={onExpand} />;
}

type ShownDockProps = Pick<MessengerDockProps, 'onExpand'> & { messenger: MessengerDockContext };

function ShownDock({ messenger, onExpand }: ShownDockProps) {
  const t = useMessengerText();
  const { dock, closeDock } = messenger;
  useEscape(closeDock, 'panel', dock.open);

  function expand(conversationId: string | null): void {
    closeDock();
    onExpand(conversationId);
  }

  return (
    <aside className="vk-app app-chat-corner" aria-label={t('messages')}>
      <DockLauncher messenger={messenger} placement="dashboard" controls={DOCK_ID} />
      {dock.open && (
        <div id={DOCK_ID} className="app-chat-dock" role="dialog" aria-label={t('messages')}>
          <PageBoundary>
            <Panel onClose={closeDock} onExpand={expand} />
          </PageBoundary>
        </div>
      )}
    </aside>
  );
}

/**
 * Stands outside the component, so that `useCode` gets the same function in each render.
 */
const loadPanel = () => import('./dock-panel.tsx');

/** Most of the messenger's code, which a dashboard with a closed dock does without. */
function Panel(props: Pick<MessengerDockProps, 'onExpand'> & { onClose(): void }) {
  const code = useCode(loadPanel);
  return code ? <code.MessengerDockPanel {...props} /> : <LoadingLine />;
}
