/*
 * Draws the current floor as an SVG seen from above, with its ground, rooms, walls and the people
 * on it. World coordinates serve directly as SVG units; only z is negated, because y grows
 * downward in SVG, and onMap and wallPath do this for rectangles and walls. The drawing is split
 * by how often it changes: the plan is memoised, while the marks subscribe to the moving positions
 * themselves.
 */
import { memo, useLayoutEffect } from 'react';
import { useLiveStore } from '#core/live/live-store.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { floorAreas } from '#rules/office/geometry/floor-geometry.ts';
import { edgesOf, type PlanPoint, toDegrees } from '#rules/office/geometry/plane.ts';
import { builtWalls, wallSegments } from '#rules/office/space/wall-layout.ts';
import type { PlanRect, WorldDocument, WorldWall } from '#rules/office/world-document.ts';
import { joinParts } from '#world/page/labels.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import './floor-map.css';

type Floor = WorldDocument['floors'][number];

/** Marks keep their size on the screen, so they are measured against the floor's longer side. */
const MARKS_ALONG_FLOOR = 44;

/** The floor from above, greater z upward. The preference says how it starts, the key M the rest. */
export function FloorMap() {
  // The selectors below pick single ids instead of the whole location, so a step within one room
  // does not render the map again.
  const { t, language } = useWorldText();
  const isPreferred = usePreferences(({ hud }) => hud.minimap);
  const isShown = worldUiStore(({ minimap }) => minimap);
  const world = worldUiStore((ui) => ui.world);
  const floorId = worldUiStore(({ location }) => location.floorId);
  const roomId = worldUiStore(({ location }) => location.roomId);
  // A layout effect runs before the browser paints, so the map does not flash in the wrong state.
  // It runs again only when the preference changes, which leaves a later toggle in the store
  // untouched.
  useLayoutEffect(() => worldUiStore.setState({ minimap: isPreferred }), [isPreferred]);

  const floor = world?.floors.find(({ id }) => id === floorId);
  if (!isShown || !world || !floor) return null;
  const { x, y, width, height } = onMap(floor.bounds);
  // A floor of 88 by 40 gives marks of 88 / 44 = 2 units, whatever size the SVG has on the page.
  const markSize = Math.max(width, height) / MARKS_ALONG_FLOOR;
  return (
    <div className="vk-glass velkari-map" data-tip={`${t('toggleMap')} · M`}>
      <svg
        viewBox={`${x} ${y} ${width} ${height}`}
        role="img"
        aria-label={joinParts(t('map'), floorName(floor, language))}
      >
        <Plan world={world} floor={floor} roomId={roomId} />
        <Others floorId={floorId} markSize={markSize} />
        <Self markSize={markSize} />
      </svg>
    </div>
  );
}

interface PlanProps {
  world: WorldDocument;
  floor: Floor;
  roomId: string | null;
}

/**
 * Takes neither a position nor a mark size, so memo can skip it until the world, the floor or the
 * room changes.
 */
const Plan = memo(function Plan({ world, floor, roomId }: PlanProps) {
  const isHere = ({ floorId }: { floorId: string }) => floorId === floor.id;
  // Each area becomes a closed subpath of one path. With x 0, y -5, width 10 and height 5 it reads
  // "M0 -5h10v5H0Z".
  const ground = floorAreas(floor).map(onMap);
  return (
    <>
      <path
        className="ground"
        d={ground.map(({ x, y, width, height }) => `M${x} ${y}h${width}v${height}H${x}Z`).join('')}
      />
      {world.rooms.filter(isHere).map(({ id, bounds }) => (
        <rect key={id} className="room" data-current={id === roomId} {...onMap(bounds)} />
      ))}
      <path className="walls" d={builtWalls(world).filter(isHere).map(wallPath).join('')} />
    </>
  );
});

/**
 * Listens to the live players by itself, so their movement redraws these circles and not the plan
 * beneath them.
 */
function Others({ floorId, markSize }: { floorId: string; markSize: number }) {
  const players = useLiveStore((live) => live.players);
  return Object.values(players)
    .filter((player) => player.floorId === floorId)
    .map(({ sessionId, position }) => (
      <circle key={sessionId} className="other" cx={position.x} cy={-position.z} r={markSize} />
    ));
}

function Self({ markSize }: { markSize: number }) {
  const { position, rotation } = worldUiStore(({ location }) => location);
  // SVG applies such a list from right to left: the arrow is scaled, then turned, then moved. With
  // the scale in front, the position would be multiplied by the mark size too.
  const place = `translate(${position.x} ${-position.z}) rotate(${toDegrees(rotation)})`;
  return (
    <path
      className="self"
      transform={`${place} scale(${markSize})`}
      d="M0-2 1.6 1.7 0 .9-1.6 1.7Z"
    />
  );
}

/**
 * The edge with the greater z becomes the top. For z1 = 6 and a depth of 4, y is -6 and the
 * rectangle reaches down to -2.
 */
function onMap(rect: PlanRect) {
  const { x0, z1 } = edgesOf(rect);
  return { x: x0, y: -z1, width: rect.width, height: rect.depth };
}

/** With a gap at every door. */
function wallPath(wall: WorldWall): string {
  const { start, end } = wall;
  const length = Math.hypot(end.x - start.x, end.z - start.z);
  // Turns a distance along the wall into a point. From (0, 0) to (3, 4) the length is 5, so offset
  // 2.5 gives (1.5, 2). The ends must differ, since the length is the divisor.
  const at = (offset: number): PlanPoint => ({
    x: start.x + ((end.x - start.x) * offset) / length,
    z: start.z + ((end.z - start.z) * offset) / length,
  });
  const written = ({ x, z }: PlanPoint) => `${x} ${-z}`;
  // Each segment starts with its own M, so nothing is drawn between them. Segments 0 to 2 and 3 to
  // 5 along the x axis give "M0 0L2 0M3 0L5 0".
  return wallSegments(wall)
    .map(({ from, to }) => `M${written(at(from))}L${written(at(to))}`)
    .join('');
}
