import type { AreaHost } from '#service/frame/area.ts';

export function serveDesigns(_host: AreaHost): void {}
