/*
 * Uses Node's fetch, which demands `duplex` for a streamed body.
 */
import type { ServiceFetch } from '#desktop/runtime/runtime.ts';

export const nodeFetch: ServiceFetch = (url, request) => {
  const init = { ...request, duplex: 'half' };
  return fetch(url, init);
};
