import { Building2, Moon, PencilLine, Settings, SwitchCamera, Video } from 'lucide-react';
import { REACTION_EMOJI, type Reaction } from '#contracts/office/live.ts';
import { type MenuItem, OpenMenu } from '#core/kit/menus/open-menu.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { toggleFocusMode } from '#world/page/hud/focus-mode.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { hasArea, openArea, openModal } from '#world/page/navigation/destinations.ts';
import { focusOpener } from '#world/page/overlays/use-dismiss.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { VIEWS } from './camera-buttons.tsx';
import { Popover, type PopupProps } from './capsule-parts.tsx';
import '#core/kit/menus/menu.css';

const REACTIONS = Object.keys(REACTION_EMOJI) as Reaction[];

export function ReactionPicker(props: PopupProps & { onReact(reaction: Reaction): void }) {
  const { slot, onClose, onReact } = props;
  const { t } = useHudText();

  function choose(reaction: Reaction) {
    onReact(reaction);
    focusOpener(slot);
    onClose();
  }

  return (
    <Popover slot={slot} onClose={onClose}>
      <fieldset className="velkari-reactions" aria-label={t('reactLabel')}>
        {REACTIONS.map((reaction) => (
          <button key={reaction} type="button" onClick={() => choose(reaction)}>
            {REACTION_EMOJI[reaction]}
          </button>
        ))}
      </fieldset>
    </Popover>
  );
}

export function MoreMenu({ slot, onClose, onChooseView }: PopupProps & { onChooseView(): void }) {
  const { t } = useHudText();
  const chooseView = useWorldText().t('selectMode');
  const engine = useWorldClient();
  const session = useWorldSession();
  const items: (MenuItem | false)[] = [
    { key: 'view', label: chooseView, icon: <SwitchCamera />, onSelect: onChooseView },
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
  const { t } = useWorldText();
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
