/*
 * Joins the file records, their routes, the assistant's skill and the sample data into one area
 * for the service.
 */
import type { Area } from '#service/frame/area.ts';
import { fileHelp } from './file-help.ts';
import { serveFiles } from './file-routes.ts';
import { files, folders } from './files.ts';
import { addSampleFiles } from './sample-files.ts';

export const filesArea: Area = {
  name: 'files',
  recordKinds: [files, folders],
  assistant: fileHelp,
  mount({ company }) {
    serveFiles(company);
  },
  addSample: addSampleFiles,
};
