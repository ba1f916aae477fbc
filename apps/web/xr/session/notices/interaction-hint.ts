import { findById } from '#rules/office/editing/entities.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { DOOR_FOCUS_PREFIX } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { PanelHost } from '#xr/session/routing/hosts.ts';
import type { ToastPanel } from './toast-panel.ts';

interface Parts {
  access: Pick<XrWorldAccess, 'player' | 'world'>;
  panels: PanelHost;
  panel: ToastPanel;
  context: Pick<PanelContext, 't'>;
  controllers: Pick<XrControllers, 'hasButtonA'>;
  head(): HeadPose;
  /** Whether a window stands before the wearer. */
  isReading(): boolean;
}

interface Hint {
  key: XrTextKey;
  at: Vec3;
}

const STAND_UP_M = { above: 0.55, ahead: 0.9 };
/** From the eyes. Bare hands press it: nearer or higher, it would take what they press on the dock. */
const STAND_UP_BY_HAND_M = { above: -0.95, ahead: 1.1 };
const DOOR_M = { above: 1.5, ahead: 1 };
const ABOVE_ENTITY_M = 1.25;

/** Says beside the thing in reach what can be done: by the button A, or without one by pressing here. */
export class InteractionHint {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Every frame. */
  update(): void {
    const { panels, panel, context, controllers, head } = this.#parts;
    // It would cover the guide to the controls, and keys, which bare hands could then not press.
    const isCovering = panels.isOpen('onboarding') || panels.isOpen('keyboard');
    const hint = isCovering ? undefined : this.#find();
    if (!hint) {
      panels.close(panel.id);
      return;
    }
    const use = context.t(hint.key);
    panel.show(controllers.hasButtonA ? `A · ${use}` : use);
    const pose = head();
    if (!panels.isOpen(panel.id) || panel.interactive === controllers.hasButtonA) {
      panel.interactive = !controllers.hasButtonA;
      panels.open(panel.id, pose);
    }
    panels.moveTo(panel.id, hint.at, pose.position);
  }

  #find(): Hint | undefined {
    const player = this.#parts.access.player();
    const world = this.#parts.access.world();
    if (!player || !world) return undefined;
    if (player.seated) return { key: 'hintStand', at: this.#whereToStandUp(player.position) };
    const { interactionId, location } = worldUiStore.getState();
    // At the height of the eyes it would cover the window, and take what is pressed there.
    if (!interactionId || this.#parts.isReading()) return undefined;
    if (interactionId.startsWith(DOOR_FOCUS_PREFIX)) {
      return { key: 'hintOpen', at: this.#ahead(location.position, DOOR_M) };
    }
    const entity = findById(world.entities, interactionId);
    if (!entity) return undefined;
    const { position, scale } = entity.transform;
    const at = { ...position, y: position.y + ABOVE_ENTITY_M * scale.y };
    return { key: useOf(entity), at };
  }

  #whereToStandUp(feet: Vec3): Vec3 {
    const { controllers, head } = this.#parts;
    if (controllers.hasButtonA) return this.#ahead(feet, STAND_UP_M);
    return this.#ahead({ ...feet, y: head().position.y }, STAND_UP_BY_HAND_M);
  }

  #ahead({ x, y, z }: Vec3, { above, ahead }: typeof DOOR_M): Vec3 {
    const { forward } = this.#parts.head();
    return { x: x + forward.x * ahead, y: y + above, z: z + forward.z * ahead };
  }
}

function useOf({ interactions }: WorldEntity): XrTextKey {
  if (interactions.includes('sit')) return 'hintSit';
  if (interactions.includes('screen')) return 'viewScreen';
  return interactions.includes('portal') ? 'hintUse' : 'open';
}
