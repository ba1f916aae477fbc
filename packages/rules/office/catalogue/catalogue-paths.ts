/**
 * Fixed paths of the catalogue's data, and a time limit of eight seconds.
 */
export const PACK_INDEX_PATH = '/assets/packs/index.json';
export const CHARACTER_INDEX_PATH = '/characters/index.json';

export const PUBLISHED_ASSETS_PATH = '/api/v1/product/content/catalogs/assets';
export const PUBLISHED_TIMEOUT_MS = 8000;
