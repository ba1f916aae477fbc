import type { AreaHost } from '#service/frame/area.ts';

export function serveCampaigns(_host: AreaHost): void {}
