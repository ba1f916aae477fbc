/*
 * Bundles the decoration of an office behind one object that the scene can drive. `sync` brings
 * shadows, lamplight, windows, props and screens in line with the loaded entities and the current
 * world, and `update` moves on what changes with time. `setWorld` only stores the new document, so
 * its effect shows at the next `sync`.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { DeskProps } from './decor/desk-props.ts';
import { OfficeScreens } from './decor/office-screens.ts';
import type { LoadedEntities } from './entity-instance.ts';
import { ContactShadows } from './light/contact-shadows.ts';
import { duskOf } from './light/dusk.ts';
import { Lamplight } from './light/lamplight.ts';
import { WindowViews } from './light/window-views.ts';

/** What makes an office look lived in without being stored: all of it follows from the ids. */
export class OfficeDressing {
  readonly #contactShadows: ContactShadows;
  readonly #lamplight: Lamplight;
  readonly #windowViews: WindowViews;
  readonly #props: DeskProps;
  readonly #screens: OfficeScreens;
  #world: WorldDocument;

  constructor(scene: Scene, world: WorldDocument) {
    this.#world = world;
    this.#contactShadows = new ContactShadows(scene);
    this.#lamplight = new Lamplight(scene);
    this.#windowViews = new WindowViews(scene);
    // The logo's address and the name on the screens are handed over once, here, which is why a
    // later world does not change them.
    this.#props = new DeskProps(scene, world.companyTheme.companyLogo);
    this.#screens = new OfficeScreens(scene, companyNameOf(world));
  }

  /** The logo and the name on the screens stay as they were. */
  setWorld(world: WorldDocument): void {
    this.#world = world;
  }

  setShadows(on: boolean): void {
    this.#contactShadows.setEnabled(on);
  }

  sync(entities: LoadedEntities): void {
    this.#contactShadows.sync(entities, floorElevationIn(this.#world));
    this.#lamplight.sync(entities, this.#world);
    // Depends on the sun's direction alone, not on the entities.
    this.#windowViews.darken(duskOf(this.#world.lighting.direction));
    // Safe to repeat on every sync, since a root that has been dressed is passed over.
    this.#props.dress(entities, companyNameOf(this.#world));
    this.#screens.sync(entities);
  }

  update(dt: number): void {
    this.#screens.update(dt);
  }

  dispose(): void {
    this.#contactShadows.dispose();
    this.#lamplight.dispose();
    this.#props.dispose();
    this.#screens.dispose();
  }
}

function companyNameOf(world: WorldDocument): string {
  // `||` and not `??`, so that a company name left empty also gives way to the world's name.
  return world.companyTheme.companyName || world.name;
}
