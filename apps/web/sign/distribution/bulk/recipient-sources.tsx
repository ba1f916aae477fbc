/*
 * Two ways to fill the recipients of a bulk send: a CSV text, read from a file or typed, and a set
 * of ticked members. Neither component holds the list itself. Each takes the current value from
 * its props and hands a whole new value to `onChange`. A picked file ends up as the same text that
 * can be pasted, so it replaces what the box held and can be edited there.
 */
import { Download, Upload } from 'lucide-react';
import { useState } from 'react';
import { SIGN_ENTERPRISE_LIMITS } from '#contracts/sign/sign-limits.ts';
import { bytesOf } from '#core/browser/file-bytes.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { textOfBytes } from '#rules/reading/text-of-bytes.ts';
import type { ActiveMember } from '#rules/sign/role-rules.ts';
import { sampleList } from '#sign/distribution/distribution-rules.ts';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { downloadBlob } from '#sign/sign-api.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

interface ListSourceProps {
  csv: string;
  onChange(csv: string): void;
  hasTemplate: boolean;
}

export function ListSource({ csv, onChange, hasTemplate }: ListSourceProps) {
  const { t } = useSignEnterpriseText();
  const { run, error } = useSignEnterpriseAction();
  const [isTooLarge, setTooLarge] = useState(false);
  const picker = useFilePicker({
    accept: '.csv,text/csv,text/plain',
    onFiles([file]) {
      // The limit counts bytes, not rows, and a file of exactly that size still fits. Checking
      // before the read keeps a larger file out of memory and leaves the current text as it was.
      const fits = file.size <= SIGN_ENTERPRISE_LIMITS.bulkMaxCsvBytes;
      // Set on each pick, so a file that fits also takes away the notice about an earlier one.
      setTooLarge(!fits);
      if (fits)
        void run(async () => textOfBytes(new Uint8Array(await bytesOf(file))), {
          onDone: onChange,
        });
    },
  });

  // The column for a template field is there only with a template: the header is then
  // `name,email,title,Salary` and the row ends in `Engineer,1000`. Without one, both stop at the
  // title.
  function saveSample() {
    const list = new TextEncoder().encode(sampleList({ withField: hasTemplate }));
    downloadBlob(list, 'velkari-sign-bulk-sample.csv', 'text/csv');
  }

  return (
    <>
      <p className="app-note">{t('csvHelp')}</p>
      <div className="sign-line">
        {picker.input}
        <SecondaryButton size="sm" icon={<Upload />} onClick={picker.open}>
          {t('csvFile')}
        </SecondaryButton>
        <Button size="sm" icon={<Download />} onClick={saveSample}>
          {t('downloadSample')}
        </Button>
      </div>
      <InlineError error={isTooLarge ? { message: t('csvTooLarge') } : error} />
      <Field label={t('csvPaste')}>
        <TextArea
          rows={6}
          dir="ltr"
          spellCheck={false}
          placeholder={sampleList({ withField: false }).trim()}
          value={csv}
          onChange={onChange}
        />
      </Field>
    </>
  );
}

interface PeopleSourceProps {
  members: readonly ActiveMember[];
  userIds: string[];
  onChange(userIds: string[]): void;
}

export function PeopleSource({ members, userIds, onChange }: PeopleSourceProps) {
  const { t } = useSignEnterpriseText();
  const nameOf = useNamesakes(members.map(({ name }) => name));
  // For the lookups below; `userIds` stays the value that is changed, since it keeps the order of
  // ticking.
  const chosen = new Set(userIds);
  // `every` is true for an empty list, so the box for all also asks for at least one member.
  // Ticking it replaces the choice with the ids of all `members`, and unticking it empties the
  // choice. With members a and b and `userIds` [a], ticking b gives [a, b], and the box for all
  // then shows as ticked too.
  return (
    <FieldGroup label={`${t('choosePeople')} · ${t('selected', { n: userIds.length })}`}>
      <CheckField
        label={t('selectAll')}
        checked={members.length > 0 && members.every(({ userId }) => chosen.has(userId))}
        onChange={(isTicked) => onChange(isTicked ? members.map(({ userId }) => userId) : [])}
      />
      <div className="sign-people">
        {members.map(({ userId, name }) => (
          <CheckField
            key={userId}
            label={nameOf(userId, name)}
            checked={chosen.has(userId)}
            onChange={(isTicked) =>
              onChange(isTicked ? [...userIds, userId] : userIds.filter((id) => id !== userId))
            }
          />
        ))}
      </div>
    </FieldGroup>
  );
}
