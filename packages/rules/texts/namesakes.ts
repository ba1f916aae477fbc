import { isolateText } from './bidi.ts';
import { foldNames } from './search-matching.ts';

interface Person {
  name: string;
  email?: string | null;
  phone?: string | null;
}

/** Tells of each of these people whether another has the same name. */
export function findNamesakes(people: readonly Person[]): (person: Person) => boolean {
  const counts = new Map<string, number>();
  for (const name of people.map(keyOf)) counts.set(name, (counts.get(name) ?? 0) + 1);
  return (person) => (counts.get(keyOf(person)) ?? 0) > 1;
}

/** What each is called where one of them is chosen: by the name, and namesakes by their mail too. */
export function labelsFor(people: readonly Person[]): (person: Person) => string {
  const hasNamesake = findNamesakes(people);
  return (person) => {
    const note = hasNamesake(person) && (person.email || person.phone);
    return note ? `${person.name} · ${isolateText(note)}` : person.name;
  };
}

const keyOf = ({ name }: Person) => foldNames(name).trim();
