/*
 * Binds the routes that configure how the desk answers: ready replies, routing rules, help
 * articles and widgets, along with the overview and readiness reads. The first three kinds share
 * the operations `list`, `create`, `update` and `archive`, and routing rules add testing and
 * reordering. Widgets are separate, since they have drafts, published versions and assets.
 */
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { SupportRuleCalls } from '#contracts/support/rule-calls.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import type { WidgetCalls } from '#contracts/support/widget-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

/** The desk's rules, its ready answers, its widgets, and whether all that can serve customers. */
export function supportSetupApi(company: ApiScope) {
  // Widgets aren't part of this caller; they get one bound to `WidgetCalls` further down.
  const call = callsIn<SupportCalls & SupportRuleCalls>(company);
  return {
    overview: call('GET support/overview'),
    readiness: call('GET support/readiness'),
    // Without a queue the body is an empty object, with no `queueId` key at all. An empty string
    // counts as absent too, because the test is for truthiness.
    reroute: (queueId?: string) => call('POST support/reroute')(queueId ? { queueId } : {}),
    cannedReplies: {
      list: call('GET support/canned-replies'),
      create: call('POST support/canned-replies'),
      update: call('PUT support/canned-replies/:id'),
      archive: call('POST support/canned-replies/:id/archive'),
    },
    routingRules: {
      list: call('GET support/routing-rules'),
      create: call('POST support/routing-rules'),
      update: call('PUT support/routing-rules/:id'),
      archive: call('POST support/routing-rules/:id/archive'),
      test: call('POST support/routing-rules/test', { repeatable: true }),
      // Wraps the list into the body in the order given, so the caller must pass the ids already
      // arranged.
      reorder: (ids: string[]) =>
        call('POST support/routing-rules/reorder', { repeatable: true })({ ids }),
    },
    helpArticles: {
      list: call('GET support/help-articles'),
      create: call('POST support/help-articles'),
      update: call('PUT support/help-articles/:id'),
      archive: call('POST support/help-articles/:id/archive'),
    },
    // Lies beside `helpArticles` on the result, not inside it.
    testHelp: (question: string) =>
      call('POST support/help-articles/test', { repeatable: true })({ question }),
    knowledgeGaps: call('GET support/knowledge-gaps'),
    resolveKnowledgeGap: call('POST support/knowledge-gaps/:id/resolve'),
    widgets: widgetOperations(callsIn<WidgetCalls>(company)),
  };
}

function widgetOperations(call: Caller<WidgetCalls>) {
  // Kept as a `const` so that the composed routes retain literal types, as in `GET
  // support/widgets/:id/versions`.
  const one = 'support/widgets/:id';
  return {
    list: call('GET support/widgets'),
    create: call('POST support/widgets'),
    update: call(`PUT ${one}`),
    archive: call(`POST ${one}/archive`),
    // The version is required for a change of status, while tracking and publishing accept a call
    // without it.
    setStatus: (id: string, status: 'active' | 'disabled', version: number) =>
      call(`POST ${one}/status`)(id, { status, version }),
    // Turns tracking on or off through one route. The version is the third argument and is passed
    // on as undefined when left out.
    setTracking: (id: string, enabled: boolean, version?: number) =>
      call(`POST ${one}/tracking`)(id, { enabled, version }),
    saveDraft: call(`PUT ${one}/draft`),
    discardDraft: call(`DELETE ${one}/draft`),
    // Moves the version from an argument into the body; the path carries the widget id alone.
    publish: (id: string, version?: number) => call(`POST ${one}/publish`)(id, { version }),
    versions: call(`GET ${one}/versions`),
    restore: call(`POST ${one}/versions/:number/restore`, { repeatable: true }),
    saveAsset: call(`PUT ${one}/assets/:kind`),
    removeAsset: call(`DELETE ${one}/assets/:kind`),
    preview: call('GET support/widget-preview'),
  };
}
