/*
 * Builds panels on a faked controller, for showing the window in its different states. The five
 * ready ones are made when the module loads, so all who import them share the same objects.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { BuildPanel } from '#xr/surroundings/build/build-panel.ts';
import type { XrBuildController } from '#xr/surroundings/build/xr-build-controller.ts';

/**
 * Names are checked against the controller, values are not.
 */
type State = { [Name in keyof XrBuildController]?: unknown };

/** The build window, with its controller in this state. */
export function buildPanel(state: State = {}): BuildPanel {
  const panel = new BuildPanel();
  // The given state is spread last and so wins over these defaults.
  panel.controller = {
    busy: () => false,
    publishing: () => false,
    dirty: () => true,
    canUndo: () => true,
    canRedo: () => false,
    selected: () => null,
    placing: () => undefined,
    isByHand: () => false,
    ...state,
  } as unknown as XrBuildController;
  return panel;
}

export const WITH_SELECTION: State = {
  selected: () => ({ name: 'Height-adjustable executive desk with drawers' }),
};

/** All that the window can show. */
export const BUILD_PANELS = [
  buildPanel(),
  buildPanel(WITH_SELECTION),
  buildPanel({ placing: () => assetRegistry.get('VK-DK-001') }),
  buildPanel({ isByHand: () => true }),
  buildPanel({ publishing: () => true, dirty: () => false }),
];
