import type { AreaHost } from '#service/frame/area.ts';

export function serveSignupForms(_host: AreaHost): void {}
