import { describeIssues } from '#rules/office/format/world-codec.ts';
import { worldDocumentSchema } from '#rules/office/format/world-validation.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import type { WorldCharacter, WorldDocument } from '#rules/office/world-document.ts';
import { EditHistory } from './edit-history.ts';

/**
 * The single owner of the shown office: the published document and, in build mode, a draft.
 * Documents are copied on their way in and out. Inside, they are replaced and never changed, so
 * draft, publication and history can share them.
 */
export class OfficeDocument {
  readonly history = new EditHistory();
  readonly #onChange: (document: WorldDocument) => void;
  #published: WorldDocument;
  #draft: WorldDocument | undefined;
  #isBuilding = false;

  constructor(initial: WorldDocument, onChange: (document: WorldDocument) => void) {
    this.#published = deepCopy(initial);
    this.#onChange = onChange;
  }

  /** Only for reading, as often as the pointer moves. To keep or change it, take a `snapshot`. */
  get current(): Readonly<WorldDocument> {
    return this.#isBuilding && this.#draft ? this.#draft : this.#published;
  }

  get inBuildMode(): boolean {
    return this.#isBuilding;
  }

  get published(): Readonly<WorldDocument> {
    return this.#published;
  }

  /** Also after every edit was taken back. */
  get isAsPublished(): boolean {
    return this.current === this.#published;
  }

  get publishedVersion(): number {
    return this.#published.version;
  }

  snapshot(): WorldDocument {
    return deepCopy(this.current);
  }

  open(document: WorldDocument): void {
    this.#published = validatedCopy(document);
    this.#isBuilding = false;
    this.#startAfresh(undefined);
  }

  /** Without an argument it resumes the draft that `exit` left. */
  begin(draft?: WorldDocument): void {
    this.#isBuilding = true;
    this.#startAfresh(draft ? deepCopy(draft) : (this.#draft ?? this.#published));
  }

  exit(): void {
    this.#isBuilding = false;
    this.#notify();
  }

  /** One undo step. When the mutator throws or its result is invalid, nothing has happened. */
  edit(mutate: (draft: WorldDocument) => void): void {
    const before = this.#draft;
    if (!this.#isBuilding || !before) throw new Error('Office edits require Build mode.');
    const working = deepCopy(before);
    mutate(working);
    const after = validatedCopy(working);
    this.history.execute({
      execute: () => this.#install(after),
      undo: () => this.#install(before),
    });
  }

  replaceDraft(document: WorldDocument): void {
    const draft = validatedCopy(document);
    this.#isBuilding = true;
    this.#startAfresh(draft);
  }

  publish(document: WorldDocument): void {
    this.#published = deepCopy(document);
    this.#startAfresh(this.#published);
  }

  /** A person's look is no office edit: it needs no build mode and makes no undo step. */
  setCharacter(character: WorldCharacter): void {
    const copy = deepCopy(character);
    const withCharacter = (document: WorldDocument): WorldDocument => ({
      ...document,
      characters: [...document.characters.filter(({ id }) => id !== copy.id), copy],
    });
    this.#published = withCharacter(this.#published);
    this.#install(this.#draft && withCharacter(this.#draft));
  }

  #startAfresh(draft: WorldDocument | undefined): void {
    this.history.clear();
    this.#install(draft);
  }

  #install(draft: WorldDocument | undefined): void {
    this.#draft = draft;
    this.#notify();
  }

  #notify(): void {
    this.#onChange(this.snapshot());
  }
}

function validatedCopy(document: WorldDocument): WorldDocument {
  const result = worldDocumentSchema.safeParse(document);
  if (result.success) return result.data;
  // The message becomes a notice, and the library's own is a dump of JSON.
  result.error.message = describeIssues(result.error.issues);
  throw result.error;
}
