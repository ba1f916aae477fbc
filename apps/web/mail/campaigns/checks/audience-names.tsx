/*
 * Writes an audience as readable names: the lists and segments it includes, those it leaves out,
 * and the numbers of people if counts are given. Names come from two sources, the ones handed in
 * with the campaign and the choices loaded here. It draws nothing until these can name the whole
 * audience.
 */
import type {
  AudienceName,
  AudiencePreview,
  CampaignAudience,
} from '#contracts/mail/campaigns/campaigns.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useChoicesApi } from '#mail/campaigns/wizard/use-choices.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { CHECK_TEXTS } from './check-texts.ts';

interface AudienceNamesProps {
  audience: CampaignAudience;
  /** Of the campaign that it belongs to. */
  names?: readonly AudienceName[] | undefined;
  counts?: AudiencePreview | undefined;
}

/** Whom a campaign goes to and whom it leaves out, by the names of lists and segments. */
export function AudienceNames({ audience, names = [], counts }: AudienceNamesProps) {
  const { t, language } = useMailText(CHECK_TEXTS);
  const api = useChoicesApi();
  const lists = useResource(() => api.lists(), [api]).data;
  const segments = useResource(() => api.segments(), [api]).data;
  // True if the names handed in cover each id, and also for an audience without ids. Then there is
  // no need to wait for the two requests; otherwise both must have answered, or an id still
  // loading would be taken for one that is gone.
  const isNamed = Object.values(audience)
    .flat()
    .every((id) => names.some((one) => one.id === id));
  if (!isNamed && !(lists && segments)) return null;
  const choices = [...(lists?.items ?? []), ...(segments?.items ?? [])];
  const known = new Map(choices.map(({ id, name }) => [id, name]));
  // A loaded name goes before the stored one. With a stored entry its archived flag decides
  // whether the note is added; without one, a missing name does. An id known to neither source
  // shows the note alone. isolateText keeps a name's writing direction from disturbing the text
  // around it.
  const nameOf = (id: string) => {
    const stored = names.find((one) => one.id === id);
    const name = known.get(id) ?? stored?.name;
    const isGone = stored ? stored.archived : !name;
    return [name && isolateText(name), isGone && t('audienceGone')].filter(Boolean).join(' ');
  };
  const nameAll = (...ids: string[]) => ids.map(nameOf).join(' · ');
  const number = (count: number) => formatMailNumber(count, language);
  const included = nameAll(...audience.includeLists, ...audience.includeSegments);
  const excluded = nameAll(...audience.excludeLists, ...audience.excludeSegments);
  return (
    <span className="mail-audience-names">
      {counts && <strong>{t('audiencePeople', { count: number(counts.eligible) })}</strong>}
      {included && <span>{t('audienceTo', { names: included })}</span>}
      {excluded && (
        <span>
          {t('audienceWithout', { names: excluded })}
          {counts && ` (${number(counts.excluded)})`}
        </span>
      )}
    </span>
  );
}
