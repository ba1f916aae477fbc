import type { AreaHost } from '#service/frame/area.ts';

export function serveMailTemplates(_host: AreaHost): void {}
