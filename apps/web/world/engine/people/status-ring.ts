/*
 * Draws a flat ring at an agent's feet and restyles it from the agent's state. The constructor
 * builds mesh and material and hangs the mesh on the given node, so the ring follows without being
 * moved here. Each `update` then sets size, opacity and colour from the state and the online flag.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';
import { AI_STATE_COLOURS } from '#world/state/ai-characters.ts';
import type { AiState } from './agent-records.ts';

const SHAPE = { diameter: 0.9, thickness: 0.035, tessellation: 48 };
const ABOVE_FLOOR_M = 0.02;
const OFFLINE_COLOUR = '#94a3b8';
const OPACITY = { unknown: 0.55, offline: 0.25, idle: 0.45, active: 0.85 };
const PULSE_DEPTH = 0.08;
const PULSE_RADIANS_PER_S: Record<AiState, number> = {
  idle: 0,
  listening: 4,
  thinking: 4,
  speaking: 9,
};

/** On the floor around an AI agent: its colour and pulse say what the agent is doing. */
export class StatusRing {
  readonly #mesh: Mesh;
  readonly #material: StandardMaterial;
  /**
   * The colour last painted, which lets `#paint` leave the material alone until it changes.
   */
  #colour = '';
  #seconds = 0;

  constructor(agentId: string, feet: TransformNode) {
    const scene = feet.getScene();
    this.#material = unlitMaterial(`ai-ring-mat:${agentId}`, scene);
    this.#material.alpha = OPACITY.unknown;
    this.#mesh = CreateTorus(`ai-ring:${agentId}`, SHAPE, scene);
    this.#mesh.material = this.#material;
    this.#mesh.parent = feet;
    this.#mesh.position.y = ABOVE_FLOOR_M;
    this.#mesh.isPickable = false;
    addTags(this.#mesh, { shadowless: true });
  }

  update(dt: number, state: AiState, isOnline: boolean): void {
    this.#seconds += dt;
    // Speaking swings between 0.92 and 1.08 about every 0.7 s (2π / 9). Idle has rate 0, so the
    // sine stays 0 and the scale 1.
    const scale = 1 + PULSE_DEPTH * Math.sin(this.#seconds * PULSE_RADIANS_PER_S[state]);
    // Only the two floor axes pulse; the ring's height stays as it is.
    this.#mesh.scaling.set(scale, 1, scale);
    const onlineOpacity = state === 'idle' ? OPACITY.idle : OPACITY.active;
    this.#material.alpha = isOnline ? onlineOpacity : OPACITY.offline;
    this.#paint(isOnline ? AI_STATE_COLOURS[state] : OFFLINE_COLOUR);
  }

  dispose(): void {
    this.#mesh.dispose();
    // Disposing a mesh leaves its material alive by default, and this one was made for this ring.
    this.#material.dispose();
  }

  #paint(colour: string): void {
    if (colour === this.#colour) return;
    this.#colour = colour;
    this.#material.emissiveColor.fromHexString(colour);
    this.#material.diffuseColor.fromHexString(colour);
  }
}
