// The office's bench page, which can be entered in a headset.
import './office-bench.ts';
import { XrExperience } from '#xr/session/xr-experience.ts';
import { xrData } from '#xr/xr-data.ts';

declare global {
  interface Window {
    wearHeadset: typeof wearHeadset;
  }
}

const APPS = ['people', 'work', 'messages'];

/** Before each frame the emulator asks for these and waits for the graphics card. No headset does. */
const CLEAR_VALUES = new Map<GLenum, unknown>([
  [WebGL2RenderingContext.COLOR_CLEAR_VALUE, [0, 0, 0, 0]],
  [WebGL2RenderingContext.DEPTH_CLEAR_VALUE, 1],
  [WebGL2RenderingContext.STENCIL_CLEAR_VALUE, 0],
]);
const { getParameter } = WebGL2RenderingContext.prototype;
WebGL2RenderingContext.prototype.getParameter = function (name) {
  return CLEAR_VALUES.get(name) ?? getParameter.call(this, name);
};

/** With so many windows open, full of what the service has for the wearer. */
async function wearHeadset(windows: number): Promise<void> {
  const { user, memberships } = await xrData.me();
  const options = {
    org: () => memberships[0]?.organizationId ?? null,
    worldId: () => null,
    me: () => ({ userId: user.id, name: user.name }),
    onEnded() {},
  };
  const experience = await XrExperience.create(window.office.engine, options);
  if (!(await experience.enter())) throw new Error('The headset could not be worn.');
  while (!experience.inspect()?.revealed) await window.bench.frames(1);
  for (const id of APPS.slice(0, windows)) {
    experience.panelContext?.actions.openPanel(id);
  }
}
window.wearHeadset = wearHeadset;
