import { isolateText } from '#rules/texts/bidi.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { hasCode, isRefusal } from './api-error.ts';
import { knownMarks } from './known-marks.ts';
import { productApi } from './product-api.ts';

/** Any of the ids may stand for them in what is sent. */
export interface OfferedPerson {
  name: string;
  userId?: string | null;
  memberId?: string;
  membershipId?: string;
}

/** A list that people are chosen from. */
export interface PeopleList {
  people(): readonly OfferedPerson[];
  /** Loads it anew, for those who choose from it too. */
  refresh(): Promise<readonly OfferedPerson[]>;
}

const TEXTS = defineTexts({
  left: [
    '{people} have left the company, or have another role now. Choose somebody else.',
    'لم يعد اختيار {people} ممكنًا بسبب مغادرة الشركة أو تغيّر الدور. اختر شخصًا آخر.',
  ],
  left_one: [
    '{people} has left the company, or has another role now. Choose somebody else.',
    'لم يعد اختيار {people} ممكنًا بسبب مغادرة الشركة أو تغيّر الدور. اختر شخصًا آخر.',
  ],
});

const lists = new Set<PeopleList>();
/** Names by ids. Whoever stays chosen is named again, however often that is sent. */
const left = new Map<string, string>();

/** Gives the function that takes it back. */
export function offerPeople(list: PeopleList): () => void {
  productApi.http.explain = findWhoLeft;
  lists.add(list);
  return () => lists.delete(list);
}

/**
 * The service refuses whoever has left since a list was loaded like any other wrong input. Loaded
 * anew, the lists themselves tell who it was.
 */
export async function findWhoLeft(failure: unknown, sent: string): Promise<void> {
  if (!isRefusal(failure) || failure.status === 403 || hasCode(failure, 'VERSION_CONFLICT')) return;
  const ids = new Set(sent.split(/["/]/));
  const isSent = (person: OfferedPerson) => idsOf(person).some((id) => ids.has(id));
  const isOffered = [...lists].some((list) => list.people().some(isSent));
  // Whoever had left may be back.
  if (isOffered || [...ids].some((id) => left.has(id))) await lookAgain();
  const names = [...new Set([...ids].flatMap((id) => left.get(id) ?? []))];
  if (names.length === 0) return;
  failure.explain = (language) =>
    TEXTS.text(language, 'left', { people: joinNames(names, language), n: names.length });
}

async function lookAgain(): Promise<void> {
  const shown = [...lists].filter((list) => list.people().length > 0);
  const compared = await Promise.all(
    shown.map(async (list) => {
      const before = list.people();
      // One that can't be loaded says nothing about anybody.
      const now = await list.refresh().catch(() => before);
      return { before, present: new Set(now.flatMap(idsOf)) };
    }),
  );
  for (const { present } of compared) for (const id of present) left.delete(id);
  for (const { before, present } of compared) {
    for (const person of before) {
      for (const id of idsOf(person)) if (!present.has(id)) left.set(id, nameAmong(before, person));
    }
  }
}

function nameAmong(people: readonly OfferedPerson[], person: OfferedPerson): string {
  const hasNamesake = people.some((other) => other !== person && other.name === person.name);
  const mark =
    hasNamesake &&
    idsOf(person)
      .map((id) => knownMarks().get(id))
      .find(Boolean);
  return mark ? `${person.name} · ${isolateText(mark)}` : person.name;
}

function idsOf({ userId, memberId, membershipId }: OfferedPerson): string[] {
  return [userId, memberId, membershipId].filter((id) => typeof id === 'string');
}
