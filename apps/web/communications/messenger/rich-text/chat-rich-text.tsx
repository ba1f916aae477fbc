import { Fragment, type ReactNode } from 'react';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import { isJumboEmoji } from './jumbo-emoji.ts';
import { openInPlace } from './open-in-place.ts';
import { type InlineNode, type MentionedPerson, mentionCandidates } from './parse-inline.ts';
import { type BlockNode, parseRichText } from './parse-rich-text.ts';
import './chat-rich-text.css';

interface ChatRichTextProps {
  text: string;
  mentions?: readonly MentionedPerson[];
  selfId?: string | null;
}

export function ChatRichText({ text, mentions = [], selfId }: ChatRichTextProps) {
  return (
    <div className={isJumboEmoji(text) ? 'app-rt app-rt-jumbo' : 'app-rt'} dir="auto">
      {parseRichText(text, mentionCandidates(mentions, selfId)).map(drawBlock)}
    </div>
  );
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
      return node.v;
    case 'strong':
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
          data-self={node.self || undefined}
          data-broadcast={node.broadcast || undefined}
        >
          {node.v}
        </span>
      );
  }
}
