import type { AreaHost } from '#service/frame/area.ts';

export function serveDesignEditor(_host: AreaHost): void {}
