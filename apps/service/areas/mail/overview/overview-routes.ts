import type { AreaHost } from '#service/frame/area.ts';

export function serveOverview(_host: AreaHost): void {}
