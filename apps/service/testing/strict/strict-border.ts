import { ZodObject, type ZodType } from 'zod';
import { OWN_CODES } from '#contracts/own-codes.ts';
import { invalid, Refusal } from '#service/frame/refusals.ts';
import type { Border } from '#service/frame/route.ts';
import type { AnswerShapes, Field, Shape } from './answer-shapes.ts';

/**
 * "specified" answers as any service that keeps to the contracts: without what only ours adds, and
 * by nothing where only the success counts. The others answer such a call by an empty object.
 * "bare" also leaves out every optional field and whatever is null, and takes unheard-of members
 * of open sets. "nulls" has null in place of every optional field, as some services store it.
 */
export type Strictness = 'specified' | 'bare' | 'nulls';

const UNHEARD_OF = 'unheard_of';

/**
 * Without a strictness, a value only loses what no other service is known to send. So it is with
 * frames and events: where a change is told, null says something else than a field left out.
 */
function cutterOf(shapes: readonly Shape[], strictness?: Strictness) {
  const isBare = strictness === 'bare';
  const hasNulls = strictness === 'nulls';

  function cut(place: number, value: unknown): unknown {
    const { isOpen, oneOf, fields, each } = shapes[place] ?? {};
    if (isOpen && isBare && typeof value === 'string') return UNHEARD_OF;
    if (typeof value !== 'object' || value === null) return value;
    if (oneOf) return cut(bestOf(oneOf, value), value);
    if (Array.isArray(value)) {
      return each === undefined ? value : value.map((item) => cut(each, item));
    }
    if (!fields) return value;
    const fieldOf = (name: string): Field | undefined =>
      Object.hasOwn(fields, name) ? fields[name] : each === undefined ? each : { shape: each };
    const unset = hasNulls && Object.fromEntries(Object.keys(fields).map((name) => [name, null]));
    return Object.fromEntries(
      Object.entries({ ...unset, ...value }).flatMap(([name, part]) => {
        const field = fieldOf(name);
        if (!field || field.isOurs) return [];
        if (hasNulls && field.isOptional) return [[name, null]];
        const isSpare = isBare
          ? field.isOptional || part === null
          : strictness && field.isOptional && part === null;
        return isSpare ? [] : [[name, cut(field.shape, part)]];
      }),
    );
  }

  function bestOf(places: readonly number[], value: object): number {
    const fits = places.map((place) => fitOf(shapes[place] ?? {}, value));
    return places[fits.indexOf(Math.max(...fits))] ?? 0;
  }

  /** How many fields it has of the shape; below zero when one is missing or tells another kind. */
  function fitOf({ fields, each }: Shape, value: object): number {
    if (Array.isArray(value)) return each !== undefined && !fields ? 1 : -1;
    const given = new Map(Object.entries(value).filter(([, part]) => part !== undefined));
    const isAmiss = Object.entries(fields ?? {}).some(([name, { shape, isOptional }]) => {
      const literals = shapes[shape]?.literals;
      return given.has(name) ? literals && !literals.includes(given.get(name)) : !isOptional;
    });
    return isAmiss ? -1 : Object.keys(fields ?? {}).filter((name) => given.has(name)).length;
  }

  return cut;
}

/** Holds both sides to the contracts, so that the page relies on nothing that only ours does. */
export function strictBorder(
  { shapes, calls, told }: AnswerShapes,
  strictness: Strictness,
): Border {
  const [cutAnswer, cutTold] = [cutterOf(shapes, strictness), cutterOf(shapes)];
  return {
    take(route, schema, sent) {
      if (calls[route]?.isOurs) {
        throw new Refusal(404, 'NOT_FOUND', `${route} is marked @ours: no other service has it.`);
      }
      const known = withoutOurs(schema, sent);
      const understood = schema?.safeParse(known);
      const surplus = understood?.success !== false && surplusOf(known, understood?.data);
      if (surplus) throw invalid(`${route} takes no "${surplus}".`);
      return known;
    },
    give(route, answer) {
      if (calls[route]?.isUnread) return strictness === 'specified' ? undefined : {};
      return cutAnswer(calls[route]?.answer ?? -1, answer);
    },
    refuse(failure) {
      const isOurs = failure instanceof Refusal && OWN_CODES.has(failure.code);
      return isOurs ? new Refusal(failure.status, 'REFUSED', failure.message) : failure;
    },
    tell: (name, payload) => cutTold(told[name] ?? -1, payload) as object,
  };
}

/** Fields whose schema has the `ours` mark: another service passes them by. */
function withoutOurs(schema: ZodType | undefined, sent: unknown): unknown {
  if (!(schema instanceof ZodObject) || !isRecord(sent)) return sent;
  const shape: Record<string, ZodType | undefined> = schema.shape;
  return Object.fromEntries(Object.entries(sent).filter(([name]) => !shape[name]?.meta()?.ours));
}

/** The first field that was sent and is not in the schema, which drops what it doesn't name. */
function surplusOf(sent: unknown, understood: unknown): string | undefined {
  if (!isRecord(sent)) return undefined;
  for (const [name, part] of Object.entries(sent)) {
    if (!isRecord(understood) || !Object.hasOwn(understood, name)) return name;
    const inside = isRecord(understood[name]) && surplusOf(part, understood[name]);
    if (inside) return `${name}.${inside}`;
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}
