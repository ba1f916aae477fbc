/*
 * Joins the lists of all furniture families into one catalogue sorted by id. The ids are compared
 * as plain strings, so their numbers need the same count of digits: 'CO-007' comes before
 * 'CO-010', but 'CO-10' would come before 'CO-9'. The comparison never reports two ids as equal
 * and nothing here looks for duplicates, so keeping ids distinct is up to the families.
 */
import { BOARDS } from '#content/furniture/families/boards.ts';
import { BOOTHS } from '#content/furniture/families/booths.ts';
import { KITCHENS } from '#content/furniture/families/cafe/kitchens.ts';
import { MACHINES } from '#content/furniture/families/cafe/machines.ts';
import { TABLEWARE } from '#content/furniture/families/cafe/tableware.ts';
import { ACOUSTIC_PANELS } from '#content/furniture/families/decor/acoustic-panels.ts';
import { ORNAMENTS } from '#content/furniture/families/decor/ornaments.ts';
import { WALL_ART } from '#content/furniture/families/decor/wall-art.ts';
import { DESKS } from '#content/furniture/families/desks.ts';
import { PLANTERS } from '#content/furniture/families/green/planters.ts';
import { PLANTS } from '#content/furniture/families/green/plants.ts';
import { TREES } from '#content/furniture/families/green/trees.ts';
import { LIGHTING } from '#content/furniture/families/lighting.ts';
import { OPENINGS } from '#content/furniture/families/openings.ts';
import { OUTDOOR } from '#content/furniture/families/outdoor.ts';
import { PARTITIONS } from '#content/furniture/families/partitions.ts';
import { PRESENTATION } from '#content/furniture/families/presentation.ts';
import { RECEPTION } from '#content/furniture/families/reception.ts';
import { RUGS } from '#content/furniture/families/rugs.ts';
import { ARMCHAIRS } from '#content/furniture/families/seating/armchairs.ts';
import { BENCHES } from '#content/furniture/families/seating/benches.ts';
import { CHAIRS } from '#content/furniture/families/seating/chairs.ts';
import { MAJLIS } from '#content/furniture/families/seating/majlis.ts';
import { SOFAS } from '#content/furniture/families/seating/sofas.ts';
import { STOOLS } from '#content/furniture/families/seating/stools.ts';
import { TASK_CHAIRS } from '#content/furniture/families/seating/task-chairs.ts';
import { CABINETS } from '#content/furniture/families/storage/cabinets.ts';
import { SHELVES } from '#content/furniture/families/storage/shelves.ts';
import { TABLES } from '#content/furniture/families/tables.ts';
import { TECH } from '#content/furniture/families/tech.ts';
import type { Piece } from './piece.ts';

/**
 * A family reaches the catalogue only by being listed here; importing it is not enough. Each entry
 * must itself be a flat list of pieces, because flat opens a single level. That call also makes a
 * new array, so the sort that follows leaves the families' own lists in their order. With distinct
 * ids, the order of the lines here has no effect on the result.
 */
const FAMILIES = [
  DESKS,
  TASK_CHAIRS,
  CHAIRS,
  STOOLS,
  BENCHES,
  ARMCHAIRS,
  SOFAS,
  MAJLIS,
  TABLES,
  SHELVES,
  CABINETS,
  BOOTHS,
  BOARDS,
  PRESENTATION,
  RECEPTION,
  KITCHENS,
  MACHINES,
  TABLEWARE,
  LIGHTING,
  PLANTS,
  TREES,
  PLANTERS,
  WALL_ART,
  ACOUSTIC_PANELS,
  ORNAMENTS,
  TECH,
  OUTDOOR,
  RUGS,
  PARTITIONS,
  OPENINGS,
];

/** Every piece of the pack, by id. Offices name pieces by id: none may be dropped or reused. */
export const CATALOGUE: readonly Piece[] = FAMILIES.flat().sort((a, b) => (a.id < b.id ? -1 : 1));
