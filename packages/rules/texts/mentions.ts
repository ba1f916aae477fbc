/** Of these people, those whose "@name" stands in the text. */
export function mentionedIn<Person extends { name: string }>(
  text: string,
  people: readonly Person[],
): Person[] {
  return people.filter(({ name }) => text.includes(`@${name}`));
}
