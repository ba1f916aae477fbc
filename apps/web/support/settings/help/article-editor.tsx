/*
 * Edits a help article in a drawer, either an existing record, an empty one, or a draft prefilled
 * from a knowledge gap. The conversions and checks live in the plain functions of article-forms;
 * this component binds them to the shared record form and turns failed checks into texts. Values
 * flow from the record or gap into the form, through the checks, and out through articleInput on
 * saving.
 */
import {
  ARTICLE_STATUSES,
  type HelpArticle,
  type KnowledgeGap,
} from '#contracts/support/knowledge.ts';
import { ARTICLE_POSITIONS, KNOWLEDGE_LENGTHS } from '#contracts/support/support-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import {
  ChoiceField,
  ContentLanguageField,
  directionOf,
} from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { LongTextField, NumberField, TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem } from '#support/settings/kit/lines.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import {
  articleFormFromGap,
  articleInput,
  articleProblems,
  articleToForm,
  EMPTY_ARTICLE_FORM,
  isReviewDatePassed,
} from './article-forms.ts';

export function HelpArticleEditor(props: RecordFormProps<HelpArticle> & { gap?: KnowledgeGap }) {
  // A record wins over a gap for the starting values; the gap still shows its note and is sent
  // along on saving.
  const { record, gap } = props;
  const { sa } = useSupportAdminText();
  const blank = gap ? articleFormFromGap(gap) : EMPTY_ARTICLE_FORM;
  // The initial values of a new article depend on the gap alone: with one, the title and language
  // are already filled in and the status is published, so the public note shows from the start.
  const form = useRecordForm(props, {
    about: gap?.id,
    calls: useSupportApi().helpArticles,
    initial: record ? articleToForm(record) : blank,
    // articleProblems answers with booleans. Each true becomes a message and each false stays
    // false, which the fields take as no problem. A passed review date is not among the checks: it
    // brings up a warning in the drawer but does not stop a save.
    problemsOf(values) {
      const { title, body, position, reviewBy } = articleProblems(values);
      return {
        title: title && sa('required'),
        body: body && sa('required'),
        position: position && sa('rangeProblem', ARTICLE_POSITIONS),
        reviewBy: reviewBy && sa('dateInvalid'),
      };
    },
    // The gap's id goes out with the article, so a single request both writes the article and
    // names the question it answers.
    bodyOf: (values) => articleInput(values, gap?.id),
  });
  // Most inputs spread field(name). The review date is wired by hand through change, so its
  // problem has to be rendered separately below the date picker.
  const { values, field, change } = form;
  // Title and body follow the direction of the article's chosen language, not that of the admin's
  // interface, and switch as soon as the language field changes.
  const dir = directionOf(values.language);
  return (
    <RecordDrawer title={sa(record ? 'editHelp' : 'newHelp')} size="lg" form={form}>
      {gap && <Callout>{sa('gapAnswerNote')}</Callout>}
      {values.status === 'published' && <Callout tone="warning">{sa('helpPublicNote')}</Callout>}
      <TextField
        label={sa('helpTitle')}
        maxLength={KNOWLEDGE_LENGTHS.title}
        dir={dir}
        data-autofocus
        {...field('title')}
      />
      <LongTextField
        label={sa('helpBody')}
        hint={sa('helpBodyHint', { n: values.body.length })}
        rows={12}
        maxLength={KNOWLEDGE_LENGTHS.body}
        dir={dir}
        {...field('body')}
      />
      <div className="sups-field-row">
        <ContentLanguageField hint={sa('helpLanguageHint')} {...field('language')} />
        <ChoiceField
          label={sa('status')}
          hint={sa('helpStatusHint')}
          choices={ARTICLE_STATUSES}
          nameOf={(status) => sa(`article_${status}`)}
          {...field('status')}
        />
        <NumberField
          label={sa('helpPosition')}
          hint={sa('helpPositionHint')}
          {...field('position')}
        />
      </div>
      <FieldGroup title={sa('helpReviewBy')} note={sa('helpReviewByHint')}>
        <DateSelect
          label={sa('helpReviewBy')}
          value={values.reviewBy}
          onChange={(reviewBy) => change({ reviewBy })}
        />
        <FieldProblem message={form.problems.reviewBy} />
        {isReviewDatePassed(values.reviewBy) && (
          <Callout tone="warning">{sa('helpReviewPassed')}</Callout>
        )}
      </FieldGroup>
    </RecordDrawer>
  );
}
