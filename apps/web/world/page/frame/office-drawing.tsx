import type { Tone } from '#core/kit/styles/tone.ts';
import { Box, Face, standingAt } from './isometric.tsx';
import './office-drawing.css';

interface Place {
  x: number;
  y: number;
}

/** Any office, not this company's: the real one would cost the 3D engine. */
export function OfficeDrawing() {
  return (
    <svg className="ws-office-drawing" viewBox="-176 -82 416 324" aria-hidden="true">
      <Room />
      <Plant x={0.55} y={0.55} />
      <Person x={2.5} y={1.05} tone="info" />
      <Desk x={1.6} y={1.3} />
      <Person x={4.6} y={1.05} tone="warning" />
      <Desk x={3.7} y={1.3} />
      <Box at={[6.3, 0.1, 0]} size={[1.5, 0.45, 0.7]} material="wood" />
      <Plant x={8.45} y={0.4} />
      <Person x={1.5} y={4.5} tone="primary" />
      <Lounge x={4.4} y={3.3} />
      <Person x={7.7} y={3.6} tone="danger" />
      <Plant x={0.5} y={5.95} />
    </svg>
  );
}

function Room() {
  return (
    <>
      <Box at={[-0.15, -0.15, -0.25]} size={[8.95, 6.55, 0.25]} material="floor" />
      <Box at={[-0.15, -0.15, 0]} size={[0.15, 6.55, 2.4]} material="wall" />
      <Box at={[0, -0.15, 0]} size={[8.8, 0.15, 2.4]} material="wall" />
      {[1.3, 2.9, 4.5].map((x) => (
        <Box key={x} at={[x, 0, 0.9]} size={[1.45, 0, 1.2]} material="glass" />
      ))}
      <Box at={[6.4, 0, 1.15]} size={[1.5, 0.05, 0.9]} material="screen" />
      <Box at={[0, 1.3, 1]} size={[0.04, 1.7, 0.95]} material="board" />
      <Face
        material="doorway"
        corners={[
          [0, 4, 0],
          [0, 5.1, 0],
          [0, 5.1, 2],
          [0, 4, 2],
        ]}
      />
      <Face
        material="daylight"
        corners={[
          [0, 4, 0],
          [2.8, 3.6, 0],
          [2.8, 5.6, 0],
          [0, 5.1, 0],
        ]}
      />
    </>
  );
}

function Desk({ x, y }: Place) {
  return (
    <>
      <Box at={[x + 0.05, y + 0.05, 0]} size={[0.06, 0.75, 0.66]} material="board" />
      <Box at={[x + 1.6, y + 0.05, 0]} size={[0.06, 0.75, 0.66]} material="board" />
      <Box at={[x, y, 0.66]} size={[1.7, 0.85, 0.07]} material="wood" />
      <Box at={[x + 0.5, y + 0.5, 0.73]} size={[0.65, 0.04, 0.38]} material="screen" />
    </>
  );
}

function Lounge({ x, y }: Place) {
  return (
    <>
      <Box at={[x - 0.2, y - 0.2, 0]} size={[3, 2.8, 0.02]} material="rug" />
      <Box at={[x, y, 0]} size={[0.25, 2.3, 0.8]} material="fabric" />
      <Box at={[x + 0.25, y, 0]} size={[0.65, 0.22, 0.58]} material="fabric" />
      <Box at={[x + 0.25, y + 0.22, 0]} size={[0.65, 1.86, 0.38]} material="fabric" />
      <Box at={[x + 0.25, y + 2.08, 0]} size={[0.65, 0.22, 0.58]} material="fabric" />
      <Box at={[x + 1.45, y + 0.65, 0]} size={[0.7, 1.1, 0.32]} material="wood" />
    </>
  );
}

function Plant({ x, y }: Place) {
  return (
    <g transform={standingAt([x, y, 0])}>
      {[-38, 36, -14, 12].map((angle) => (
        <ellipse
          key={angle}
          className="leaf"
          cy={-26}
          rx={5}
          ry={Math.abs(angle) > 20 ? 12 : 15}
          transform={`rotate(${angle} 0 -11)`}
        />
      ))}
      <path className="pot" d="M-7 -13h14l-1.5 12a5.5 3 0 0 1 -11 0z" />
    </g>
  );
}

function Person({ x, y, tone }: Place & { tone: Tone }) {
  return (
    <g transform={standingAt([x, y, 0])} data-tone={tone}>
      <ellipse className="contact" rx={11} ry={5.5} />
      <path className="body" d="M-8 -24a8 8 0 0 1 16 0l-2 22a6 3 0 0 1 -12 0z" />
      <circle className="head" cy={-40} r={6.5} />
    </g>
  );
}
