/*
 * Small visual marks for files and folders: a type icon, a classification chip, a folder name and
 * an age. The kind and the confidentiality are worked out by the file rules; the tables here only
 * give them a look.
 */
import {
  File,
  FileArchive,
  FileImage,
  FilePlay,
  FileSpreadsheet,
  FileText,
  Folder,
  Lock,
  type LucideIcon,
} from 'lucide-react';
import type { CompanyFile } from '#contracts/files/files.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useWords } from '#core/texts/use-texts.ts';
import { type FileKind, fileAge, fileKind, isConfidential } from './file-rules.ts';
import { FILES_TEXTS, useFilesText } from './files-texts.ts';
import './file-marks.css';

/**
 * Typed over every `FileKind`, so a new kind does not compile until it has an icon and a tone. PDF
 * and document share an icon and differ by tone alone.
 */
const KIND_LOOKS: Record<FileKind, { Icon: LucideIcon; tone: Tone }> = {
  pdf: { Icon: FileText, tone: 'danger' },
  doc: { Icon: FileText, tone: 'info' },
  sheet: { Icon: FileSpreadsheet, tone: 'success' },
  image: { Icon: FileImage, tone: 'purple' },
  media: { Icon: FilePlay, tone: 'teal' },
  archive: { Icon: FileArchive, tone: 'warning' },
  other: { Icon: File, tone: 'muted' },
};

/**
 * Keyed by plain string: a classification not listed has no tone, and the chip is drawn without
 * one.
 */
const CLASS_TONES: Readonly<Record<string, Tone>> = {
  confidential: 'warning',
  restricted: 'danger',
};

export function FileIcon({ file, size }: { file: CompanyFile; size?: 'lg' }) {
  const { Icon, tone } = KIND_LOOKS[fileKind(file)];
  return (
    <span className="fl-icon" data-tone={tone} data-size={size}>
      <Icon />
    </span>
  );
}

export function ClassificationChip({ file }: { file: CompanyFile }) {
  // Looks up the text by prefix and classification, so 'restricted' is asked for under 'class_'.
  // The lock follows `isConfidential`, not the tone table.
  const word = useWords(FILES_TEXTS);
  return (
    <Chip tone={CLASS_TONES[file.classification]} className="fl-class">
      {isConfidential(file) && <Lock />}
      {word('class_', file.classification)}
    </Chip>
  );
}

export function FolderName({ name }: { name: string }) {
  return (
    <span className="fl-folder-name">
      <Folder />
      <bdi>{name}</bdi>
    </span>
  );
}

export function Age({ time }: { time: string }) {
  const f = useFilesText();
  const language = useLanguage();
  // The exact time stays in `dateTime` for machines, while readers see the age in their language.
  return <time dateTime={time}>{fileAge(time, language, f('flJustNow'))}</time>;
}
