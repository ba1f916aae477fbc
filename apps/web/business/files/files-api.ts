import type { CompanyFile, Folder, NewFile, NewFolder } from '#contracts/files.ts';
import type { ActivityEvent, RecordReference } from '#contracts/records.ts';
import { encoded } from '#core/service/api-paths.ts';
import { ApiScope } from '#core/service/api-scope.ts';
import { productApi } from '#core/service/product-api.ts';

const TIMELINE_LENGTH = 20;

/** The lists come from `useCompanyRecords`. The service acts once for each `key`. */
export function filesApi(organizationId: string) {
  const api = new ApiScope(productApi.http, encoded`organizations/${organizationId}/company/`);
  return {
    upload: (body: NewFile, key: string) => api.postOnce<CompanyFile>('files', body, key),
    download: (id: string) => api.response(encoded`files/${id}/download`),
    createFolder: (body: NewFolder, key: string) =>
      api.postOnce<Folder>('resources/folders', body, key),
    context: (id: string) =>
      api.get<{ links: RecordReference[] }>(encoded`records/files/${id}/context`),
    timeline: (id: string) =>
      api.get<{ items: ActivityEvent[] }>(
        encoded`records/files/${id}/timeline?limit=${TIMELINE_LENGTH}`,
      ),
  };
}
