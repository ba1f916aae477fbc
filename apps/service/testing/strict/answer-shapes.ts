import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { API, type Checker, SymbolFlags, type Type, TypeFlags } from 'typescript/sync';

/** What a type says of a JSON value. Each number in it is the place of another shape. */
export interface Shape {
  fields?: Record<string, Field>;
  /** Of a list's items, or of the values behind keys that the type doesn't name. */
  each?: number;
  /** Of a union of records: the one that fits best. */
  oneOf?: number[];
  /** All that it can be, where the type names them. */
  literals?: unknown[];
  /** A text of a set to which the service may add. */
  isOpen?: true;
}

export interface Field {
  shape: number;
  isOptional?: boolean;
  /** Marked `@ours`: no other service is known to send it. */
  isOurs?: boolean;
}

export interface AnswerShapes {
  shapes: Shape[];
  /** By "GET notes/:id". */
  calls: Record<string, { answer: number; isOurs: boolean; isUnread: boolean }>;
  /** What the service says unasked, by the name of the live frame or the event. */
  told: Record<string, number>;
}

const ANYTHING: Shape = {};
/** The types that list by name what is told, and their files. */
const TOLD = ['ServerPayloads', 'StreamEvents'];
const TOLD_IN = ['office/live.ts', 'stream-events.ts'];

/** Has the compiler read from the contracts what the service sends, which takes it seconds. */
export function readAnswerShapes(root: string): AnswerShapes {
  const folder = join(root, 'packages/contracts');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('-calls.ts') || TOLD_IN.includes(file))
    .map((file) => join(folder, file));
  using compiler = new API({ cwd: root });
  const { options } = compiler.parseConfigFile(join(root, 'tsconfig.json'));
  const { checker } = compiler.createProgram(files, options).getProject();
  const reader = new ShapeReader(checker);
  const calls: AnswerShapes['calls'] = {};
  const told: AnswerShapes['told'] = {};
  for (const file of files) {
    for (const [name, table] of checker.getSymbolOfSourceFile(file)?.getExports() ?? []) {
      if (TOLD.includes(name)) {
        for (const one of checker.getDeclaredTypeOfSymbol(table).getProperties()) {
          told[one.name] = reader.placeOf(checker.getTypeOfSymbol(one));
        }
      }
      if (!name.endsWith('_CALLS')) continue;
      for (const call of checker.getTypeOfSymbol(table).getProperties()) {
        const carrier = checker.getTypeOfSymbol(call).getProperty('answer');
        const carried = carrier && checker.getTypeOfSymbol(carrier).getNonNullableType();
        const answer = carried?.getNumberIndexType();
        if (!answer) throw new Error(`${call.name} names no answer.`);
        calls[call.name] = {
          answer: reader.placeOf(answer),
          isOurs: reader.isOurs(call),
          isUnread: (answer.flags & TypeFlags.Void) !== 0,
        };
      }
    }
  }
  return { shapes: reader.shapes, calls, told };
}

class ShapeReader {
  readonly shapes: Shape[] = [];
  readonly #places = new Map<number, number>();
  readonly #checker: Checker;

  constructor(checker: Checker) {
    this.#checker = checker;
  }

  placeOf(type: Type): number {
    const known = this.#places.get(type.id);
    if (known !== undefined) return known;
    // Before its parts, since a type may contain itself.
    const shape: Shape = {};
    const place = this.shapes.push(shape) - 1;
    this.#places.set(type.id, place);
    Object.assign(shape, this.#read(type));
    return place;
  }

  isOurs(symbol: ReturnType<Type['getProperties']>[number]): boolean {
    return symbol.getJsDocTags(this.#checker).some(({ name }) => name === 'ours');
  }

  #read(type: Type): Shape {
    if (type.isUnionType()) return this.#readUnion(type.getTypes());
    if (type.isLiteralType()) return { literals: [type.value] };
    if (isOpenText(type)) return { isOpen: true };
    if (!(type.flags & (TypeFlags.Object | TypeFlags.Intersection))) return ANYTHING;
    const item = type.getNumberIndexType() ?? type.getStringIndexType();
    const each = item && { each: this.placeOf(item) };
    return this.#checker.isArrayLikeType(type)
      ? { ...each }
      : { fields: this.#readFields(type), ...each };
  }

  #readFields(type: Type): Record<string, Field> {
    const properties = type.getProperties();
    const types = this.#checker.getTypeOfSymbol(properties);
    return Object.fromEntries(
      properties.map((property, index) => {
        const shape = this.placeOf(types[index] as Type);
        const isOptional = (property.flags & SymbolFlags.Optional) !== 0;
        return [property.name, { shape, isOptional, isOurs: isOptional && this.isOurs(property) }];
      }),
    );
  }

  #readUnion(types: readonly Type[]): Shape {
    const set = types.filter(({ flags }) => !(flags & (TypeFlags.Null | TypeFlags.Undefined)));
    if (set.some(isOpenText)) return { isOpen: true };
    const literals = set.flatMap((type) => (type.isLiteralType() ? [type.value] : []));
    return literals.length === set.length
      ? { literals }
      : { oneOf: set.map((type) => this.placeOf(type)) };
  }
}

/** `string & {}` beside the known members keeps these in sight. */
function isOpenText(type: Type): boolean {
  return type.isIntersectionType() && type.getTypes().some(({ flags }) => flags & TypeFlags.String);
}
