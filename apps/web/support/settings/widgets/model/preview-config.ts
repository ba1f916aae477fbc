/*
 * Prepares what the widget preview is given and checks what comes back from it. buildPreviewConfig
 * turns settings that may be half typed into a configuration that can be shown, replacing or
 * leaving out the parts that are not usable yet. The remaining functions recognise the preview's
 * ready message, check the address it is loaded from and pick the name for its assistant.
 */
import type { SupportHandler } from '#contracts/support/support.ts';
import type {
  LauncherPlacement,
  SupportWidget,
  WidgetSettings,
} from '#contracts/support/widget.ts';
import { MAX_VISITOR_FILE_BYTES } from '#contracts/uploads.ts';
import { parseUrl } from '#core/browser/safe-address.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { isSecureLink } from '#support/settings/field-rules.ts';
import { isLauncherOffset, pageMatchProblem, starterHasLabel } from './widget-problems.ts';
import { normalizeWidgetSettings, trimOrNull } from './widget-settings.ts';

export const PREVIEW_SCENES = [
  'launcher',
  'home',
  'ai',
  'waiting',
  'away',
  'human',
  'help',
  'offline',
] as const;

/**
 * Stands in for an offset that is outside the allowed range.
 */
const USUAL_OFFSET = 16;
/**
 * Used for a new widget, which has no saved images to show.
 */
const NO_ASSETS = { logoLight: null, logoDark: null, aiAvatar: null, launcherIcon: null };

export type PreviewScene = (typeof PREVIEW_SCENES)[number];

export interface PreviewTarget {
  url: string;
  origin: string;
}

/**
 * Settings are normalized before anything is picked from them. Team and opening hours are fixed to
 * available, so the real hours do not affect the preview. Without an aiName there is no assistant
 * and AI counts as unavailable.
 */
export function buildPreviewConfig(
  settings: WidgetSettings,
  saved: SupportWidget | null,
  aiName: string | null,
) {
  // What only the company sees stays out of the other origin.
  const {
    name,
    status,
    inboxId,
    queueId,
    businessHoursId,
    allowedDomains,
    directLinkEnabled,
    ...shown
  } = normalizeWidgetSettings(settings);
  const { experience } = shown;
  const { launcher } = shown.appearance;
  const assets = { ...(saved?.assets ?? NO_ASSETS) };
  // A link that is still incomplete or not secure becomes null, so it is left out instead of being
  // offered.
  const secure = (link: string | null) => (link && isSecureLink(link) ? link : null);
  return {
    ...shown,
    publicId: '',
    privacyUrl: secure(shown.privacyUrl),
    termsUrl: secure(shown.termsUrl),
    online: true,
    maxAttachmentBytes: MAX_VISITOR_FILE_BYTES,
    appearance: {
      launcher: {
        ...launcher,
        desktop: withLauncherOffsets(launcher.desktop),
        mobile: withLauncherOffsets(launcher.mobile),
      },
    },
    experience: {
      ...experience,
      starters: experience.starters.filter(starterHasLabel),
      contexts: experience.contexts.filter(({ match }) => !pageMatchProblem(match)),
    },
    assets,
    availability: { ai: Boolean(aiName), team: true, withinHours: true },
    assistant: aiName ? { name: `${aiName} · AI`, avatarUrl: assets.aiAvatar } : null,
  };
}

/**
 * Judges each axis alone: a valid offsetX stays as it is beside an offsetY that is replaced by 16.
 */
function withLauncherOffsets(placement: LauncherPlacement): LauncherPlacement {
  const usable = (offset: number) => (isLauncherOffset(offset) ? offset : USUAL_OFFSET);
  return { ...placement, offsetX: usable(placement.offsetX), offsetY: usable(placement.offsetY) };
}

/**
 * Takes any message value. The null test has to come before the in test, because typeof null is
 * 'object' and in would throw on it.
 */
export function isPreviewReady(message: unknown): boolean {
  return (
    typeof message === 'object' &&
    message !== null &&
    'type' in message &&
    message.type === 'vk:preview-ready'
  );
}

export function previewTarget(answer: PreviewTarget): PreviewTarget | null {
  const url = parseUrl(answer.url);
  if (!url || url.origin !== answer.origin) return null;
  const isLocal = url.protocol === 'http:' && ['localhost', '127.0.0.1'].includes(url.hostname);
  return url.protocol === 'https:' || isLocal ? { url: url.href, origin: url.origin } : null;
}

/**
 * Looks at the first AI agent in list order and no further: if that one's name is blank, later
 * agents are not tried.
 */
export function firstAiAgentName(agents: readonly SupportHandler[]): string | null {
  return trimOrNull(agents.find(isAiAgent)?.name);
}
