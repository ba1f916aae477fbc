import { writePublicFile } from '#content/shared/public-folder.ts';
import { templateUrl } from '#world/model/catalogue/templates.ts';
import { drawUpTemplate, PLANNED, templateText } from './templates.ts';

export async function make(): Promise<void> {
  for (const id of PLANNED)
    await writePublicFile(templateUrl(id), templateText(drawUpTemplate(id)));
}
