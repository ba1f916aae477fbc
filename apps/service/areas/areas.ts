import type { Area } from '#service/frame/area.ts';
import { accountsArea } from './accounts/accounts-area.ts';

/** In the order in which their sample records are made: an area stands after those it names. */
export const AREAS: readonly Area[] = [accountsArea];
