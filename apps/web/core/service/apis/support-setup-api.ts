import type { SupportCalls } from '#contracts/support/support-calls.ts';
import { encoded } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import type { Caller } from '#core/service/typed-calls.ts';

/** What administrators of the support desk set up. */
export function supportSetupApi(api: ApiScope, call: Caller<SupportCalls>) {
  return {
    cannedReplies: {
      ...collection(api.under('canned-replies')),
      list: call('GET support/canned-replies'),
    },
    routingRules: {
      ...collection(api.under('routing-rules')),
      test: (body?: object) => api.post('routing-rules/test', body),
      reorder: (ids: readonly string[]) => api.post('routing-rules/reorder', { ids }),
    },
    helpArticles: collection(api.under('help-articles')),
    testHelp: (question: string) => api.post('help-articles/test', { question }),
    knowledgeGaps: () => api.get('knowledge-gaps'),
    resolveKnowledgeGap: (gapId: string, body?: object) =>
      api.post(encoded`knowledge-gaps/${gapId}/resolve`, body),
    widgets: widgetOperations(api),
  };
}

function collection(records: ApiScope) {
  return {
    list: () => records.get(''),
    create: (body?: object) => records.post('', body),
    update: (id: string, body?: object) => records.put(encoded`/${id}`, body),
    archive: (id: string) => records.post(encoded`/${id}/archive`),
  };
}

function widgetOperations(api: ApiScope) {
  const one = (widgetId: string) => api.under(encoded`widgets/${widgetId}/`);
  return {
    ...collection(api.under('widgets')),
    setStatus: (widgetId: string, status: string, version: number) =>
      one(widgetId).post('status', { status, version }),
    setTracking: (widgetId: string, enabled: boolean, version: number) =>
      one(widgetId).post('tracking', { enabled, version }),
    saveDraft: (widgetId: string, body?: object) => one(widgetId).put('draft', body),
    discardDraft: (widgetId: string) => one(widgetId).delete('draft'),
    publish: (widgetId: string, version?: number) => one(widgetId).post('publish', { version }),
    versions: (widgetId: string) => one(widgetId).get('versions'),
    restore: (widgetId: string, version: number) =>
      one(widgetId).post(`versions/${version}/restore`),
    saveAsset: (widgetId: string, slot: string, body?: object) =>
      one(widgetId).put(`assets/${slot}`, body),
    removeAsset: (widgetId: string, slot: string) => one(widgetId).delete(`assets/${slot}`),
    preview: () => api.get('widget-preview'),
  };
}
