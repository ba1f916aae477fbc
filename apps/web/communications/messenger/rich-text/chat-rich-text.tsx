/*
 * Draws a chat message as React elements. The text is either a call invitation, which becomes a
 * single link, or is parsed into blocks, whose lines and items are drawn by functions that call
 * each other down to the inline nodes. A message of only a few emoji gets a class of its own.
 * Clicks on links pass through a handler that keeps the member's own meetings in the page and
 * leaves the others to the browser.
 */
import { Fragment, type MouseEvent, type ReactNode } from 'react';
import { callsStore } from '#core/calls/calls-store.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { companyHomePath } from '#core/session/paths.ts';
import {
  type InlineNode,
  type MentionedPerson,
  mentionCandidates,
} from '#rules/communications/rich-text/parse-inline.ts';
import {
  type BlockNode,
  CALL_INVITATION,
  parseRichText,
} from '#rules/communications/rich-text/parse-rich-text.ts';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import { openMeetingInPanel } from '#world/state/communications-panel-store.ts';
import './chat-rich-text.css';

const MOST_EMOJI = 3;
const MOST_CODE_UNITS = 64;

/**
 * What makes a cluster an emoji. Digits, # and * are missing here on purpose: they are allowed
 * below as the start of keycaps, but a bare '1' must not count.
 */
const EMOJI_CORE = /\p{Extended_Pictographic}|\p{Regional_Indicator}|\u20e3/u;
const EMOJI_PARTS =
  /^(?:[\p{Extended_Pictographic}\p{Emoji_Modifier}\p{Regional_Indicator}#*\d]|\u200d|\ufe0f|\u20e3|[\u{e0020}-\u{e007f}])+$/u;

interface ChatRichTextProps {
  text: string;
  mentions?: readonly MentionedPerson[];
  selfId?: string | null;
}

export function ChatRichText({ text, mentions = [], selfId }: ChatRichTextProps) {
  const invitation = callInvitationIn(text);
  // An invitation is not parsed, so markers within its words stay as written.
  return (
    <div className={isJumboEmoji(text) ? 'app-rt app-rt-jumbo' : 'app-rt'} dir="auto">
      {(invitation ?? parseRichText(text, mentionCandidates(mentions, selfId))).map(drawBlock)}
    </div>
  );
}

/** Its words are the link. An address from elsewhere stays in sight. */
function callInvitationIn(text: string): BlockNode[] | null {
  // Without a match both names are undefined, and the text goes the usual way.
  const [, words, href] = CALL_INVITATION.exec(text) ?? [];
  // The slash after the origin matters: without it, a longer host that begins with the same
  // letters would match too.
  if (!words || !href?.startsWith(`${serviceOrigin()}/app/`)) return null;
  return [{ kind: 'p', lines: [[{ kind: 'link', href, v: words }]] }];
}

function drawBlock(block: BlockNode, key: number): ReactNode {
  switch (block.kind) {
    case 'p':
      return (
        <p key={key} className="app-rt-p" dir="auto">
          {block.lines.map(drawLine)}
        </p>
      );
    case 'quote':
      return (
        <blockquote key={key} className="app-rt-quote" dir="auto">
          {block.lines.map(drawLine)}
        </blockquote>
      );
    case 'pre':
      return (
        <pre key={key} className="app-rt-pre" dir="auto">
          <code>{block.v}</code>
        </pre>
      );
    case 'ul':
      return (
        <ul key={key} className="app-rt-list" dir="auto">
          {block.items.map(drawItem)}
        </ul>
      );
    case 'ol': {
      // Lists from 1 need no attribute. Only the first number counts, so a list written 4, 9 is
      // shown as 4, 5.
      const start = block.start === 1 ? undefined : block.start;
      return (
        <ol key={key} className="app-rt-list" dir="auto" start={start}>
          {block.items.map(drawItem)}
        </ol>
      );
    }
  }
}

function drawLine(run: InlineNode[], index: number) {
  return (
    <Fragment key={index}>
      {index > 0 && <br />}
      {run.map(drawInline)}
    </Fragment>
  );
}

function drawItem(run: InlineNode[], key: number) {
  return (
    <li key={key} dir="auto">
      {run.map(drawInline)}
    </li>
  );
}

function drawInline(node: InlineNode, key: number): ReactNode {
  switch (node.kind) {
    case 'text':
      return <WrittenText key={key}>{node.v}</WrittenText>;
    case 'strong':
      // Children are drawn by the same function, so markers may be nested to any depth.
      return <strong key={key}>{node.c.map(drawInline)}</strong>;
    case 'em':
      return <em key={key}>{node.c.map(drawInline)}</em>;
    case 'strike':
      return <s key={key}>{node.c.map(drawInline)}</s>;
    case 'code':
      return (
        <code key={key} className="app-rt-code" dir="auto">
          {node.v}
        </code>
      );
    case 'link':
      return (
        <a
          key={key}
          className="app-rt-link"
          href={node.href}
          target="_blank"
          rel="noopener noreferrer nofollow"
          dir="auto"
          onClick={openInPlace}
        >
          {spellOutDirections(node.v)}
        </a>
      );
    case 'mention':
      return (
        <span
          key={key}
          className="app-rt-mention"
          // A name at the start does not decide the direction of what follows.
          dir="auto"
          data-self={node.self || undefined}
          data-broadcast={node.broadcast || undefined}
        >
          {node.v}
        </span>
      );
  }
}

/** One to three emoji and nothing else. */
export function isJumboEmoji(text: string): boolean {
  // Blanks between emoji do not count: two flags with a space between them are two signs.
  const signs = text.replace(/\s/g, '');
  // The length is tested first, so a long message is never segmented. An empty rest fails the
  // pattern, which asks for at least one character.
  if (signs.length > MOST_CODE_UNITS || !EMOJI_PARTS.test(signs)) return false;
  const clusters = graphemesOf(signs);
  // Clusters are counted, not code units, so a thumb with a skin tone is one sign.
  return clusters.length <= MOST_EMOJI && clusters.every((cluster) => EMOJI_CORE.test(cluster));
}

function graphemesOf(text: string): string[] {
  // Without the segmenter the count goes by code points, where a flag is already two.
  if (!Intl.Segmenter) return [...text];
  return [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment);
}

/** A meeting opens over the page that names it: in a further tab, every call would ring again. */
function openInPlace(event: MouseEvent<HTMLAnchorElement>): void {
  const { member } = callsStore.getState();
  // With a modifier key, or when no member is known, the browser opens the link as usual.
  if (!member || event.ctrlKey || event.metaKey || event.shiftKey) return;
  const { href } = event.currentTarget;
  const home = serviceOrigin() + companyHomePath(member.organizationId);
  const id = new URL(href).searchParams.get('meeting');
  // The prefix includes the member's own company, so a meeting of another one still opens in a
  // further tab.
  if (!id || !href.startsWith(`${home}/meetings?`)) return;
  // Only after every check has passed, since from here on the browser no longer follows the link.
  event.preventDefault();
  openMeetingInPanel(id);
}
