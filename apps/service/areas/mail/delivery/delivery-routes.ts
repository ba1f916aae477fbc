import type { AreaHost } from '#service/frame/area.ts';

export function serveDelivery(_host: AreaHost): void {}
