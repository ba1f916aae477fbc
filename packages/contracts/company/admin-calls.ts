/*
 * Lists the administration's calls in one table, whose keys are a method and a path and whose
 * values tell what a call takes and what it answers. What goes in is described by zod schemas,
 * which exist at run time; what comes out is a type argument only, so nothing here checks an
 * answer. The edits of a role, the branding and the profile are also wrapped in `seeing` with
 * `version`.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import { version } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { PageQuery } from '#contracts/records/record-calls.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type {
  AdminOverview,
  AuditEntry,
  Branding,
  CompanyProfile,
  CompanyRole,
  PermissionCatalogue,
  RoleList,
  SecurityPolicy,
  WorldStructure,
} from './admin.ts';

/**
 * The description is trimmed before it is measured, and may be empty but not left out, except on
 * an edit, which takes any part of this body.
 */
const RoleBody = z.object({
  name: visibleName({ min: 2, max: 80 }),
  description: z.string().trim().max(500),
  permissions: z.array(z.string()),
});

/**
 * A `presetKey` counts on creation only: the edit uses `RoleBody`, and zod drops keys that an
 * object schema doesn't name.
 */
const NewRoleBody = RoleBody.extend({ presetKey: z.string().optional() });

/**
 * Null is a value here, not an omission: a body that lacks one of the three keys fails.
 */
const LookBody = z.object({
  displayName: visibleName({ max: 120 }).nullable(),
  // Pages show pictures of other hosts over https only.
  logoUrl: z
    .url({ protocol: /^https$/ })
    .max(2000)
    .nullable(),
  accent: z.string().regex(COLOUR_PATTERN).nullable(),
});

/**
 * The country must come in capitals: "IQ" passes, "iq" does not. No list of countries is
 * consulted.
 */
const ProfileBody = z.object({
  name: visibleName({ min: 2, max: 120 }),
  locale: z.enum(['en', 'ar']),
  country: z.string().regex(/^[A-Z]{2}$/),
  timezone: z.string().refine(isValidTimeZone),
});

const AuditQuery = PageQuery.extend({ action: z.string().optional() });

export const ADMIN_CALLS = {
  'GET admin/overview': gives<AdminOverview>(),
  'GET admin/security': gives<SecurityPolicy>(),

  'GET admin/roles': gives<RoleList>(),
  'GET admin/permissions': gives<PermissionCatalogue>(),
  'POST admin/roles': takes(NewRoleBody).gives<CompanyRole>(),
  'PUT admin/roles/:id': seeing({ version }, takes(RoleBody.partial()).gives<Unread>()),
  'DELETE admin/roles/:id': gives<Unread>(),

  'GET admin/worlds/:id/structure': gives<WorldStructure>(),
  'DELETE worlds/:id': takes(z.object({ confirmation: z.string() })).gives<Unread>(),

  'GET admin/branding': gives<Branding>(),
  'PUT admin/branding': seeing({ version }, takes(LookBody).gives<Unread>()),
  'POST admin/branding/logo': takes(z.object({ base64: z.string() })).gives<Unread>(),
  'DELETE admin/branding/logo': gives<Unread>(),

  'GET admin/profile': gives<CompanyProfile>(),
  'PUT admin/profile': seeing({ version }, takes(ProfileBody).gives<Unread>()),
  'GET admin/audit': takes(AuditQuery).gives<{ items: AuditEntry[]; nextCursor: string | null }>(),
};

export type AdminCalls = typeof ADMIN_CALLS;
