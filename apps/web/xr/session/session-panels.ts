/*
 * Builds the panel side of a session and wires it together: the context that panels act through,
 * the manager that holds them, windows, notices, build mode, keyboard and routing. Requests from a
 * panel travel through the context to the routing, which opens or closes things in the manager or
 * the window manager; controllers and manager reach each other through callbacks set here. Several
 * callbacks refer to parts created further down, so they must not run before those exist. What
 * needs an end is tied to the given lifetime, and `update()` has to be called every frame.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { createAppPanels } from '#xr/apps/create-app-panels.ts';
import { XrScreenPanel } from '#xr/apps/meetings/screen-panel.ts';
import { createPanelContext } from '#xr/panels/create-panel-context.ts';
import { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import { toggleMicrophone } from '#xr/panels/microphone/toggle-microphone.ts';
import type { PanelActions, PanelUser } from '#xr/panels/panel-context.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import { WindowManager } from '#xr/panels/windows/window-manager.ts';
import { translateBuildError } from '#xr/rules/build-error-texts.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import { BuildPanel } from '#xr/surroundings/build/build-panel.ts';
import { XrBuildController } from '#xr/surroundings/build/xr-build-controller.ts';
import { ScreenVideo } from '#xr/surroundings/screen-video.ts';
import type { XrControllers } from './input/xr-controllers.ts';
import type { Wearer } from './movement/wearer-placement.ts';
import { InteractionHint } from './notices/interaction-hint.ts';
import { Notices } from './notices/notices.ts';
import { ToastPanel } from './notices/toast-panel.ts';
import { Welcome } from './notices/welcome.ts';
import { PanelHands } from './routing/panel-hands.ts';
import { PanelRouting } from './routing/panel-routing.ts';
import { WINDOW_TITLES } from './routing/window-titles.ts';
import { updateWristButton } from './routing/wrist-button.ts';
import { XrKeyboardPanel } from './typing/keyboard-panel.ts';

/** Who wears the headset, and whose office it is. Asked anew at every use. */
export interface PanelOwner {
  org(): string | null;
  worldId(): string | null;
  me(): PanelUser | null;
  /**
   * Left out, it counts as no.
   */
  canBuild?(): boolean;
}

interface Parts {
  scene: Scene;
  access: XrWorldAccess;
  controllers: XrControllers;
  owner: PanelOwner;
  wearer: Pick<Wearer, 'unfinishedTexts'>;
  head(): HeadPose;
  /** Uses the thing in reach. */
  interact(): void;
  /** What panels may ask of the rest of the session. */
  actions: Pick<PanelActions, 'walkTo' | 'safeSpot' | 'recenter' | 'exitVr' | 'decideKnock'>;
}

export type SessionPanels = ReturnType<typeof openSessionPanels>;

/** Everything that the wearer reads and presses. */
export function openSessionPanels(parts: Parts, lifetime: Lifetime) {
  const { scene, access, controllers, owner, head, actions } = parts;
  const context = createPanelContext({
    org: () => owner.org(),
    worldId: () => owner.worldId(),
    me: () => owner.me(),
    // `manager` and `routing` are constants declared below; these arrows may name them because
    // they look them up when called, but a call during `createPanelContext` would throw.
    invalidate: () => manager.invalidateAll(),
    actions: {
      ...actions,
      openPanel: (id, argument) => routing.open(id, argument),
      closePanel: (id) => routing.close(id),
      keyboard: (request) => routing.type(request),
      toggleMicrophone: () => void toggleMicrophone(),
      haptic: (intensity = 0.3) => controllers.pulse(undefined, intensity, 30),
    },
  });

  const manager = lifetime.own(
    new PanelManager(scene, context, (pointerId) => controllers.rayOfPointer(pointerId)),
  );
  // An id without a window title of its own gets the menu's.
  const titleOf = (id: string) => context.t(WINDOW_TITLES[id] ?? 'menu');
  const windows = lifetime.own(new WindowManager(manager, () => context.rtl, titleOf));
  controllers.overTarget = (pointerId) => manager.hovering(pointerId);
  controllers.onPointerLost = (pointerId) => manager.dropPointer(pointerId);
  manager.onPress = (intensity, pointerId) =>
    controllers.pulse(controllers.handOfPointer(pointerId), intensity, 25);
  manager.onPanelDown = (id) => {
    if (windows.isOpen(id)) windows.touch(id);
  };

  const toast = new ToastPanel('toast', 1000);
  const hintPanel = new ToastPanel('hint', 640, () => parts.interact());
  const notices = new Notices({ panels: manager, toast, head });
  const notify = (key: XrTextKey) => notices.show(context.t(key));
  const hint = new InteractionHint({
    access,
    panels: manager,
    panel: hintPanel,
    context,
    controllers,
    head,
    // An open window or the launcher counts as reading; the dock alone does not.
    isReading: () => windows.openIds.length > 0 || manager.isOpen('launcher'),
  });

  const buildPanel = new BuildPanel();
  const build = new XrBuildController(scene, access, () => controllers, {
    overPanel: (hand) => manager.isUnder(controllers.pointerOf(hand)),
    notify: (text) => notices.show(translateBuildError(context.language, text)),
    changed: () => {
      buildPanel.dirty = true;
    },
    text: (key) => context.t(key),
    // Straight to the window manager: `routing.open('build')` would ask for build mode again while
    // it is not active, and `routing.close('build')` would ask to leave it while it is.
    openWindow: () => windows.open('build', head()),
    closeWindow: () => windows.close('build'),
  });
  // Panel and controller need each other, so the panel gets its controller afterwards.
  buildPanel.controller = build;
  lifetime.onEnd(() => {
    // The world is told to leave build mode before the controller goes; nothing waits for the
    // answer.
    if (build.active) void access.build.setActive(false);
    build.dispose();
  });

  const canBuild = () => owner.canBuild?.() ?? false;
  const keyboard = new XrKeyboardPanel(parts.wearer.unfinishedTexts);
  // A `type()` still waiting gets null, rather than staying pending after the session.
  lifetime.onEnd(() => keyboard.finish(false));
  const screen = new XrScreenPanel();
  const screenVideo = lifetime.own(new ScreenVideo(scene, manager, screen));
  const welcome = new Welcome({ controllers, panels: manager, head });
  const routing = new PanelRouting({
    panels: manager,
    windows,
    build,
    head,
    notify,
    keyboard,
    canBuild,
  });
  const apps = createAppPanels({
    openWindows: () => windows.openIds,
    focusedWindow: () => windows.focused,
    libraryOpen: () => manager.isOpen('launcher'),
    canBuild,
    toggleMenu: () => routing.toggleMenu(),
  });
  const ownPanels = [keyboard, buildPanel, toast, hintPanel, screen, welcome.guide];
  for (const panel of [...apps, ...ownPanels]) manager.register(panel);
  // Looked up once, after the panels are registered; the handler below does nothing if there is no
  // such view.
  const dock = manager.view('menu');
  // The app panels read the open and the focused windows, so a change among them marks the dock as
  // out of date.
  windows.onChange = () => {
    if (dock) dock.dirty = true;
  };

  return {
    context,
    manager,
    windows,
    notices,
    notify,
    build,
    routing,
    welcome,
    screenVideo,
    hands: new PanelHands({ controllers, panels: manager }),

    /** Every frame. */
    update(dt: number): void {
      // Notices, wrist button and hint can open, move or close panels, so they come before the
      // manager's own update, which then works with this frame's state.
      notices.update();
      updateWristButton({ controllers, panels: manager, head });
      if (access.ready()) hint.update();
      manager.update(dt, head().position);
      screenVideo.update();
    },
  };
}
