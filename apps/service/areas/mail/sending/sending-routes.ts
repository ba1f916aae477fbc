import type { AreaHost } from '#service/frame/area.ts';

export function serveSending(_host: AreaHost): void {}
