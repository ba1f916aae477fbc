/**
 * Turns a `Query` into SQL text and bound values for reading `records`, whose fields lie inside a
 * JSON column. Conditions are gathered as clauses that carry their own values and are joined with
 * AND, so placeholders and values stay in the same order. Collection and field names are written
 * into the text with their quotes doubled, while scopes and wanted values are bound. Sorting and
 * paging share one order, so a `Place` taken from one page tells where the next begins.
 */
export type Value = string | number | boolean | null;

/** `from` and `upTo` include their bound, `above` and `below` do not. */
export type Range<Bound = string | number> = {
  [Side in keyof typeof COMPARISONS]?: Bound | undefined;
};

/** Where a record stands in an order: by its field's value, and among equals by its age. */
export type Place = readonly [value: string | number, position: number];

export interface Query {
  fields: Readonly<Record<string, Value | Range | undefined>>;
  orderBy?: string | undefined;
  descending?: boolean | undefined;
  limit?: number | undefined;
  after?: Place | undefined;
}

type Clause = [sql: string, ...values: Value[]];

const COMPARISONS = { from: '>=', above: '>', upTo: '<=', below: '<' } as const;

/** Names are written out, not bound: SQLite uses an index only for the very same expression. */
export function indexSql(collection: string, fields: readonly string[]): string {
  return `CREATE INDEX IF NOT EXISTS ${quoted(`${collection} by ${fields.join(', ')}`)}
    ON records (collection, scope, ${fields.map(fieldSql).join(', ')})
    WHERE collection = ${quoted(collection)}`;
}

export function matchingSql(collection: string, scope: string, query: Query) {
  const clauses: Clause[] = [
    [`collection = ${quoted(collection)} AND scope = ?`, scope],
    ...Object.entries(query.fields).flatMap(([name, wanted]) => conditions(name, wanted)),
    ...beyondPlace(query),
  ];
  const values = clauses.flatMap(([, ...bound]) => bound);
  return {
    sql: `FROM records WHERE ${clauses.map(([sql]) => sql).join(' AND ')}`,
    // SQLite reads JSON's true and false as 1 and 0.
    values: values.map((value) => (typeof value === 'boolean' ? Number(value) : value)),
  };
}

export function orderSql({ orderBy, descending }: Query): string {
  // Equal values are told apart by `position`, which is unique, so the order is total and a page
  // can end between equals.
  const keys = orderBy ? [fieldSql(orderBy), 'position'] : ['position'];
  return `ORDER BY ${keys.map((key) => (descending ? `${key} DESC` : key)).join(', ')}`;
}

function conditions(name: string, wanted: Value | Range | undefined): Clause[] {
  if (wanted === undefined) return [];
  // `IS` also matches null, where `=` would find nothing. A field that the JSON lacks reads as
  // null too, so asking for null finds both.
  if (wanted === null || typeof wanted !== 'object') return [[`${fieldSql(name)} IS ?`, wanted]];
  return Object.entries(COMPARISONS).flatMap(([side, comparison]): Clause[] => {
    const bound = wanted[side as keyof Range];
    return bound === undefined ? [] : [[`${fieldSql(name)} ${comparison} ?`, bound]];
  });
}

function beyondPlace({ after, orderBy, descending }: Query): Clause[] {
  if (!after || !orderBy) return [];
  const [value, position] = after;
  const field = fieldSql(orderBy);
  const beyond = descending ? '<' : '>';
  // The first clause is a plain range that an index can serve; the second drops the equals already
  // passed. Ascending after [9, 3], a 9 at position 2 goes, a 9 at position 4 stays, and so does
  // any 10.
  return [
    [`${field} ${beyond}= ?`, value],
    [`(${field} ${beyond} ? OR position ${beyond} ?)`, value, position],
  ];
}

function fieldSql(name: string): string {
  return `(json ->> ${quoted(name)})`;
}

function quoted(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}
