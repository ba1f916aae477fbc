/*
 * Serves the calls with which the design editor lists, saves, renames and removes saved sections.
 * Listing needs `marketing.read` and every change `marketing.update`, and each handler works on
 * the records that its own request leads to.
 */
import { randomUUID } from 'node:crypto';
import { SAVED_SECTION_CALLS } from '#contracts/mail/design/saved-section-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { savedSectionsOf, summaryOf } from './saved-sections.ts';

export function serveDesignEditor({ company }: AreaHost): void {
  const serve = serving(company, SAVED_SECTION_CALLS);
  const editor = requires('marketing.update');

  serve('GET mail/sections', requires('marketing.read'), (c, { input }) => {
    const items = savedSectionsOf(c.var)
      .all()
      .filter(({ name, excerpt }) => matchesQuery([name, excerpt], input.q));
    // Reversing in place is harmless, as `filter` has made a new array.
    return { items: items.reverse() };
  });

  // The summary is spread after the input, so it prevails over sent fields of the same name.
  serve('POST mail/sections', editor, (c, { input }) =>
    savedSectionsOf(c.var).save({
      id: randomUUID(),
      ...input,
      ...summaryOf(input.section),
      version: 1,
    }),
  );

  // Only the name is passed on as a change, with the version the caller sent.
  serve('PUT mail/sections/:id', editor, (c, { id, input: { version, name } }) =>
    savedSectionsOf(c.var).save(revise(savedSectionsOf(c.var).get(id), version, { name })),
  );

  serve('DELETE mail/sections/:id', editor, (c, { id }) => {
    savedSectionsOf(c.var).remove(savedSectionsOf(c.var).get(id).id);
    return { id };
  });
}
