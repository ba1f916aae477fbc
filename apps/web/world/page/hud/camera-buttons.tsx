import { Box, Eye, LocateFixed, PersonStanding, RotateCcw } from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';

export const VIEWS = [
  { mode: 'isometric', label: 'isometric', Icon: Box },
  { mode: 'third-person', label: 'third', Icon: PersonStanding },
  { mode: 'first-person', label: 'first', Icon: Eye },
] as const;

export function CameraButtons() {
  const { t } = useHudText();
  const engine = useWorldClient();
  const camera = usePreferences((preferences) => preferences.camera);
  const view = VIEWS.find(({ mode }) => mode === camera) ?? VIEWS[0];
  const viewName = t(view.label);
  return (
    <div className="vk-glass velkari-camera">
      <IconButton
        label={t('centerOnMe')}
        icon={<LocateFixed />}
        onClick={() => engine.centerCamera()}
      />
      <IconButton
        label={t('resetView')}
        icon={<RotateCcw />}
        onClick={() => engine.resetCamera()}
      />
      <IconButton
        label={`${viewName} · V`}
        data-tip={viewName}
        icon={<view.Icon />}
        onClick={() => engine.changeCamera()}
      />
    </div>
  );
}
