/*
 * Serves the trial over HTTP to visitors without an account. A visitor starts a sandbox, receives
 * its bearer token, and reads or patches the sandbox with it. To keep the result they fetch a
 * short-lived claim token and send it to the claim route, which needs no bearer token and signs
 * the new owner in.
 */
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import {
  type ClaimedCompany,
  DEVICE_STATES,
  INSTANT_EVENTS,
  INSTANT_QUESTIONS,
} from '#contracts/accounts/instant.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import { avatarAppearanceSchema } from '#rules/avatar/appearance.ts';
import { offeredTemplates, templateDocument } from '#service/areas/worlds/templates.ts';
import { bearerOf, signInAs } from '#service/frame/credentials.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { ClaimBody, claimSandbox, claimTokens } from './claim.ts';
import { alreadyClaimed, requireSandbox, sandboxesIn, shown, startSandbox } from './sandboxes.ts';

const StartBody = z.object({ name: visibleName({ min: 2, max: 80 }), language: z.enum(LANGUAGES) });
const EventBody = z.object({ event: z.enum(INSTANT_EVENTS) });
const Device = z.enum([...DEVICE_STATES, 'skipped']);
const Answers = z.object({
  source: z.enum(INSTANT_QUESTIONS.source).nullish(),
  usage: z.enum(INSTANT_QUESTIONS.usage).nullish(),
  teamSize: z.enum(INSTANT_QUESTIONS.teamSize).nullish(),
  role: z.enum(INSTANT_QUESTIONS.role).nullish(),
});
/**
 * Unknown keys are stripped by zod, so a patch cannot reach the sandbox's id, expiry or claim.
 */
const PatchBody = z.object({
  devices: z.object({ microphone: Device, camera: Device }).optional(),
  answers: Answers.optional(),
  templateKey: z.string().optional(),
  avatar: z.optional(avatarAppearanceSchema),
});

export function instantRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.get('/templates', forAnybody, (c) => c.json({ items: offeredTemplates() }));

  routes.get('/templates/:key/snapshot', forAnybody, (c) =>
    c.json({ snapshot: templateDocument(c.req.param('key')) }),
  );

  routes.post('/start', forAnybody, async (c) =>
    c.json(startSandbox(c.var, StartBody.parse(await c.req.json()))),
  );

  routes.get('/sandbox', forAnybody, (c) => c.json(shown(sandboxOf(c))));

  routes.put('/sandbox', forAnybody, async (c) => {
    const patch = PatchBody.parse(await c.req.json());
    const stored = sandboxOf(c);
    if (stored.claim) throw alreadyClaimed();
    // Called only for its refusal of an unknown key. The test is against undefined because an
    // empty string must be refused too.
    if (patch.templateKey !== undefined) templateDocument(patch.templateKey);
    // The merge is shallow: fields left out keep their value, but answers holding only a role
    // replace all earlier answers.
    const choices = { ...stored.choices, ...patch };
    return c.json(shown(sandboxesIn(c.var).save({ ...stored, choices })));
  });

  routes.post('/sandbox/claim-token', forAnybody, (c) =>
    c.json({ claimToken: claimTokens.issue(c.var, sandboxOf(c).id) }),
  );

  routes.post('/claim', forAnybody, async (c) => {
    const body = ClaimBody.parse(await c.req.json());
    // 'ar-SA,en' gives 'ar'. A missing header or an unlisted language gives undefined, and the
    // sandbox keeps its own.
    const wished = c.req.header('Accept-Language')?.slice(0, 2);
    const language = LANGUAGES.find((one) => one === wished);
    const { accountId, company } = claimSandbox(c.var, body, language);
    // Comes after the claim, so a refused claim signs nobody in, while a repeated one signs its
    // owner in again.
    signInAs(c, accountId);
    return c.json<ClaimedCompany>(company);
  });

  // Checked and dropped: nobody here reads usage figures.
  routes.post('/events', forAnybody, async (c) => c.json(EventBody.parse(await c.req.json())));

  return routes;
}

/**
 * Sandboxes are stored under the digest of their token, so hashing the bearer token yields the id.
 * Without a token the empty value is passed on and requireSandbox refuses it.
 */
function sandboxOf(c: Context<PublicEnv>) {
  const token = bearerOf(c.req.raw);
  return requireSandbox(c.var, token && digest(token));
}
