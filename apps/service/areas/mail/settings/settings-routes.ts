import type { AreaHost } from '#service/frame/area.ts';

export function serveMailSettings(_host: AreaHost): void {}
