import { PDFDict, type PDFDocument, PDFNumber } from '@cantoo/pdf-lib';
import { entry, listOf, name } from './pdf-entries.ts';

/** Among an annotation's flags. */
const HIDDEN = 2;

/**
 * Readers offer to switch a plan's layers, and print others than they show. All stay as they are
 * seen on the screen: a signed page must not have another price for whoever presses on it.
 */
export function settleLayers(pdf: PDFDocument): void {
  const { catalog, context } = pdf;
  const layers = entry(catalog, 'OCProperties');
  if (!(layers instanceof PDFDict)) return;
  const usual = entry(layers, 'D');
  const [shown, hidden] = [listOf(entry(usual, 'ON')), listOf(entry(usual, 'OFF'))];
  const startsHidden = entry(usual, 'BaseState') === name('OFF');
  const all = listOf(entry(layers, 'OCGs')).filter((layer) => layer instanceof PDFDict);
  const unseen = all.filter(
    (layer) =>
      hidden.includes(layer) ||
      (startsHidden && !shown.includes(layer)) ||
      entry(entry(entry(layer, 'Usage'), 'View'), 'ViewState') === name('OFF'),
  );
  for (const layer of all) layer.delete(name('Usage'));
  for (const annotation of pdf.getPages().flatMap(({ node }) => listOf(node.Annots())))
    if (annotation instanceof PDFDict && unseen.some((one) => one === entry(annotation, 'OC')))
      annotation.set(name('F'), PDFNumber.of(HIDDEN));
  const named = (some: PDFDict[]) => some.flatMap((layer) => context.getObjectRef(layer) ?? []);
  layers.set(name('D'), context.obj({ OFF: named(unseen), Locked: named(all), Order: [] }));
  layers.delete(name('Configs'));
}
