/*
 * Draws the user's own corner of the top bar: a button for the character and one for the presence
 * status with its menu. The parent owns whether the menu is open, and the components report back
 * through callbacks. The shown status joins the live session, the locally chosen status and the
 * place where the user is staying. Choosing a status goes to the engine, not straight to the
 * store.
 */
import { ChevronDown, CircleHelp, Languages } from 'lucide-react';
import { useState } from 'react';
import type { Language } from '#contracts/language.ts';
import { useNow } from '#core/async/use-now.ts';
import { HAS_DOCS, openDocs } from '#core/dashboard/top-bar/open-docs.ts';
import { useLanguageSwitch } from '#core/dashboard/top-bar/use-language-switch.ts';
import { useLeavingItems } from '#core/dashboard/top-bar/use-leaving-items.tsx';
import { type MenuItem, OpenMenu } from '#core/kit/menus/open-menu.tsx';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { worldPath } from '#core/session/paths.ts';
import { PRESENCE_OF } from '#world/engine/people/own-status.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { presenceKey } from '#world/page/labels.ts';
import { openModal } from '#world/page/navigation/destinations.ts';
import { useMemberSession, useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { type UserStatus, worldUiStore } from '#world/state/world-ui-store.ts';
import { firstLetter } from './first-letter.ts';
import '#core/kit/menus/menu.css';

/**
 * The clock shows minutes, so with this tick it can lag behind by up to half a minute.
 */
const CLOCK_TICK_MS = 30_000;

/**
 * The menu lists the statuses in the order in which PRESENCE_OF declares them.
 */
const CHOICES = Object.keys(PRESENCE_OF) as UserStatus[];

interface PresenceGroupProps {
  isOpen: boolean;
  onToggle(): void;
  onClose(): void;
}

export function PresenceGroup({ isOpen, onToggle, onClose }: PresenceGroupProps) {
  const { t } = useHudText();
  // Held in state rather than in a ref: setting it causes a render, and the menu waits for an
  // anchor that is not null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const userStatus = worldUiStore((ui) => ui.userStatus);
  const liveStatus = useLiveStore(({ session }) => session?.status);
  // No stay at all is not being away; a stay anywhere but in the company is.
  const isAway = worldUiStore(({ stay }) => stay !== null && stay.in !== 'company');
  // What the live session reports wins. The local choice fills in while there is no session or it
  // has no status.
  const status = presenceKey(liveStatus ?? PRESENCE_OF[userStatus]);
  // Being away outranks both: somebody who chose a status and then left the company is shown as
  // offline.
  const presence = t(isAway ? 'presenceOffline' : status);
  return (
    <>
      <CharacterButton />
      <span ref={setAnchor} className="app-menu-anchor">
        <button
          type="button"
          className="velkari-bar-button velkari-presence"
          aria-label={`${t('status')}: ${presence}`}
          aria-haspopup="menu"
          aria-expanded={isOpen}
          onClick={onToggle}
        >
          <i className="vk-dot" data-status={isAway ? 'offline' : userStatus} />
          <span className="velkari-wide-only">{presence}</span>
          <ChevronDown />
        </button>
        {isOpen && anchor && <PresenceMenu anchor={anchor} onClose={onClose} />}
      </span>
    </>
  );
}

function CharacterButton() {
  const { t } = useHudText();
  const session = useWorldSession();
  // The live name comes first, and the session's display name serves until there is one.
  const name = useLiveStore((live) => live.session?.name) ?? session.displayName;
  const actorId = useLiveStore((live) => live.session?.actorId);
  return (
    <button
      type="button"
      className="velkari-bar-button velkari-self"
      data-tip={t('spatialCharacter')}
      onClick={() => openModal('character')}
    >
      <OverlayAvatar name={firstLetter(name)} seed={actorId} />
      <span className="vk-visually-hidden">{t('spatialCharacter')}</span>
    </button>
  );
}

/**
 * Mounted just while it is open, so the clock's timer is not needed behind a closed menu.
 */
function PresenceMenu({ anchor, onClose }: { anchor: HTMLElement; onClose(): void }) {
  const { t, language } = useHudText();
  const engine = useWorldClient();
  const userStatus = worldUiStore((ui) => ui.userStatus);
  const { label, toggle } = useLanguageSwitch();
  const help = {
    key: 'help',
    label: t('help'),
    icon: <CircleHelp />,
    onSelect: () => openDocs(language),
  };
  // Two hooks are called inside this list, useNow and useMemberItems. They must stay
  // unconditional, since React matches hooks by their order in each render.
  const items: MenuItem[] = [
    { key: 'clock', title: true, label: formatClock(new Date(useNow(CLOCK_TICK_MS)), language) },
    ...CHOICES.map((status) => ({
      key: status,
      label: t(presenceKey(PRESENCE_OF[status])),
      icon: <i className="vk-dot velkari-menu-dot" data-status={status} />,
      checked: status === userStatus,
      onSelect: () => engine.setUserStatus(status),
    })),
    { key: 'before-language', separator: true },
    {
      key: 'language',
      label: <span lang={language === 'ar' ? 'en' : 'ar'}>{label}</span>,
      icon: <Languages />,
      onSelect: toggle,
    },
    ...(HAS_DOCS ? [help] : []),
    ...useMemberItems(),
  ];
  return (
    <OpenMenu anchor={anchor} label={t('account')} items={items} align="end" onClose={onClose} />
  );
}

/**
 * The hook runs for guests too, with an empty list, because it may not be skipped between renders;
 * its items are then thrown away at the end.
 */
function useMemberItems(): MenuItem[] {
  const member = useMemberSession()?.member;
  const items = useLeavingItems(member?.me.memberships ?? [], member?.organizationId, (company) => {
    // The current company needs no navigation. Another one is opened by a full page load, which
    // starts with fresh stores.
    if (company.organizationId !== member?.organizationId) location.assign(worldPath(company));
  });
  return member ? items : [];
}

function formatClock(now: Date, language: Language): string {
  // The extension keeps Latin digits in every language: 'ar' becomes 'ar-u-nu-latn', with Arabic
  // month names and digits such as 12.
  const locale = `${language}-u-nu-latn`;
  const day = now.toLocaleDateString(locale, { month: 'long', day: 'numeric' });
  return `${day} · ${now.toLocaleTimeString(locale, { hour: '2-digit', minute: '2-digit' })}`;
}
