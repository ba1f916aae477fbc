/** What was chosen is a folder, or has been changed or removed since. */
export class UnreadableFile extends Error {
  override readonly name = 'UnreadableFile';
  readonly fileName: string;

  constructor(file: Blob, cause: unknown) {
    super('The browser could not read a file.', { cause });
    this.fileName = file instanceof File ? file.name : '';
  }
}

/** For one that is sent as it is: the browser would give up as if the connection were lost. */
export async function demandReadable(file: Blob): Promise<void> {
  try {
    await file.slice(0, 1).arrayBuffer();
  } catch (failure) {
    throw new UnreadableFile(file, failure);
  }
}

export async function bytesOf(file: Blob): Promise<ArrayBuffer> {
  try {
    return await file.arrayBuffer();
  } catch (failure) {
    throw new UnreadableFile(file, failure);
  }
}
