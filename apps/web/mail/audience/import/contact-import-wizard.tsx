/*
 * Takes a contact import through three steps: hand over a file or text, map its columns, choose
 * the options. The first step uploads CSV and gets a job, which the other two work on; the last
 * commits that job, and progress then replaces the steps. Choices live in kept state, the started
 * job in local state. Upload, list lookup and commit go through one action, so they share its busy
 * flag and error.
 */
import { useState } from 'react';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { IMPORT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useAudienceOptions } from '#mail/audience/contacts/use-audience-options.ts';
import { useListsApi } from '#mail/audience/lists/lists-api.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { initialMapping, skippedColumns } from './chosen-mapping.ts';
import { useImportApi } from './import-api.ts';
import { ImportProgress } from './import-progress.tsx';
import { describeImportError, useImportText } from './import-texts.ts';
import { decided, NOTHING_SAID } from './mail-wish.ts';
import { ImportError } from './reader/import-error.ts';
import type { ImportText } from './reader/import-file.ts';
import { ImportStepSection } from './steps/import-step-section.tsx';
import { MappingStep } from './steps/mapping-step.tsx';
import { type ImportChoices, NO_CHOICES, OptionsStep } from './steps/options-step.tsx';
import { FileStep, PASTED, PasteStep } from './steps/upload-step.tsx';

/** Still there after a look at another page, until the import is started. */
interface Prepared extends ImportChoices {
  /**
   * An upload sets 2 and confirming the mapping sets 3; going back sets an earlier one.
   */
  step: 1 | 2 | 3;
  upload?: { job: ImportJob; fileName: string };
}

/**
 * Stands in wherever the kept state is undefined, as it is once an import has been started.
 */
const NOTHING: Prepared = { step: 1, ...NO_CHOICES };

export function ContactImportWizard({ source }: { source: 'file' | 'paste' }) {
  const { t, language } = useImportText();
  const api = useImportApi();
  const listsApi = useListsApi();
  const { attributes, lists, reloadLists } = useAudienceOptions();
  const { run, busy, error, clear } = useAction({ describe: describeImportError });
  // The source is part of the key, so what was prepared from a file and from pasted text is kept
  // apart.
  const [prepared = NOTHING, setPrepared] = useKeptState<Prepared>(`contact-import/${source}`);
  const { step, upload, mapping } = prepared;
  // Merges into the latest state, not the one from the render, so a change made after an awaited
  // call doesn't undo those made meanwhile.
  const change = (changes: Partial<Prepared>) =>
    setPrepared((now = NOTHING) => ({ ...now, ...changes }));
  const [, setPasted] = useKeptState<string>(PASTED);
  const [started, setStarted] = useState<{ id: string; skipped: string[] }>();
  // Derived from the mapping in each render. With five columns of which two are skipped, the
  // summary of step 2 counts 3.
  const skipped = skippedColumns(mapping);

  function send(read: () => Promise<ImportText>) {
    const take = async () => {
      const { csv, fileName } = await read().catch((cause) => {
        // Damaged files fail in many ways, which all mean the same to whoever chose them.
        throw cause instanceof ImportError
          ? cause
          : new ImportError('IMPORT_UNREADABLE', { cause });
      });
      // The Blob turns text into UTF-8 bytes before they are encoded. A file 'People.XLSX' is sent
      // as 'People.csv', while the name returned with the job, which the summary shows, stays as
      // chosen.
      const job = await api.upload({
        base64: await readAsBase64(new Blob([csv])),
        // What is sent of a workbook is CSV.
        fileName: fileName.slice(0, IMPORT_LENGTHS.fileName).replace(/\.xlsx$/i, '.csv'),
      });
      return { job, fileName };
    };
    void run(take, {
      onDone(upload) {
        // Mapping and wish refer to the columns of one upload, so a new upload resets both. Other
        // choices, such as the list, stay.
        change({ step: 2, upload, mapping: initialMapping(upload.job), wish: NOTHING_SAID });
      },
    });
  }

  /** Making a list doesn't tell its id. Of those with its name it is the newest. */
  function chooseNewList(name: string) {
    void run(() => wholeMailList((page) => listsApi.lists({ q: name, ...page })), {
      onDone({ items }) {
        // The search may find more than the exact name, so the name is compared again. Creation
        // times are compared as text, latest first. If no list matches, the chosen one stays, but
        // the options are reloaded all the same.
        const [made] = items
          .filter((list) => list.name === name)
          .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
        if (made) change({ listId: made.id });
        reloadLists();
      },
    });
  }

  function start({ id }: ImportJob) {
    // Choices left open are not sent as empty text: no list becomes null, while a blank consent
    // source or an undecided wish is left out of the request. A column used for the wish is later
    // not reported as skipped, though the mapping skips it.
    const { consentSource, listId, updateExisting, wish } = prepared;
    const wantsMail = decided(wish);
    void run(async () => {
      await api.commit(id, {
        mapping,
        listId: listId || null,
        updateExisting,
        source: 'import',
        ...(consentSource.trim() && { consentSource: consentSource.trim() }),
        ...(wantsMail && { wantsMail }),
      });
      // Also for whoever is on another page by now.
      setStarted({ id, skipped: skipped.filter((column) => column !== wantsMail?.column) });
      // Reached after the commit has succeeded, so a failed start leaves the choices and the
      // pasted text in place for another try.
      setPrepared(undefined);
      setPasted(undefined);
    });
  }

  // Changes nothing but the step, so the mapping and options survive a look back. The error is
  // cleared because it belongs to the attempt left behind.
  function goBack(to: Prepared['step']) {
    clear();
    change({ step: to });
  }

  if (started) return <ImportProgress {...started} />;
  const count = (number: number) => formatMailNumber(number, language);
  const problem = <InlineError error={error} />;
  // Both components take the same props, so one place in the markup serves either source.
  const UploadStep = source === 'file' ? FileStep : PasteStep;
  return (
    <>
      <ImportStepSection
        number={1}
        current={step}
        title={t(source === 'file' ? 'importStep_upload' : 'importStep_paste')}
        summary={
          upload &&
          `${isolateText(upload.fileName)} · ${t('importRows', { n: count(upload.job.totalRows ?? 0) })}`
        }
        onChange={() => goBack(1)}
      >
        <UploadStep busy={busy} onText={send} />
        {problem}
      </ImportStepSection>
      <ImportStepSection
        number={2}
        current={step}
        title={t('importStep_map')}
        summary={t('importMappedCount', {
          count: count(Object.keys(mapping).length - skipped.length),
        })}
        onChange={() => goBack(2)}
      >
        {upload && (
          <MappingStep
            job={upload.job}
            attributes={attributes}
            mapping={mapping}
            onChange={(chosen) => change({ mapping: chosen })}
            onConfirm={() => change({ step: 3 })}
          />
        )}
      </ImportStepSection>
      <ImportStepSection number={3} current={step} title={t('importStep_options')}>
        {upload && (
          <OptionsStep
            job={upload.job}
            value={prepared}
            onChange={change}
            lists={lists}
            onNewList={chooseNewList}
            busy={busy}
            problem={problem}
            onStart={() => start(upload.job)}
          />
        )}
      </ImportStepSection>
    </>
  );
}
