/*
 * Makes the palette's command rows from two sources: a fixed table of things to create, and office
 * commands written out with their actions. Both yield `Command` entries that already know whether
 * this session may use them. `commandItems` drops those not offered or not matching the query and
 * translates the rest into palette rows. Creations go through `openWorldPath`, while office
 * commands call the engine, the session or the navigation functions directly.
 */
import {
  DoorOpen,
  Hammer,
  Headset,
  House,
  LayoutDashboard,
  Moon,
  Plus,
  Settings,
  Shirt,
} from 'lucide-react';
import type { ReactNode } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import { fuzzyMatch } from '#rules/office/catalogue/fuzzy-match.ts';
import { toggleFocusMode } from '#world/page/hud/focus-mode.ts';
import type { HudTextKey } from '#world/page/hud/hud-texts.ts';
import {
  canBuild,
  closeModal,
  hasArea,
  holds,
  leaveAllModals,
  openArea,
  openModal,
} from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import type { PaletteSources } from './palette-items.tsx';
import type { PaletteItem } from './palette-list.ts';

interface Command {
  id: string;
  /**
   * A text key, not words: `commandItems` translates it for matching as well as for display.
   */
  title: HudTextKey;
  /** Another word by which it is found. */
  alias?: HudTextKey;
  icon: ReactNode;
  /**
   * Settled while the list is built. A false one hides the command however well the query matches.
   */
  isOffered: boolean;
  run(): void;
}

/**
 * One row of the table below. `creations` turns it into a command whose only action is to open
 * `path`.
 */
interface Creation {
  kind: string;
  title: HudTextKey;
  path: string;
  /** All of them. */
  needs: readonly Permission[];
  /**
   * If set, the member's workspace must have this module too, on top of the permissions.
   */
  module?: string;
}

/**
 * The kind becomes part of the id, such as "new:task", under which the recents remember the
 * command. A renamed kind is no longer found there.
 */
const CREATIONS: readonly Creation[] = [
  { kind: 'task', title: 'newTask', path: 'work?new=task', needs: ['tasks.create'] },
  { kind: 'project', title: 'newProject', path: 'work?new=project', needs: ['projects.create'] },
  {
    kind: 'meeting',
    title: 'newMeeting',
    path: 'meetings?new=1',
    needs: ['communications.create'],
  },
  { kind: 'file', title: 'uploadFile', path: 'files?upload=1', needs: ['files.create'] },
  { kind: 'invite', title: 'invitePerson', path: 'people?invite=1', needs: ['people.admin'] },
  { kind: 'customer', title: 'newCustomer', path: 'customers?new=1', needs: ['crm.create'] },
  {
    kind: 'sign',
    title: 'newSignatureRequest',
    path: 'sign?new=1',
    needs: ['sign.create'],
    module: 'module.sign',
  },
  {
    kind: 'ticket',
    title: 'newTicket',
    path: 'support/tickets?new=1',
    needs: ['support.create', 'support.read'],
  },
];

export function commandItems(sources: PaletteSources): PaletteItem[] {
  const { query, t } = sources;
  // Creations stand before the office commands, and this order is kept in the list.
  return [...creations(sources), ...officeCommands(sources)]
    .filter(({ isOffered, title, alias = title }) => {
      // Matches the translated words, so the query has to be in the language shown. Without an
      // alias the title is simply tried twice; "cmd:character" is also found by the text of
      // 'appearance'.
      return isOffered && [title, alias].some((words) => fuzzyMatch(query, t(words)));
    })
    .map(({ id, title, icon, run }) => ({
      id,
      section: 'commands',
      icon,
      title: t(title),
      action: t('cmdRun'),
      run,
    }));
}

function creations({ session }: PaletteSources): Command[] {
  // Only a member has a list of modules. For any other session it is undefined, and a creation
  // that needs a module is not offered.
  const modules = session.mode === 'member' ? session.member.membership.modules : undefined;
  return CREATIONS.map(({ kind, title, path, needs, module }) => ({
    id: `new:${kind}`,
    title,
    icon: <Plus />,
    isOffered:
      needs.every((permission) => holds(session, permission)) &&
      (!module || modules?.includes(module) === true),
    run: () => openWorldPath(path),
  }));
}

function officeCommands({ session, engine, world }: PaletteSources): Command[] {
  // Undefined for anybody but a member, which also keeps the dashboard command out of the list.
  const openDashboard = session.mode === 'member' ? session.openDashboard : undefined;
  // Without a world there is no entrance to go to, so nothing happens and the palette stays open.
  function returnToEntrance() {
    if (!world) return;
    const entrance = world.settings.defaultSpawnPoint;
    if (engine.live.attached) engine.navigateToSpawnPoint(entrance);
    else engine.teleportToSpawnPoint(entrance);
    closeModal();
  }
  return [
    {
      id: 'cmd:build',
      title: 'cmdBuild',
      icon: <Hammer />,
      isOffered: canBuild(session),
      run() {
        // The palette is a modal itself, so it is cleared away before the builder is switched on.
        leaveAllModals();
        engine.setBuilder(true);
      },
    },
    {
      id: 'cmd:character',
      title: 'cmdCharacter',
      alias: 'appearance',
      icon: <Shirt />,
      isOffered: true,
      run: () => openModal('character'),
    },
    {
      id: 'cmd:home',
      title: 'companyHome',
      icon: <House />,
      isOffered: hasArea(session, 'home'),
      run: () => openArea('home'),
    },
    {
      id: 'cmd:dashboard',
      title: 'cmdDashboard',
      icon: <LayoutDashboard />,
      isOffered: openDashboard !== undefined,
      // The command is offered only when the function exists; the optional call satisfies the
      // type.
      run: () => openDashboard?.(),
    },
    {
      id: 'cmd:support',
      title: 'swCommand',
      icon: <Headset />,
      isOffered: hasArea(session, 'support'),
      run: () => openArea('support'),
    },
    {
      id: 'cmd:focus',
      title: 'cmdFocus',
      icon: <Moon />,
      isOffered: true,
      run() {
        closeModal();
        toggleFocusMode(engine);
      },
    },
    {
      id: 'cmd:return',
      title: 'cmdReturn',
      icon: <DoorOpen />,
      isOffered: true,
      run: returnToEntrance,
    },
    {
      id: 'cmd:settings',
      title: 'cmdSettings',
      icon: <Settings />,
      isOffered: true,
      run: () => openModal('settings'),
    },
  ];
}
