import { MERGE_TAGS } from '#contracts/mail/design/merge-tags.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { mergeValuesOf } from '#service/areas/mail/audience/contacts/merge-values.ts';
import { TagFiller } from '#service/areas/mail/design/tag-filler.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** What neither a contact nor the company has would be a blank in everybody's inbox. */
export function canFill(company: CompanyContext, lines: readonly string[]): boolean {
  return unfilledTags(company, lines).length === 0;
}

/** `given` are the names that come with this mail alone. */
export function unfilledTags(
  company: CompanyContext,
  lines: readonly string[],
  given: readonly string[] = [],
): string[] {
  const names = [
    ...MERGE_TAGS,
    ...Object.keys(mergeValuesOf({ email: '' })),
    ...attributesOf(company)
      .all()
      .map(({ key }) => key),
    ...given,
  ];
  const tags = new TagFiller(Object.fromEntries(names.map((name) => [name, name])));
  tags.fillText(lines.join('\n'));
  return [...tags.missing];
}
