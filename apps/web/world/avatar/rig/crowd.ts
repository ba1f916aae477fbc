import { Camera } from '@babylonjs/core/Cameras/camera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { StandIn, StandInDetail } from './stand-in.ts';

type Detail = 'pieces' | StandInDetail;

interface Member {
  /** Carries the separate meshes. */
  pieces: TransformNode;
  standIn: StandIn;
  detail: Detail | null;
}

/** With more people than this, even those nearby are drawn as one mesh each. */
const MOST_DRAWN_IN_PIECES = 16;
const PERSON_HEIGHT_M = 1.5;
/** Shares of the view's height. The gap keeps somebody at the limit from flickering. */
const COARSE_BELOW = 0.14;
const FINE_ABOVE = 0.16;

const crowds = new WeakMap<Scene, Set<Member>>();

/** Until the returned function is called, the person is drawn as cheaply as goes unnoticed. */
export function joinCrowd(pieces: TransformNode, standIn: StandIn): () => void {
  const crowd = crowdOf(pieces.getScene());
  const member: Member = { pieces, standIn, detail: null };
  showAs(member, 'pieces');
  crowd.add(member);
  return () => crowd.delete(member);
}

function crowdOf(scene: Scene): Set<Member> {
  const known = crowds.get(scene);
  if (known) return known;
  const crowd = new Set<Member>();
  crowds.set(scene, crowd);
  scene.onBeforeActiveMeshesEvaluationObservable.add(() => {
    const camera = scene.activeCamera;
    // A headset's eyes look one after the other, and must see the same.
    if (camera && !camera.isRightCamera) chooseDetails(crowd, camera);
  });
  return crowd;
}

function chooseDetails(crowd: ReadonlySet<Member>, camera: Camera): void {
  const nearDetail = crowd.size > MOST_DRAWN_IN_PIECES ? 'fine' : 'pieces';
  let mayBuild = true;
  for (const member of crowd) {
    const place = member.standIn.mesh.parent ?? member.pieces;
    if (!place.isEnabled()) continue;
    const limit = member.detail === 'coarse' ? FINE_ABOVE : COARSE_BELOW;
    const share = PERSON_HEIGHT_M / viewHeightAt(place, camera);
    const detail = share < limit ? 'coarse' : nearDetail;
    if (detail === 'fine' && !member.standIn.isBuilt(detail)) {
      // One a frame, or zooming in on a crowd would stall the view.
      if (!mayBuild) continue;
      mayBuild = false;
    }
    showAs(member, detail);
  }
}

const position = new Vector3();

function viewHeightAt(place: Pick<TransformNode, 'getWorldMatrix'>, camera: Camera): number {
  const zoom = camera.getProjectionMatrix().m[5] ?? 1;
  if (camera.mode === Camera.ORTHOGRAPHIC_CAMERA) return 2 / zoom;
  place.getWorldMatrix().getTranslationToRef(position);
  return (2 * Vector3.Distance(position, camera.globalPosition)) / zoom;
}

function showAs(member: Member, detail: Detail): void {
  if (member.detail === detail) return;
  member.detail = detail;
  member.pieces.setEnabled(detail === 'pieces');
  member.standIn.mesh.setEnabled(detail !== 'pieces');
  if (detail !== 'pieces') member.standIn.show(detail);
}
