import type { AreaHost } from '#service/frame/area.ts';

export function serveTransactional(_host: AreaHost): void {}
