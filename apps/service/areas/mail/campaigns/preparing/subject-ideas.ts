/*
 * Makes subjects and preheaders for a brief from a fixed table of phrases. The topic is cut out of
 * the brief once, then set into the first frames of the table in the language asked for.
 */
import type { Language } from '#contracts/language.ts';
import type { SubjectIdea } from '#contracts/mail/campaigns/campaigns.ts';

type Frame = Record<Language, readonly [subject: string, preheader: string]>;

/** Different reasons to open a mail, each around the matter itself. */
const FRAMES: readonly Frame[] = [
  {
    en: ['{topic}: a first look', 'Before everybody else sees it.'],
    ar: ['{topic}: نظرة أولى', 'قبل أن يراه الجميع.'],
  },
  {
    en: ['What you should know about {topic}', 'It takes a minute to read.'],
    ar: ['ما يهمك عن {topic}', 'قراءة لا تتجاوز دقيقة.'],
  },
  {
    en: ['{topic}, made for you', 'Chosen with you in mind.'],
    ar: ['{topic}، من أجلك', 'اخترناه لك.'],
  },
  {
    en: ['Have you seen {topic}?', 'Here is what is new.'],
    ar: ['هل رأيت {topic}؟', 'إليك الجديد.'],
  },
  {
    en: ['This week: {topic}', 'Three things worth your time.'],
    ar: ['هذا الأسبوع: {topic}', 'ثلاثة أشياء تستحق وقتك.'],
  },
  {
    en: ['{topic} in two minutes', 'The short version, with pictures.'],
    ar: ['{topic} في دقيقتين', 'باختصار وبالصور.'],
  },
  {
    en: ['A note about {topic}', 'From us to you.'],
    ar: ['كلمة عن {topic}', 'منا إليك.'],
  },
  {
    en: ['{topic} starts here', 'Everything in one place.'],
    ar: ['{topic} يبدأ من هنا', 'كل شيء في مكان واحد.'],
  },
];

/** Plays the writing assistant: the same brief always gives the same ideas. */
export function subjectIdeas(brief: string, language: Language, count: number): SubjectIdea[] {
  // Keeps what stands before the first spaced dash, without dots and spaces at its end: "Spring
  // sale. — 20% off" gives "Spring sale". If nothing is left, as with "...", the whole brief is
  // the topic.
  const topic = brief.split(' — ', 1)[0]?.replace(/[.\s]+$/, '') || brief;
  // There are eight frames, so a higher count still gives eight ideas.
  return FRAMES.slice(0, count).map((frame) => {
    const [subject, preheader] = frame[language];
    // The replacement is a function because a plain string would have `$&` in a topic read as a
    // pattern.
    return { subject: subject.replace('{topic}', () => topic), preheader };
  });
}
