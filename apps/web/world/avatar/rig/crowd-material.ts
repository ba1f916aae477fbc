import type { Material } from '@babylonjs/core/Materials/material.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { Scene } from '@babylonjs/core/scene.js';

const NAME = 'VLK_MAT_Crowd';
const ROUGHNESS = 0.75;

/** The one material of all stand-ins in a scene. */
export class CrowdMaterial extends PBRMaterial {
  static of(scene: Scene): Material {
    return scene.getMaterialByName(NAME) ?? new CrowdMaterial(scene);
  }

  private constructor(scene: Scene) {
    super(NAME, scene);
    this.metallic = 0;
    this.roughness = ROUGHNESS;
    // In these it equals the separate pieces, whose shader it then shares.
    this.backFaceCulling = false;
    this.twoSidedLighting = true;
    this.enableSpecularAntiAliasing = true;
  }

  /**
   * Stand-ins are drawn in a row, so only the first has to hand over lights and shadows. A material
   * that is frozen for good would save the same, but miss every later change of the lighting.
   */
  override bindForSubMesh(...drawn: Parameters<PBRMaterial['bindForSubMesh']>): void {
    this.checkReadyOnlyOnce = this.getScene().getCachedMaterial() === this;
    super.bindForSubMesh(...drawn);
    this.checkReadyOnlyOnce = false;
  }
}
