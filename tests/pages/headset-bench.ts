// The office's bench page, which can be entered in a headset.
import './office-bench.ts';
import { XrExperience } from '#xr/session/xr-experience.ts';

declare global {
  interface Window {
    wearHeadset: typeof wearHeadset;
  }
}

const APPS = ['people', 'settings', 'places'];

/** With so many windows open. */
async function wearHeadset(windows: number): Promise<void> {
  const none = () => null;
  const options = { org: none, worldId: none, me: none, onEnded() {} };
  const experience = await XrExperience.create(window.office.engine, options);
  if (!(await experience.enter())) throw new Error('The headset could not be worn.');
  while (!experience.inspect()?.revealed) await window.bench.frames(1);
  for (const id of APPS.slice(0, windows)) {
    experience.panelContext?.actions.openPanel(id);
  }
}
window.wearHeadset = wearHeadset;
