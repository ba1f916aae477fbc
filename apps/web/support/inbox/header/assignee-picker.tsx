/*
 * Lets the user pick an assignee from radio buttons, with a search field once the list is long.
 * The picker keeps only the search text; the choice belongs to the parent and is passed as an
 * option key. Each option explains itself in small print: status, load, queue and, where it is
 * blocked, the reason.
 */
import { useState } from 'react';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { Radios } from '#core/kit/forms/radios.tsx';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { AiBadge } from '#support/parts/badges.tsx';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import type { SupportText } from '#support/support-texts.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';
import type { AssigneeOption } from './assignee-and-snooze-rules.ts';

/**
 * Measured on all options and not on those found, or the field would vanish while somebody types
 * in it. 8 options show no search, 9 do.
 */
const SEARCHED_ABOVE = 8;

interface AssigneePickerProps {
  options: readonly AssigneeOption[];
  /** Empty for nobody. */
  value: string;
  onChange(key: string): void;
}

export function AssigneePicker({ options, value, onChange }: AssigneePickerProps) {
  const { s } = useSupportText();
  const [search, setSearch] = useState('');
  const wanted = search.trim();
  // Gets the names of all options, so that telling namesakes apart does not depend on the search.
  const nameOf = useNamesakes(options.map((option) => option.name));
  const shown = options.filter((option) => containsFolded(option.name, wanted));
  // Offered only while there is no search text, since it is not a name that could be found.
  const nobody = { value: '', label: s('ibNobody') };
  // Blocked options stay in the list, disabled, so that their reason can be read.
  const radios = shown.map((option) => ({
    value: option.key,
    disabled: option.blocked !== null,
    label: (
      <>
        <SupportAvatar name={option.name} seed={option.key} photoUrl={option.photoUrl} />
        <OptionLines option={option} name={nameOf(option.key, option.name)} />
      </>
    ),
  }));
  return (
    <FieldGroup label={s('ibAssignee')}>
      {options.length > SEARCHED_ABOVE && (
        <SearchInput
          label={s('ibAssignSearch')}
          placeholder={s('ibAssignSearch')}
          value={search}
          onChange={setSearch}
        />
      )}
      <Radios
        className="sup-assignees"
        options={wanted ? radios : [nobody, ...radios]}
        value={value}
        onChange={onChange}
      />
      {shown.length === 0 && (
        <p className="app-note">{s(wanted ? 'ibAssignNoMatch' : 'ibAssignEmpty')}</p>
      )}
    </FieldGroup>
  );
}

function OptionLines({ option, name }: { option: AssigneeOption; name: string }) {
  const { s } = useSupportText();
  const { status, activeCount: n, capacity: max, inQueue, blocked } = option;
  // A capacity of null or 0 shows the plain count instead of "n of max". The queue is left out
  // when there is none, and also when being outside it is what blocks the option, because the line
  // below says so already.
  const facts = [
    s(`ag_${status}`),
    max ? s('ibLoadOf', { n, max }) : s('ibActiveCount', { n }),
    inQueue !== null && blocked !== 'ai_not_in_queue' && s(inQueue ? 'ibInQueue' : 'ibNotInQueue'),
  ];
  return (
    <span data-secondary={option.secondary || undefined}>
      <span className="sup-line">
        <bdi>{name}</bdi>
        {isAiAgent(option) && <AiBadge />}
        {option.current && <Chip>{s('ibCurrentAssignee')}</Chip>}
      </span>
      <small className="app-note">
        <i className="vk-dot" data-status={status} /> {facts.filter(Boolean).join(' · ')}
      </small>
      {blocked && <small className="app-note">{blockedText(option, s)}</small>}
    </span>
  );
}

/**
 * Called for blocked options only, so what remains after the first two cases is `ai_offline`. A
 * reason without a text of its own falls back to the general one.
 */
function blockedText({ blocked, aiReason }: AssigneeOption, s: SupportText): string {
  if (blocked === 'ai_not_in_queue') return s('ibBlockedAiQueue');
  if (blocked === 'ai_at_capacity') return s('ibBlockedAiCapacity');
  const key = supportTextKey('ibAiReason', aiReason);
  return s('ibBlockedAiOffline', { reason: s(key === 'unknown' ? 'ibAiReasonOther' : key) });
}
