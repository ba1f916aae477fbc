/*
 * Binds the calls for files and folders to one organization, so that callers pass only what
 * differs from call to call. Context and timeline use the general record routes with the
 * collection fixed to "files".
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { FileCalls } from '#contracts/files/file-calls.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import { productApi } from '#core/service/product-api.ts';

/**
 * Also the figure that the activity list compares its length with, so request and display must
 * share it.
 */
export const TIMELINE_LENGTH = 20;

/** The lists come from `useCompanyRecords`. */
export function filesApi(organizationId: string) {
  const call = productApi.calls<FileCalls & RecordCalls>(organizationId);
  return {
    upload: call('POST company/files'),
    createFolder: call('POST company/resources/folders'),
    // Goes through `http.response` instead of a typed call, to get the response itself.
    download: (id: string) =>
      productApi.http.response(
        encoded`organizations/${organizationId}/company/files/${id}/download`,
      ),
    context: (id: string) => call('GET company/records/:collection/:id/context')('files', id),
    timeline: (id: string) =>
      call('GET company/records/:collection/:id/timeline')('files', id, { limit: TIMELINE_LENGTH }),
  };
}
