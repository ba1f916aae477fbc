/*
 * Lists the calls on connections, on files linked from outside storage and on GitHub, each under a
 * key of method and path. A key is paired with the zod schema of what the call takes, where it
 * takes something, and with the type of what it gives. The allowed providers' places, owners and
 * kinds come from arrays in the neighbouring modules, so a value added there is accepted here as
 * well. The schemas see only what is sent beside the path: a part such as `:id` stands in the key
 * alone.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import {
  GITHUB_ITEM_KINDS,
  type GithubProjectSummary,
  type GithubRepositories,
  type GithubSearchHit,
  type GithubTaskLinks,
} from './github.ts';
import {
  type ConnectionList,
  type ExternalFileLink,
  LINK_TARGET_TYPES,
  type OAuthCompletion,
  type OneDrivePage,
  OWNERSHIPS,
  RETURN_PLACES,
} from './integrations.ts';

const Id = z.string().max(400);
const Search = z.string().max(200).optional();
const TargetType = z.enum(LINK_TARGET_TYPES);
/**
 * The picker call takes this as it is, and linking a file adds `itemId` and `driveId` to it, so a
 * field added here is asked of both.
 */
const Picking = z.object({ connectionId: Id, target: z.object({ type: TargetType, id: Id }) });
const FlowStart = z.object({ ownership: z.enum(OWNERSHIPS), returnTo: z.enum(RETURN_PLACES) });
/**
 * Each half is optional by itself: a type without an id passes, and so does an empty filter.
 */
const LinkFilter = z.object({ targetType: TargetType.optional(), targetId: Id.optional() });
/**
 * `next` may be text or missing but not null, while a `OneDrivePage` can carry null there, which
 * has to be dropped before asking again.
 */
const Browsing = z.object({
  connectionId: Id,
  folderId: Id.optional(),
  q: Search,
  next: z.string().max(4000).optional(),
});
/**
 * Only `q` may be left out; the repository and the kind are required.
 */
const ItemSearch = z.object({ repositoryId: Id, kind: z.enum(GITHUB_ITEM_KINDS), q: Search });

export const INTEGRATION_CALLS = {
  'GET integrations/connections': gives<ConnectionList>(),
  'POST integrations/connections/:provider/oauth/start': takes(FlowStart).gives<{
    authorizeUrl: string;
  }>(),
  'POST integrations/connections/oauth/complete': takes(
    z.object({ flowId: Id }),
  ).gives<OAuthCompletion>(),
  'POST integrations/connections/:id/check': gives<Unread>(),
  'POST integrations/connections/:id/pause': takes(
    z.object({ paused: z.boolean() }),
  ).gives<Unread>(),
  'POST integrations/connections/:id/disconnect': gives<Unread>(),

  'GET integrations/external-files': takes(LinkFilter).gives<{ files: ExternalFileLink[] }>(),
  'POST integrations/external-files': takes(
    Picking.extend({ itemId: Id, driveId: Id }),
  ).gives<Unread>(),
  'POST integrations/external-files/google/picker': takes(Picking).gives<{ url: string }>(),
  'GET integrations/external-files/onedrive/browse': takes(Browsing).gives<OneDrivePage>(),
  'POST integrations/external-files/:id/remove': gives<Unread>(),
  'POST integrations/external-files/:id/check': gives<Unread>(),

  'POST integrations/github/install/start': gives<{ installUrl: string }>(),
  'GET integrations/github/repositories': gives<GithubRepositories>(),
  'POST integrations/github/resync': takes(z.object({ projectId: Id.optional() })).gives<Unread>(),
  'GET integrations/github/projects/:id': gives<GithubProjectSummary>(),
  'POST integrations/github/projects/:id/repositories': takes(
    z.object({ repositoryId: Id }),
  ).gives<Unread>(),
  'POST integrations/github/projects/:id/repositories/:repositoryId/remove': gives<Unread>(),
  'GET integrations/github/tasks/:id': gives<GithubTaskLinks>(),
  'GET integrations/github/search': takes(ItemSearch).gives<{ hits: GithubSearchHit[] }>(),
  'POST integrations/github/tasks/:id/items': takes(
    z.object({ repositoryId: Id, number: z.number().int() }),
  ).gives<Unread>(),
  'POST integrations/github/tasks/:id/items/:itemId/remove': gives<Unread>(),
};

export type IntegrationCalls = typeof INTEGRATION_CALLS;
