// Shapes seen as the office's own camera sees them. Metres: x runs down to the right, y down to
// the left, z up. Later shapes cover earlier ones, so a drawing lists them from back to front.

export type Point = readonly [x: number, y: number, z: number];

const UNITS_PER_METRE = 30;

function project([x, y, z]: Point) {
  return { x: (x - y) * 0.866 * UNITS_PER_METRE, y: ((x + y) * 0.5 - z) * UNITS_PER_METRE };
}

/** `material` is a class of the drawing's style sheet. */
export function Face({ corners, material }: { corners: readonly Point[]; material: string }) {
  const points = corners.map(project).map(({ x, y }) => `${x},${y}`);
  return <polygon className={material} points={points.join(' ')} />;
}

interface BoxProps {
  /** The corner furthest from the eye, at the bottom. */
  at: Point;
  size: Point;
  material: string;
}

export function Box({ at: [x0, y0, z0], size: [width, depth, height], material }: BoxProps) {
  const [x1, y1, z1] = [x0 + width, y0 + depth, z0 + height];
  return (
    <g className={material}>
      <Face
        material="lit"
        corners={[
          [x0, y1, z0],
          [x1, y1, z0],
          [x1, y1, z1],
          [x0, y1, z1],
        ]}
      />
      <Face
        material="shaded"
        corners={[
          [x1, y0, z0],
          [x1, y1, z0],
          [x1, y1, z1],
          [x1, y0, z1],
        ]}
      />
      <Face
        material="top"
        corners={[
          [x0, y0, z1],
          [x1, y0, z1],
          [x1, y1, z1],
          [x0, y1, z1],
        ]}
      />
    </g>
  );
}

/** For what is drawn flat and upright, standing at a point of the room. */
export function standingAt(point: Point): string {
  const { x, y } = project(point);
  return `translate(${x} ${y})`;
}
