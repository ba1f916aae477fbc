// The 3D engine's own headset support, with nothing of its looks and manners.
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { WebXRHandTracking } from '@babylonjs/core/XR/features/WebXRHandTracking.js';
import { WebXRDefaultExperience } from '@babylonjs/core/XR/webXRDefaultExperience.js';
import { WebXRFeatureName } from '@babylonjs/core/XR/webXRFeaturesManager.js';
import { WebXRManagedOutputCanvasOptions } from '@babylonjs/core/XR/webXRManagedOutputCanvas.js';
// Without the first no hand presses anything; without the second controllers have no buttons.
import '@babylonjs/core/XR/motionController/webXRMotionControllerManager.js';
import '@babylonjs/core/XR/motionController/webXROculusTouchMotionController.js';
import { isQuestBrowser } from '#world/state/xr-device.ts';
import { colourLasers } from '#xr/session/input/lasers.ts';

const OPTIONAL_FEATURES = ['local-floor', 'bounded-floor', 'hand-tracking'];
const LASER_REACH_M = 30;
/** With the panels, which the lasers would otherwise vanish behind. */
const RENDERING_GROUP = 2;

export interface WebXrLayer {
  xr: WebXRDefaultExperience;
  /** Both eyes are drawn in one pass. */
  hasMultiview: boolean;
}

export async function openWebXrLayer(scene: Scene, framebufferScale: number): Promise<WebXrLayer> {
  const xr = await WebXRDefaultExperience.CreateAsync(scene, {
    disableDefaultUI: true,
    disableTeleportation: true,
    disableNearInteraction: true,
    ignoreNativeCameraTransformation: true,
    renderingGroupId: RENDERING_GROUP,
    inputOptions: { doNotLoadControllerMeshes: true, disableOnlineControllerRepository: true },
    handSupportOptions: { handMeshes: { disableDefaultMeshes: true } },
    pointerSelectionOptions: {
      enablePointerSelectionOnAllControllers: true,
      maxPointerDistance: LASER_REACH_M,
      disablePointerUpOnTouchOut: false,
    },
    outputCanvasOptions: outputOf(framebufferScale),
    optionalFeatures: OPTIONAL_FEATURES,
  });
  // Where it fails, the 3D engine logs the reason and hands back an empty object.
  if (!xr.renderTarget) throw new Error('WebXR is not supported on this browser.');
  keepRigInCharge(xr);
  styleLasers(xr);
  hideLostHands(xr);
  keepPageSharp(xr, scene);
  return { xr, hasMultiview: enableMultiview(xr, framebufferScale) };
}

/** Rejects when the runtime refuses. */
export async function enterImmersiveVr({ baseExperience, renderTarget }: WebXRDefaultExperience) {
  const { camera } = baseExperience;
  camera.compensateOnFirstFrame = false;
  // The 3D engine takes what is left of the last session for a wish to stand there, and moves the
  // wearer's room by it: they would float above the floor.
  camera.position.setAll(0);
  camera.rotationQuaternion.set(0, 0, 0, 1);
  await baseExperience.enterXRAsync('immersive-vr', 'local-floor', renderTarget, {
    optionalFeatures: [...OPTIONAL_FEATURES],
  });
}

function outputOf(framebufferScaleFactor: number): WebXRManagedOutputCanvasOptions {
  const options = new WebXRManagedOutputCanvasOptions();
  options.canvasOptions = {
    antialias: true,
    alpha: true,
    depth: true,
    stencil: true,
    framebufferScaleFactor,
  };
  return options;
}

/** Entering copies the flat camera's place over the rig, whatever the options say. */
function keepRigInCharge({ baseExperience: { camera } }: WebXRDefaultExperience): void {
  camera.compensateOnFirstFrame = false;
  camera.setTransformationFromNonVRCamera = () => {};
}

function styleLasers({ pointerSelection }: WebXRDefaultExperience): void {
  pointerSelection.disablePointerLighting = true;
  pointerSelection.disableSelectionMeshLighting = true;
  colourLasers(pointerSelection);
  pointerSelection.raySelectionPredicate = isPanel;
}

function isPanel(mesh: AbstractMesh): boolean {
  const { xrPanel } = mesh.metadata ?? {};
  return Boolean(xrPanel) && mesh.isPickable && mesh.isVisible && mesh.isEnabled();
}

/** The 3D engine leaves the joints of a lost hand floating, even on the flat screen. */
function hideLostHands({ baseExperience }: WebXRDefaultExperience): void {
  const tracking = baseExperience.featuresManager.getEnabledFeature(
    WebXRFeatureName.HAND_TRACKING,
  ) as WebXRHandTracking;
  tracking.onHandRemovedObservable.add((hand) => {
    for (const joint of Reflect.get(hand, '_jointMeshes') as AbstractMesh[]) {
      joint.isVisible = false;
    }
  });
}

/** After VR, the 3D engine gives the canvas the size that it had when the page was opened. */
function keepPageSharp({ baseExperience }: WebXRDefaultExperience, scene: Scene): void {
  baseExperience.sessionManager.onXRSessionEnded.add(() => scene.getEngine().resize());
}

/** Draws both eyes in one pass, for whoever asks for it by "?multiview=on". */
function enableMultiview({ baseExperience }: WebXRDefaultExperience, scaleFactor: number): boolean {
  if (!wantsMultiview()) return false;
  try {
    baseExperience.featuresManager.enableFeature(WebXRFeatureName.LAYERS, 'latest', {
      preferMultiviewOnInit: true,
      projectionLayerInit: { textureType: 'texture-array', scaleFactor },
    });
    return true;
  } catch {
    // A browser may offer the layers and still refuse this kind; two passes work everywhere.
    return false;
  }
}

function wantsMultiview(): boolean {
  const binding: { prototype: object } | undefined = Reflect.get(globalThis, 'XRWebGLBinding');
  return (
    isQuestBrowser() &&
    binding !== undefined &&
    'createProjectionLayer' in binding.prototype &&
    new URLSearchParams(location.search).get('multiview') === 'on'
  );
}
