type QueryValue = string | number | boolean | null | undefined;

export type Query = Readonly<Record<string, QueryValue>>;

/** A template tag that URI-encodes what it fills in, so that an id stays one path segment. */
export function encoded(texts: TemplateStringsArray, ...parts: (string | number)[]): string {
  return String.raw({ raw: texts }, ...parts.map(encodeURIComponent));
}

/** Drops only absent members: null travels as the text "null". */
export function filterQuery(query: Query): string {
  return queryText(query, (value) => value !== undefined);
}

/** Drops absent, null and empty members; false and 0 are sent. */
export function cleanQuery(query: Query): string {
  return queryText(query, (value) => value !== undefined && value !== null && value !== '');
}

/** Sends only the members that are truthy. */
export function fixedQuery(query: Query): string {
  return queryText(query, Boolean);
}

function queryText(query: Query, isSent: (value: QueryValue) => boolean): string {
  const parameters = new URLSearchParams();
  for (const [name, value] of Object.entries(query)) {
    if (isSent(value)) parameters.append(name, String(value));
  }
  const text = parameters.toString();
  return text && `?${text}`;
}
