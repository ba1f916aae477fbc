import { X } from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

/** The live region stands while it is empty: only then are its changes read out. */
export function Toast() {
  const { t } = useWorldText();
  const toast = worldUiStore((ui) => ui.toast);
  return (
    <div className="velkari-toast" role="status">
      {toast && (
        <div>
          <bdi>{toast}</bdi>
          <IconButton
            size="sm"
            label={t('dismiss')}
            icon={<X />}
            onClick={() => worldUiStore.setState({ toast: null })}
          />
        </div>
      )}
    </div>
  );
}
