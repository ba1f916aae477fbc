import type { Scene } from '@babylonjs/core/scene.js';
import { floorElevationIn } from '#world/model/space/floor-elevation.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
import { DeskProps } from './decor/desk-props.ts';
import { OfficeScreens } from './decor/office-screens.ts';
import type { LoadedEntities } from './entity-instance.ts';
import { ContactShadows } from './light/contact-shadows.ts';

/** What makes an office look lived in without being stored: all of it follows from the ids. */
export class OfficeDressing {
  readonly #contactShadows: ContactShadows;
  readonly #props: DeskProps;
  readonly #screens: OfficeScreens;
  #world: WorldDocument;

  constructor(scene: Scene, world: WorldDocument) {
    this.#world = world;
    this.#contactShadows = new ContactShadows(scene);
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
    this.#props.dress(entities, companyNameOf(this.#world));
    this.#screens.sync(entities);
  }

  update(dt: number): void {
    this.#screens.update(dt);
  }

  dispose(): void {
    this.#contactShadows.dispose();
    this.#props.dispose();
    this.#screens.dispose();
  }
}

function companyNameOf(world: WorldDocument): string {
  return world.companyTheme.companyName || world.name;
}
