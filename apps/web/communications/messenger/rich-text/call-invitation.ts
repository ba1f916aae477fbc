import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import type { InlineNode } from './parse-inline.ts';

const INVITATION = /^(📞 [^\n]+): (\S+\/meetings\?meeting=[\w-]+)$/u;

/** What a group call posts: its words are the link. An address from elsewhere stays in sight. */
export function callInvitationIn(text: string): InlineNode | null {
  const [, words, href] = INVITATION.exec(text) ?? [];
  if (!words || !href?.startsWith(`${serviceOrigin()}/app/`)) return null;
  return { kind: 'link', href, v: words };
}
