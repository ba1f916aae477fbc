import { mimeTypeOf, type UploadBody, uploadNameOf } from '#contracts/uploads.ts';
import { UnreadableFile } from './file-bytes.ts';

/** The download has to begin before its address is released. */
const RELEASE_AFTER_MS = 1000;

/** A file's bytes as Base64, the form in which the service takes uploads. */
export function readAsBase64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onerror = () => reject(new UnreadableFile(file, reader.error));
    // The media type in front may hold commas of its own; Base64 holds none.
    reader.onload = () => resolve(String(reader.result).replace(/^.*,/, ''));
    reader.readAsDataURL(file);
  });
}

export async function uploadBodyOf(file: File): Promise<UploadBody> {
  const base64 = await readAsBase64(file);
  return { name: uploadNameOf(file), mimeType: mimeTypeOf(file.type), base64 };
}

/** Hands a file to the person as a download. */
export function saveFile(name: string, content: Blob): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), RELEASE_AFTER_MS);
}

/** Saves an unread answer of the service, under `name` or else the one that the answer gives. */
export async function saveAnswer(answer: Response, name?: string): Promise<void> {
  const [, plainName] = /filename="([^"]+)"/i.exec(dispositionOf(answer)) ?? [];
  saveFile(name || fileNameOf(answer) || plainName || 'file', await answer.blob());
}

export function fileNameOf(answer: Response): string | undefined {
  const name = /filename\*=UTF-8''([^;]+)/i.exec(dispositionOf(answer))?.[1];
  return name && decodeURIComponent(name);
}

function dispositionOf(answer: Response): string {
  return answer.headers.get('Content-Disposition') ?? '';
}
