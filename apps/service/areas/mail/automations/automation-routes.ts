import type { AreaHost } from '#service/frame/area.ts';

export function serveAutomations(_host: AreaHost): void {}
