import { useState } from 'react';
import type { ImportOptions } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { IMPORT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useListsApi } from '#mail/audience/lists/lists-api.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { initialMapping, type Mapping, skippedColumns } from './chosen-mapping.ts';
import { useImportApi } from './import-api.ts';
import { ImportProgress } from './import-progress.tsx';
import { describeImportError, useImportText } from './import-texts.ts';
import { decided, type MailWish, NOTHING_SAID } from './mail-wish.ts';
import type { ImportText } from './reader/import-file.ts';
import { ImportStepSection } from './steps/import-step-section.tsx';
import { MailWishFields } from './steps/mail-wish-fields.tsx';
import { MappingStep } from './steps/mapping-step.tsx';
import { NO_OPTIONS, OptionsStep } from './steps/options-step.tsx';
import { PASTED, UploadStep } from './steps/upload-step.tsx';

const STEPS = ['upload', 'map', 'options'] as const;

/** Still there after a look at another page, until the import is started. */
interface Prepared {
  step: (typeof STEPS)[number];
  upload?: { job: ImportJob; fileName: string };
  mapping: Mapping;
  wish: MailWish;
  options: typeof NO_OPTIONS;
}

const NOTHING: Prepared = { step: 'upload', mapping: {}, wish: NOTHING_SAID, options: NO_OPTIONS };

interface ContactImportWizardProps {
  source: 'file' | 'paste';
  attributes: readonly ContactAttribute[];
  lists: readonly ContactList[];
}

export function ContactImportWizard({ source, attributes, lists }: ContactImportWizardProps) {
  const { t, language } = useImportText();
  const api = useImportApi();
  const listsApi = useListsApi();
  const { run, busy, error, clear } = useAction({ describe: describeImportError });
  const [prepared = NOTHING, setPrepared] = useKeptState<Prepared>(`contact-import/${source}`);
  const change = (changes: Partial<Prepared>) =>
    setPrepared((now = NOTHING) => ({ ...now, ...changes }));
  const [started, setStarted] = useState<Prepared>();
  const { step, upload, mapping, wish, options } = started ?? prepared;
  const [, setPasted] = useKeptState<string>(PASTED);
  const [newLists, setNewLists] = useState<readonly ContactList[]>([]);

  async function send({ csv, fileName }: ImportText) {
    const file = {
      base64: await readAsBase64(new Blob([csv])),
      // What is sent of a workbook is CSV.
      fileName: fileName.slice(0, IMPORT_LENGTHS.fileName).replace(/\.xlsx$/i, '.csv'),
    };
    const onDone = (job: ImportJob) => {
      change({
        step: 'map',
        upload: { job, fileName },
        mapping: initialMapping(job),
        wish: NOTHING_SAID,
      });
    };
    await run(() => api.upload(file), { onDone });
  }

  /** Making a list doesn't tell its id. Of those with its name it is the newest. */
  function chooseNewList(name: string) {
    const onDone = ({ items }: { items: ContactList[] }) => {
      const [made] = items
        .filter((list) => list.name === name)
        .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
      if (!made) return;
      setNewLists((all) => [made, ...all]);
      setPrepared((now = NOTHING) => ({ ...now, options: { ...now.options, listId: made.id } }));
    };
    void run(() => wholeMailList((page) => listsApi.lists({ q: name, ...page })), { onDone });
  }

  function start({ id }: ImportJob) {
    const { consentSource, listId, updateExisting } = options;
    const wantsMail = decided(wish);
    const wanted: ImportOptions = {
      mapping,
      listId: listId || null,
      updateExisting,
      source: 'import',
      ...(consentSource.trim() && { consentSource: consentSource.trim() }),
      ...(wantsMail && { wantsMail }),
    };
    const commit = async () => {
      await api.commit(id, wanted);
      // Also for whoever is on another page by now.
      setStarted(prepared);
      setPrepared(undefined);
      setPasted(undefined);
    };
    void run(commit);
  }

  function goBack(to: 'upload' | 'map') {
    clear();
    change({ step: to });
  }

  const skipped = skippedColumns(mapping);
  if (started && upload) {
    return (
      <ImportProgress
        id={upload.job.id}
        skipped={skipped.filter((column) => column !== wish.column)}
      />
    );
  }
  const isNew = (listId: string) => newLists.some(({ id }) => id === listId);
  const count = (number: number) => formatMailNumber(number, language);
  const sectionOf = (name: (typeof STEPS)[number]) => ({
    number: STEPS.indexOf(name) + 1,
    standing: standingOf(STEPS.indexOf(name), STEPS.indexOf(step)),
  });
  const problem = <InlineError error={error} />;
  return (
    <>
      <ImportStepSection
        {...sectionOf('upload')}
        title={t(source === 'file' ? 'importStep_upload' : 'importStep_paste')}
        summary={
          upload && (
            <>
              <bdi>{upload.fileName}</bdi>
              {` · ${t('importRows', { n: count(upload.job.totalRows ?? 0) })}`}
            </>
          )
        }
        onChange={() => goBack('upload')}
      >
        <UploadStep source={source} busy={busy} problem={problem} onText={send} />
      </ImportStepSection>
      <ImportStepSection
        {...sectionOf('map')}
        title={t('importStep_map')}
        summary={t('importMappedCount', {
          count: count(Object.keys(mapping).length - skipped.length),
        })}
        onChange={() => goBack('map')}
      >
        {upload && (
          <MappingStep
            job={upload.job}
            attributes={attributes}
            mapping={mapping}
            onChange={(chosen) => change({ mapping: chosen })}
            onConfirm={() => change({ step: 'options' })}
          />
        )}
      </ImportStepSection>
      <ImportStepSection {...sectionOf('options')} title={t('importStep_options')}>
        <OptionsStep
          value={options}
          onChange={(chosen) => change({ options: chosen })}
          lists={[...newLists, ...lists.filter(({ id }) => !isNew(id))]}
          onNewList={chooseNewList}
          busy={busy}
          isDecided={!upload?.job.columnAnswers || decided(wish) !== undefined}
          wish={
            upload?.job.columnAnswers && (
              <MailWishFields
                job={upload.job}
                emailColumn={upload.job.columns.find((column) => mapping[column] === 'email')}
                value={wish}
                onChange={(chosen) => change({ wish: chosen })}
              />
            )
          }
          problem={problem}
          onStart={() => upload && start(upload.job)}
        />
      </ImportStepSection>
    </>
  );
}

function standingOf(place: number, current: number): 'done' | 'active' | 'locked' {
  if (place < current) return 'done';
  return place === current ? 'active' : 'locked';
}
