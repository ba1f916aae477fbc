import type { AreaHost } from '#service/frame/area.ts';

export function serveContactLists(_host: AreaHost): void {}
