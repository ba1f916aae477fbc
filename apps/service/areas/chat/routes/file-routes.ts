/*
 * Takes in files for a conversation and hands them out again. Both routes check that the caller
 * has a place there before they touch any bytes. An upload only stores the file and answers with
 * its id; a message must name that id before other participants can download it.
 */
import { createMiddleware } from 'hono/factory';
import { z } from 'zod';
import type { UploadedChatFile } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { harmlessFileName, MAX_FILE_NAME_LENGTH } from '#contracts/uploads.ts';
import { placeIn } from '#service/areas/chat/conversations.ts';
import { addChatFile, fileFor } from '#service/areas/chat/rules/chat-files.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { takesBytes } from '#service/frame/request-body.ts';
import type { ServiceEnv } from '#service/frame/route.ts';
import { reads, writes } from './guards.ts';

const CONVERSATION = '/communications/conversations/:id';

/** Mended rather than refused: nobody chose the name that a file has on their disk. */
const FileName = z
  .string()
  .trim()
  .min(1)
  .transform(harmlessFileName)
  // The end is kept, because it tells what kind of file it is.
  .transform((name) => [...name].slice(-MAX_FILE_NAME_LENGTH).join(''));

/**
 * Placed before the body is read on upload, so an outsider is refused without their bytes being
 * taken in. The handlers behind it rely on this check and do not repeat it.
 */
const takesPart = createMiddleware<ServiceEnv>(async (c, next) => {
  placeIn(c.var, c.req.param('id') ?? '');
  await next();
});

export function serveFiles({ company }: AreaHost): void {
  company.post(
    `${CONVERSATION}/files`,
    writes,
    takesPart,
    takesBytes(CHAT_LIMITS.fileBytes),
    (c) => {
      const { upload } = c.var;
      // The name comes from the query, since the body is the file itself. The type is lowercased
      // so that later comparisons need not mind its case.
      const { id, name, mimeType } = addChatFile(c.var, {
        conversationId: c.req.param('id'),
        name: FileName.parse(c.req.query('name')),
        mimeType: upload.type.toLowerCase(),
        content: upload.keep(),
      });
      return c.json({ id, name, mimeType, size: upload.size } satisfies UploadedChatFile);
    },
  );

  company.get(`${CONVERSATION}/attachments/:fileId/download`, reads, takesPart, (c) => {
    const { name, mimeType, content } = fileFor(c.var, c.req.param('id'), c.req.param('fileId'));
    // Inline is a wish only: download still serves types such as image/png as an attachment.
    return download(c, { name, type: mimeType, content, inline: true });
  });
}
