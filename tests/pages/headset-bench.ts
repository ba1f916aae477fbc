// The office's bench page, which can be entered in a headset.
import './office-bench.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { XrExperience } from '#xr/session/xr-experience.ts';

declare global {
  interface Window {
    wearHeadset: typeof wearHeadset;
  }
}

const APPS = ['people', 'work', 'calendar'];

/** A list that was read and rests: panels are drawn only when something changes. */
class ListPanel extends XrPanel {
  readonly id: string;

  constructor(id: string) {
    super();
    this.id = id;
  }

  override draw(painter: PanelPainter): void {
    painter.background();
    painter.header(this.id);
    for (let y = 120; y < this.height - 100; y += 100) {
      painter.row(`row-${y}`, { x: 32, y, w: this.width - 64, h: 88 }, () => {});
      painter.text(`${this.id} ${y}`, 60, y + 44);
    }
  }
}

/** With so many windows open. */
async function wearHeadset(windows: number): Promise<void> {
  const none = () => null;
  const options = { org: none, worldId: none, me: none, onEnded() {} };
  const experience = await XrExperience.create(window.office.engine, options);
  if (!(await experience.enter())) throw new Error('The headset could not be worn.');
  while (!experience.inspect()?.revealed) await window.bench.frames(1);
  for (const id of APPS.slice(0, windows)) {
    experience.uiHost?.register(new ListPanel(id));
    experience.panelContext?.actions.openPanel(id);
  }
}
window.wearHeadset = wearHeadset;
