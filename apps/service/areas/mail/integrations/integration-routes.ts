import type { AreaHost } from '#service/frame/area.ts';

export function serveMailIntegrations(_host: AreaHost): void {}
