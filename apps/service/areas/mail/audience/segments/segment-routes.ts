import type { AreaHost } from '#service/frame/area.ts';

export function serveSegments(_host: AreaHost): void {}
