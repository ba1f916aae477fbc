import type { StoredContent } from '#service/areas/mailbox/threads.ts';
import { pictureTypeOf } from '#service/bytes/pictures.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const EMBEDDED_PICTURE = /^data:image\/(png|gif|jpeg|webp);/i;

/** Tells for each picture's address what to show there, and counts those that are withheld. */
export class MailPictures {
  withheld = 0;
  readonly #company: CompanyContext;
  readonly #content: StoredContent;
  readonly #showsAll: boolean;

  constructor(company: CompanyContext, content: StoredContent, showsAll: boolean) {
    this.#company = company;
    this.#content = content;
    this.#showsAll = showsAll;
  }

  pictureAt = (source: string): string | undefined => {
    if (EMBEDDED_PICTURE.test(source)) return source;
    if (/^(https?:)?\/\//i.test(source) && !this.#showsAll) {
      this.withheld += 1;
      return undefined;
    }
    // An address found in a mail is never fetched: a picture shows only if it came stored with it.
    const stored = this.#content.attachments.find((one) => one.source === source);
    const bytes = stored && this.#company.bytes.read(stored.content);
    const type = bytes && pictureTypeOf(bytes);
    return type ? `data:${type};base64,${bytes.toString('base64')}` : undefined;
  };
}
