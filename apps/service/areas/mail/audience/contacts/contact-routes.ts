import type { AreaHost } from '#service/frame/area.ts';

export function serveContacts(_host: AreaHost): void {}
