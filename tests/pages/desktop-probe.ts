import type { DesktopEvent } from '#contracts/desktop/desktop.ts';

declare global {
  var heardEvents: DesktopEvent[];
}

// A page that reports ready and then only listens, so that a journey can act in its place.
globalThis.heardEvents = [];
globalThis.velkariDesktop?.on((event) => globalThis.heardEvents.push(event));
const handedOver = await globalThis.velkariDesktop?.ready();
document.body.append(`Ready for ${handedOver?.path ?? 'any route'}`);
