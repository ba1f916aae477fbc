/*
 * Small shared pieces for the assistant's admin pages: codes, numbers, dates, notices, links and a
 * confirm dialog. They settle in one place how missing values look and which way text runs, so
 * that pages in right-to-left languages stay readable. The links build their addresses from
 * useAiPaths, and the texts come from useAiEmployeeText.
 */
import { Check, Plus } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiPaths } from '#assistant/admin/ai-hooks.ts';
import type { AiEmployee, HiringOptions, Named } from '#contracts/assistant/ai-employees.ts';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { formatMediumDate, formatWorkDateTime } from '#rules/texts/formats.ts';

/**
 * Codes read from left to right even inside right-to-left text, where punctuation would otherwise
 * change places.
 */
export function Code({ children }: { children: string }) {
  return (
    <code className="aie-code" dir="ltr">
      {children}
    </code>
  );
}

export function AiToolLabel({ tool }: { tool: string }) {
  // When the label is the tool's own name, the code beside it is left out, so the same word does
  // not stand there twice.
  const text = useAiEmployeeText().toolLabel(tool);
  return (
    <span className="aie-row">
      {text} {text !== tool && <Code>{tool}</Code>}
    </span>
  );
}

export function AiNotice({ message }: { message: ReactNode }) {
  // Accepts false as well as null, so a caller can write a condition and the words in one
  // expression, as RecordForm does.
  if (!message) return null;
  return (
    <p className="aie-notice" role="status">
      <Check />
      {message}
    </p>
  );
}

export function AiNumber({ value }: { value: number | null | undefined }) {
  const { language } = useAiEmployeeText();
  // Null, undefined, NaN and the infinities give a dash, but 0 is a real value and is printed.
  // Testing for a falsy value here would hide it.
  if (typeof value !== 'number' || !Number.isFinite(value)) return '—';
  // The grouping follows the language while the digits stay Latin, also in locales that have
  // digits of their own.
  return <bdi dir="ltr">{value.toLocaleString(language, { numberingSystem: 'latn' })}</bdi>;
}

export function AiDate({ value, time }: { value: string | null; time?: boolean }) {
  const { language } = useAiEmployeeText();
  const format = time ? formatWorkDateTime : formatMediumDate;
  return <time dateTime={value ?? undefined}>{format(value, language)}</time>;
}

/**
 * Counts as dangerous unless the caller says otherwise. The close label stands after the spread,
 * so one given by the caller has no effect.
 */
export function AiConfirmDialog({ confirm, danger = true, ...dialog }: ConfirmDialogProps) {
  const { tx } = useAiEmployeeText();
  return (
    <ConfirmDialog
      {...dialog}
      danger={danger}
      closeLabel={tx('cancel')}
      confirm={dialog.busy ? tx('working') : confirm}
    />
  );
}

interface PageLinkProps {
  page: string;
  /** The card's title, where the words alone could be another card's. */
  about?: string;
  children: ReactNode;
}

/** A card's way to another page of the section. */
export function PageLink({ page, about, children }: PageLinkProps) {
  return (
    <Link
      className="vk-btn vk-btn-secondary vk-btn-sm"
      aria-description={about}
      to={`${useAiPaths().ai}/${page}`}
    >
      {children}
    </Link>
  );
}

export function HireLink({ small }: { small?: boolean }) {
  const { tx } = useAiEmployeeText();
  return (
    <Link
      className={`vk-btn vk-btn-primary${small ? ' vk-btn-sm' : ''}`}
      to={`${useAiPaths().ai}/employees/new`}
    >
      <Plus />
      {tx('hire')}
    </Link>
  );
}

export function HiringClosed({ children }: { children?: ReactNode }) {
  const { tx } = useAiEmployeeText();
  return (
    <Card
      title={tx('workforceSoonTitle')}
      lead={tx('workforceSoonLead')}
      action={<Chip tone="info">{tx('comingSoon')}</Chip>}
    >
      {children}
    </Card>
  );
}

export function DeskPlace({
  world,
  options,
}: {
  world: AiEmployee['world'];
  options: HiringOptions | null;
}) {
  const { tx } = useAiEmployeeText();
  if (!world) return tx('noDesk');
  // The desk is looked for only within the office found here. While options is null both lookups
  // give undefined, and the place shows the general word for an office with the raw desk id.
  const office = options?.worlds.find(({ id }) => id === world.worldId);
  const desk = office?.desks.find(({ id }) => id === world.deskEntityId);
  return (
    <span className="aie-lines">
      <bdi>{office?.name ?? tx('world')}</bdi>
      <small className="app-note">
        {desk ? <bdi>{desk.name}</bdi> : <Code>{world.deskEntityId}</Code>}
      </small>
    </span>
  );
}

/**
 * Joins with the Arabic comma. An empty list joins to '', which becomes a dash.
 */
export function namesOf(items: readonly Named[]): string {
  return items.map(({ name }) => name).join('، ') || '—';
}
