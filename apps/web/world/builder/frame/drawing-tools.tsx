/*
 * Draws the row of drawing tools with the view controls beside it. A press hands the tool to the
 * engine, and the pressed state is read back from builderToolStore, so a tool changed from
 * elsewhere shows here too. Grid, snapping and grid size are written straight to that store, while
 * the camera buttons call the engine.
 */
import {
  BrickWall,
  Columns3,
  DoorOpen,
  Grid3x3,
  LandPlot,
  LocateFixed,
  Magnet,
  MousePointer2,
  RotateCcw,
  SquareDashed,
} from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { type BuilderTool, builderToolStore } from '#world/builder/tool-settings.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import '#world/page/hud/control-capsule.css';
import './drawing-tools.css';

/**
 * The order here is the order of the buttons. `as const` keeps each tool and label a literal,
 * which lets `take` accept the one and `b` the other. There is no entry for 'place': that tool is
 * taken up by picking an asset in the side panel, and no button is pressed meanwhile.
 */
const TOOLS = [
  { tool: 'select', label: 'select', Icon: MousePointer2 },
  { tool: 'wall', label: 'wall', Icon: BrickWall },
  { tool: 'glass', label: 'glass', Icon: Columns3 },
  { tool: 'door', label: 'door', Icon: DoorOpen },
  { tool: 'room', label: 'room', Icon: SquareDashed },
  { tool: 'floor', label: 'floorTool', Icon: LandPlot },
] as const;

/**
 * In metres. The select works with strings, so 0.25 goes out as "0.25" and comes back through
 * Number as 0.25. A grid size outside this list would match none of the options.
 */
const GRID_SIZES_M = [0.1, 0.25, 0.5, 1];

export function ToolBar() {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const inHand = builderToolStore(({ tool }) => tool);

  function take(tool: BuilderTool) {
    // The inspector then has room for the tool's own options.
    if (tool !== 'select') engine.selectObject(null);
    // Comes after the selection is cleared. Taking 'select' skips the clearing, so pressing it
    // leaves the selected piece as it is.
    engine.setBuildTool(tool);
  }

  return (
    <div className="builder-tool-row">
      <fieldset className="vk-glass velkari-capsule" aria-label={b('tools')}>
        {TOOLS.map(({ tool, label, Icon }) => (
          <button
            key={tool}
            type="button"
            className="velkari-control"
            aria-pressed={tool === inHand}
            onClick={() => take(tool)}
          >
            <Icon />
            {b(label)}
          </button>
        ))}
      </fieldset>
      <ViewControls />
    </div>
  );
}

function ViewControls() {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const gridVisible = builderToolStore((tools) => tools.gridVisible);
  const gridSize = builderToolStore((tools) => tools.gridSize);
  const snap = builderToolStore((tools) => tools.snap);
  // Added to each size in the list, so 0.5 is offered as "0.5" followed by the word for metre.
  const unit = b('metre');

  return (
    <div className="vk-glass builder-view">
      <IconButton
        label={b('grid')}
        icon={<Grid3x3 />}
        active={gridVisible}
        onClick={() => builderToolStore.setState({ gridVisible: !gridVisible })}
      />
      <IconButton
        label={b('snap')}
        icon={<Magnet />}
        active={snap}
        onClick={() => builderToolStore.setState({ snap: !snap })}
      />
      <OverlaySelect
        size="sm"
        label={b('gridSize')}
        value={String(gridSize)}
        options={GRID_SIZES_M.map((size) => ({ value: String(size), label: `${size} ${unit}` }))}
        onChange={(size) => builderToolStore.setState({ gridSize: Number(size) })}
      />
      <span className="builder-divider" />
      <IconButton
        label={b('center')}
        icon={<LocateFixed />}
        onClick={() => engine.centerCamera()}
      />
      <IconButton label={b('reset')} icon={<RotateCcw />} onClick={() => engine.resetCamera()} />
    </div>
  );
}
