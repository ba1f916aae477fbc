/*
 * Shows the facts of a person's job and, to those who may manage the directory, the confidential
 * ones and a button to edit them. Empty facts are dropped before the list is drawn. The dialog is
 * mounted only while editing, so each opening starts from the person as last loaded.
 */
import { Pencil } from 'lucide-react';
import { useState } from 'react';
import type { HrDirectory, JobProfile } from '#contracts/people/hr.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { JobProfileDialog } from './job-profile-dialog.tsx';

interface JobProfileCardProps {
  person: JobProfile;
  directory: HrDirectory;
  onChanged(): void;
}

export function JobProfileCard({ person, directory, onChanged }: JobProfileCardProps) {
  const { h, language } = useHrText();
  const [isEditing, setEditing] = useState(false);
  const { employment_type: type, started_on: startedOn } = person;
  // The first three always have a text, if only a dash or a "none" label; an empty location makes
  // its line disappear.
  const shared = [
    { label: h('jobTitle'), text: person.job_title || '—' },
    { label: h('department'), text: person.department_name || h('noDepartment') },
    { label: h('manager'), text: person.manager_name || h('noManager') },
    { label: h('location'), text: person.work_location },
  ];
  // These have no fallback text, so a missing one leaves out its whole line. The start is cut to
  // its first ten characters, the plain day, before it is formatted.
  const confidential = [
    { label: h('employmentType'), text: type && h(`type_${type}`) },
    {
      label: h('startedOn'),
      text: startedOn && formatMediumDate(startedOn.slice(0, 10), language),
    },
    { label: h('employeeNumber'), text: person.employee_number, dir: 'ltr' },
  ];
  // The wider type gives the shared facts an optional dir as well.
  const facts: typeof confidential = directory.canManage ? [...shared, ...confidential] : shared;
  const items = facts
    .filter(({ text }) => text)
    .map(({ label, text, dir }) => ({ label, value: <bdi dir={dir}>{text}</bdi> }));
  const editButton = (
    <Button size="sm" icon={<Pencil />} onClick={() => setEditing(true)}>
      {h('editProfile')}
    </Button>
  );

  return (
    <Card title={h('profile')} action={directory.canManage && editButton}>
      <KeyValueList items={items} />
      {isEditing && (
        <JobProfileDialog
          person={person}
          directory={directory}
          onReload={onChanged}
          onClose={() => setEditing(false)}
        />
      )}
    </Card>
  );
}
