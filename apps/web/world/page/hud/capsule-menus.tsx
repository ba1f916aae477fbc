import '#core/kit/menus/menu.css';
import { Building2, Moon, PencilLine, Settings, SwitchCamera, Video } from 'lucide-react';
import { type MenuItem, OpenMenu } from '#core/kit/menus/open-menu.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { hasArea, openArea, openModal } from '#world/page/navigation/destinations.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { VIEWS } from './camera-buttons.tsx';
import type { PopupProps } from './capsule-parts.tsx';
import { toggleFocusMode } from './focus-mode.ts';
import { useHudText } from './hud-texts.ts';

export function MoreMenu({ slot, onClose, onChooseView }: PopupProps & { onChooseView(): void }) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  const items: (MenuItem | false)[] = [
    { key: 'view', label: t('selectMode'), icon: <SwitchCamera />, onSelect: onChooseView },
    {
      key: 'scratchpad',
      label: t('scratchpad'),
      icon: <PencilLine />,
      onSelect: () => openModal('scratchpad'),
    },
    session.mode === 'member' && {
      key: 'meetings',
      label: t('meetingsAndCalls'),
      icon: <Video />,
      onSelect: () => openArea('meetings'),
    },
    {
      key: 'focus',
      label: t('focusMode'),
      icon: <Moon />,
      onSelect: () => toggleFocusMode(engine),
    },
    hasArea(session, 'settings') && {
      key: 'company-settings',
      label: t('wsCompanySettings'),
      icon: <Building2 />,
      onSelect: () => openArea('settings'),
    },
    {
      key: 'my-settings',
      label: t('wsMySettings'),
      icon: <Settings />,
      onSelect: () => openModal('settings'),
    },
  ];
  return (
    <OpenMenu
      anchor={slot}
      label={t('moreLabel')}
      items={items.filter((item) => item !== false)}
      align="start"
      onClose={onClose}
    />
  );
}

export function ViewMenu({ slot, onClose }: PopupProps) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const camera = usePreferences((preferences) => preferences.camera);
  const items = VIEWS.map(({ mode, label, Icon }) => ({
    key: mode,
    label: t(label),
    icon: <Icon />,
    checked: mode === camera,
    onSelect: () => engine.changeCamera(mode),
  }));
  return (
    <OpenMenu anchor={slot} label={t('selectMode')} items={items} align="start" onClose={onClose} />
  );
}
