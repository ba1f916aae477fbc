/*
 * Fills a company with sample folders and files from two tables. The tables are keyed by short
 * words, which sampleId turns into record ids, so files, projects and tests can point at one
 * another by word. Files are stored through addFile, as uploads are, but without the checks on
 * rights that the upload route makes first.
 */
import type { Classification } from '#contracts/files/files.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor } from '#service/sample/people.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { addFile, folders } from './files.ts';

/**
 * The keys are what a sample file gives as its folder; the names are only shown. Renaming a key
 * changes the folder's id.
 */
const FOLDERS = {
  handbook: { name: 'Handbook', daysAgo: 300 },
  contracts: { name: 'Contracts', daysAgo: 280 },
  marina: { name: 'Marina Bay', daysAgo: 60 },
  oasis: { name: 'مجموعة الواحة', daysAgo: 35 },
};

/**
 * Written for people to edit: keys and ages here become ids and an acting member in
 * addSampleFiles.
 */
interface SampleFile {
  name: string;
  mimeType: string;
  /**
   * Text is stored as UTF-8, which is what Buffer.from makes of a string.
   */
  content: string | Buffer;
  /**
   * Acts as the uploader, so this member's name is the one stored with the file.
   */
  by: SampleKey;
  /**
   * May be a fraction: 0.1 is 2 hours and 24 minutes.
   */
  daysAgo: number;
  /**
   * Tied to the keys of FOLDERS, so a misspelt folder fails the type check.
   */
  folder?: keyof typeof FOLDERS;
  /**
   * Plain text that no type checks: it has to match the word a sample project uses for its id.
   */
  project?: string;
  /**
   * Left out, the file is 'internal'.
   */
  classification?: Classification;
}

/**
 * The tests for files rely on 'survey', 'agreement' and 'salaries' and on their classifications,
 * so a change to those three has to be made there too. The budget starts with a byte order mark,
 * by which spreadsheet programs recognise UTF-8 and show the Arabic correctly.
 */
const FILES: Record<string, SampleFile> = {
  welcome: {
    name: 'Your first week.md',
    mimeType: 'text/markdown',
    content: '# Your first week\n\n- Choose your look and a desk\n- Join the Monday site review\n',
    by: 'hr',
    daysAgo: 120,
    folder: 'handbook',
  },
  salaries: {
    name: 'Salary bands.csv',
    mimeType: 'text/csv',
    content: 'Band,From,To\nJunior,3200,4400\nSenior,4800,7200\nLead,7000,9500\n',
    by: 'hr',
    daysAgo: 75,
    folder: 'handbook',
    classification: 'restricted',
  },
  agreement: {
    name: 'Marina Bay design agreement.pdf',
    mimeType: 'application/pdf',
    content: samplePdf(
      'Design agreement',
      'Between Cedar & Palm and Marina Bay Hotels, for the redesign of the lobby.',
      'The fee is paid in three parts: concept, drawings and hand-over.',
    ),
    by: 'sales',
    daysAgo: 58,
    folder: 'contracts',
    project: 'marina',
    classification: 'confidential',
  },
  survey: {
    name: 'Site survey.pdf',
    mimeType: 'application/pdf',
    content: samplePdf('Site survey', 'The lobby measures 24 by 14 m and is 6.2 m high.'),
    by: 'employee',
    daysAgo: 9,
    folder: 'marina',
    project: 'marina',
  },
  minutes: {
    name: 'محضر اجتماع الانطلاق.txt',
    mimeType: 'text/plain',
    content: 'اتُّفق على تسليم المخططات الأولية خلال ثلاثة أسابيع، وعلى زيارة الموقع كل خميس.\n',
    by: 'manager',
    daysAgo: 5,
    folder: 'oasis',
    project: 'oasis',
  },
  budget: {
    name: 'ميزانية الأثاث.csv',
    mimeType: 'text/csv',
    content: '\ufeffالصنف,العدد,السعر\nمكتب,48,420\nكرسي,60,185\nطاولة اجتماعات,4,1900\n',
    by: 'finance',
    daysAgo: 2,
    folder: 'oasis',
    project: 'oasis',
    classification: 'confidential',
  },
  proposal: {
    name: 'Saffron Café proposal.pdf',
    mimeType: 'application/pdf',
    content: samplePdf('Saffron Café: second branch', '42 seats inside and 18 on the terrace.'),
    by: 'sales',
    daysAgo: 1,
    project: 'saffron',
  },
  lighting: {
    name: 'Lobby lighting plan.svg',
    mimeType: 'image/svg+xml',
    content: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 26 16">
  <path d="M11 15H1V1h24v14H15" fill="#f6f1e7" stroke="#333" stroke-width=".2"/>
  <path d="M5 5h17M5 11h17" stroke="#e9a23b" stroke-linecap="round" stroke-dasharray="0 4"/>
</svg>`,
    by: 'manager',
    daysAgo: 0.1,
    folder: 'marina',
    project: 'marina',
  },
};

/**
 * Meant for a company without these records, as the ids are the same on each run.
 */
export function addSampleFiles(company: CompanyContext): void {
  for (const [key, { name, daysAgo }] of Object.entries(FOLDERS)) {
    const actor = sampleActor(company, 'admin', { daysAgo });
    folders.create(actor, { id: sampleId(`folder ${key}`), name, status: 'active' });
  }
  // What is left in fields, namely the name, type and classification, goes to addFile unchanged.
  // The 'survey' entry, for example, is added by 'employee' as of 9 days ago, into 'folder marina'
  // and with a link to 'project marina'.
  for (const [key, { by, daysAgo, content, folder, project, ...fields }] of Object.entries(FILES)) {
    addFile(sampleActor(company, by, { daysAgo }), {
      ...fields,
      id: sampleId(`file ${key}`),
      content: company.bytes.keep(Buffer.from(content)),
      folderId: folder && sampleId(`folder ${folder}`),
      link: project ? { type: 'projects', id: sampleId(`project ${project}`) } : undefined,
    });
  }
}
