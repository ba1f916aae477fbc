/** Of these people, those whose "@name" stands in the text, and not only as the start of a longer one. */
export function mentionedIn<Person extends { name: string }>(
  text: string,
  people: readonly Person[],
): Person[] {
  return people.filter(({ name }) => {
    const longer = people.filter((other) => other.name !== name && other.name.startsWith(name));
    const rest = longer.reduce((left, other) => left.replaceAll(`@${other.name}`, ''), text);
    return rest.includes(`@${name}`);
  });
}
