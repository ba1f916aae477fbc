import type { AreaHost } from '#service/frame/area.ts';

export function serveAiDesigner(_host: AreaHost): void {}
