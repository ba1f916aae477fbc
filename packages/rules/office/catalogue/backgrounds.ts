/**
 * Lists the pictures that can stand behind an office and turns a choice into a URL. The person's
 * preference and the office's choice are first resolved to one id, which is then looked up in the
 * list to build the address of the full picture or of its thumbnail. Resolving does not check the
 * id; one that is not in the list only drops out at the lookup.
 */
export interface WorldBackground {
  id: string;
  file: string;
  name: string;
  nameAr: string;
}

const FOLDER = '/worlds/backgrounds';

/** The preference of somebody who wants no picture, whatever the office chose. */
export const PLAIN_BACKGROUND = 'plain';

/** In the order of the picker. */
export const WORLD_BACKGROUNDS: readonly WorldBackground[] = [
  {
    id: 'emerald-garden',
    file: 'bg-01-emerald-garden',
    name: 'Emerald garden',
    nameAr: 'حديقة زمردية',
  },
  { id: 'midnight-kari', file: 'bg-02-midnight-kari', name: 'Midnight kari', nameAr: 'ليل كاري' },
  {
    id: 'coastal-lagoon',
    file: 'bg-03-coastal-lagoon',
    name: 'Coastal lagoon',
    nameAr: 'بحيرة ساحلية',
  },
  {
    id: 'misty-mountains',
    file: 'bg-04-misty-mountains',
    name: 'Misty mountains',
    nameAr: 'جبال ضبابية',
  },
  { id: 'arabian-oasis', file: 'bg-05-arabian-oasis', name: 'Arabian oasis', nameAr: 'واحة عربية' },
  {
    id: 'jacaranda-dusk',
    file: 'bg-06-jacaranda-dusk',
    name: 'Jacaranda dusk',
    nameAr: 'غسق الجاكرندا',
  },
  {
    id: 'autumn-courtyard',
    file: 'bg-07-autumn-courtyard',
    name: 'Autumn courtyard',
    nameAr: 'فناء خريفي',
  },
  {
    id: 'urban-blue-hour',
    file: 'bg-08-urban-blue-hour',
    name: 'Urban blue hour',
    nameAr: 'ساعة المدينة الزرقاء',
  },
  {
    id: 'sage-cloudscape',
    file: 'bg-09-sage-cloudscape',
    name: 'Sage cloudscape',
    nameAr: 'غيوم مريمية',
  },
  {
    id: 'copper-charcoal',
    file: 'bg-10-copper-charcoal',
    name: 'Copper and charcoal',
    nameAr: 'نحاسي وفحمي',
  },
];

/** The person's own choice holds over the office's. An id that is not known shows no picture. */
export function resolveBackgroundId(
  preferred: string | null | undefined,
  fallback: string | undefined,
): string | undefined {
  // Null, undefined and an empty string all mean that the person has not chosen.
  if (!preferred) return fallback;
  // The plain choice must not fall through to the office's picture. An unknown preference is
  // returned as it is, so it does not bring back the office's picture either.
  return preferred === PLAIN_BACKGROUND ? undefined : preferred;
}

export function backgroundPictureUrl(id: string | null | undefined): string | undefined {
  const file = fileOf(id);
  // The id "emerald-garden" gives "/worlds/backgrounds/bg-01-emerald-garden.jpg"; without a file
  // the result stays undefined.
  return file && `${FOLDER}/${file}.jpg`;
}

/** Empty for an unknown id. */
export function backgroundThumbUrl(id: string): string {
  const file = fileOf(id);
  return file ? `${FOLDER}/thumbs/${file}.webp` : '';
}

function fileOf(id: string | null | undefined): string | undefined {
  // Null and undefined equal no id, so they end like an unknown one.
  return WORLD_BACKGROUNDS.find((background) => background.id === id)?.file;
}
