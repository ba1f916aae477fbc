/*
 * Describes the general channel, four titled channels and two groups as scripts, collected in one
 * exported object. Each script is data: who takes part, what was said how many hours ago, and
 * which extras hang on a line. Some extras depend on position, since a quote or a thread reply
 * finds its target among the lines before it, so the order of the lines matters as much as their
 * text. File contents are wrapped in functions and come into being when the code that reads the
 * script calls them.
 */
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { swatchPicture } from '#service/sample/swatch-picture.ts';
import { chimeRecording } from './chime-recording.ts';
import type { SampleFile, Script } from './sample-script.ts';

/**
 * The colours come as one string and are split at single spaces, so 'efe6d8 d9b99b' becomes two
 * arguments. A doubled space would pass an empty colour on to `swatchPicture`.
 */
const picture = (name: string, colours: string): SampleFile => ({
  name,
  mimeType: 'image/png',
  content: swatchPicture(...colours.split(' ')),
});

/**
 * With no `room` and an empty `people`, this script stands for the general channel; a name in
 * `people` would change that meaning. The three replies at 97.8, 97.5 and 97.4 all belong to the
 * line at 98, the last one outside a thread. Votes are positions in `options`, counted from 0:
 * here option 0 gets two votes, option 1 three and option 2 one. With `readHoursAgo` at 3, the
 * lines at 2.5, 2.4 and 0.8 are unread.
 */
const general: Script = {
  people: [],
  readHoursAgo: 3,
  lines: [
    [
      170,
      'hr',
      'أهلًا بكم في القناة العامة. هنا إعلانات الشركة وكل ما يهم الفريق.',
      { reactions: { '👍': ['owner', 'employee', 'sales'] } },
    ],
    [
      169,
      'admin',
      '*Good to know*\n- Site reviews are on Mondays at 9:30\n- Samples go on the long table, _not_ in the kitchen\n- Expenses are due by the 25th',
      { pinned: true },
    ],
    [
      122,
      'sales',
      'وقّعنا اليوم عقد الفرع الثاني لمقهى الزعفران 🎉',
      { reactions: { '🎉': ['owner', 'manager', 'finance', 'support'], '❤️': ['hr'] } },
    ],
    [
      121.9,
      'owner',
      'Wonderful news. Thank you, everyone who worked on the pitch.',
      { quotes: true },
    ],
    [121.8, 'employee', '👏👏'],
    [98, 'support', 'Has anybody seen the laser measure? It is not in its case.'],
    [
      97.8,
      'employee',
      'It is in my car, sorry. Back on the shelf after lunch.',
      { inThread: true },
    ],
    [97.5, 'manager', 'I need it at three, so leave it on my desk instead.', { inThread: true }],
    [97.4, 'employee', 'Will do.', { inThread: true }],
    [
      75,
      'finance',
      'The books for this month close on Thursday. Please hand in your receipts by Wednesday noon.',
      { priority: 'important', savedBy: ['employee'] },
    ],
    [74, 'employee', 'Does that include the taxi to the Marina site?'],
    [73.9, 'finance', 'Yes, anything with a receipt.', { quotes: true, edited: true }],
    [52, 'support', 'Wrong chat, sorry', { deletedBy: 'support' }],
    [
      50,
      'hr',
      '',
      {
        poll: {
          question: 'Where shall we go for the team lunch?',
          options: ['Saffron Café', 'المطعم اللبناني', 'A picnic by the creek'],
        },
        votes: { manager: [0], employee: [1], sales: [1], finance: [0], support: [1], hr: [2] },
      },
    ],
    [49, 'sales', 'صوتي للمطعم اللبناني، التبولة عندهم لا تُقاوَم'],
    [
      48.9,
      'finance',
      'The client is a café. I am only saying.',
      { reactions: { '😂': ['sales', 'employee', 'owner'] } },
    ],
    [
      28,
      'manager',
      'A good read on lighting for hotel lobbies: https://journal.example/lobby-lighting',
    ],
    [
      27,
      'owner',
      '> Light the walls and the faces, and the floor will look after itself.\nThat is going on the studio wall.',
    ],
    [
      25,
      'admin',
      'The building turns the power off tomorrow from 7 to 8. Save your work and shut down before you leave.',
      { priority: 'urgent', ackedBy: ['manager', 'finance', 'hr', 'sales'] },
    ],
    [
      5,
      'admin',
      'Power is back, and so is the plotter.',
      { reactions: { '🙏': ['employee', 'manager'] } },
    ],
    [
      2.5,
      'hr',
      'Please welcome @Hana Saleh, who joins the design team today!',
      { mentions: ['newcomer'], reactions: { '👋': ['manager', 'sales', 'support'] } },
    ],
    [2.4, 'sales', 'أهلًا وسهلًا يا هناء، نوّرتِ الفريق 🌿'],
    [0.8, 'support', 'There are dates and coffee in the kitchen, from a happy customer.'],
  ],
};

/**
 * The manager comes first in `people` and so began the channel. The mention of the owner at 1.5 is
 * older than the read mark of 1 and counts as read; the line at 0.5 does not. Stars belong to a
 * person's seat, so two people have this channel starred and the others do not.
 */
const marina: Script = {
  room: {
    kind: 'channel',
    title: 'Marina Bay lobby',
    visibility: 'public',
    topic: 'Drawings, samples and site news',
    description: 'The redesign of the lobby for Marina Bay Hotels, from concept to hand-over.',
  },
  people: ['manager', 'owner', 'admin', 'employee', 'sales'],
  readHoursAgo: 1,
  seats: { owner: { starred: true }, employee: { starred: true } },
  lines: [
    [
      216,
      'employee',
      'The survey is done. The ceiling is 12 cm lower than on the old drawings.',
      {
        pinned: true,
        // A function instead of a ready list, so the PDF is not built when this module loads. Each
        // call builds the file again.
        files: () => [
          {
            name: 'Site survey.pdf',
            mimeType: 'application/pdf',
            content: samplePdf('Site survey', 'Marina Bay Hotels, lobby. Clear height 4.08 m.'),
          },
        ],
      },
    ],
    [
      215,
      'manager',
      'Then the order is:\n1. Lower the pendants\n2. Check the sprinkler heads\n3. Redraw section B',
    ],
    [
      47,
      'employee',
      'Two palettes for the lounge, warm and cool.',
      {
        // Both pictures belong to one message. The replies at 46.5 and 46 hang on this line, so a
        // new line outside a thread put between them would take over the replies after it.
        files: () => [
          picture('Palette warm.png', 'efe6d8 d9b99b b9785a 7a4e3a 3f4a3c'),
          picture('Palette cool.png', 'eef1ef c3d1cd 7fa39c 3e6a6b 24343d'),
        ],
        reactions: { '❤️': ['owner', 'sales'] },
      },
    ],
    [46.5, 'owner', 'The warm one. It will look right at night too.', { inThread: true }],
    [46, 'sales', 'العميل يميل إلى الألوان الدافئة أيضًا.', { inThread: true }],
    [
      21,
      'employee',
      'The marble supplier is closed until Monday, so the samples come ~this week~ next week.',
    ],
    [
      20,
      'admin',
      'The drawings are now in `Marina/04-Issued`. Please name new ones like this:\n```\nMB-LOBBY-A-201-rev3.pdf\n```',
      { savedBy: ['manager'] },
    ],
    [
      1.5,
      'manager',
      '@Layla Haddad the lighting plan is ready for you. The contractor needs it tomorrow.',
      { mentions: ['owner'] },
    ],
    [0.5, 'employee', 'The electrician can come on Tuesday morning.'],
  ],
};

/**
 * The poll sets `multiple`, which is why a person may hold more than one position: the votes [0,
 * 2], [2] and [1, 2] give options 0 and 1 one vote each and option 2 three. The line at 3.2 falls
 * after the read mark of 4, so the mention of finance is still unread.
 */
const oasis: Script = {
  room: {
    kind: 'channel',
    title: 'مشروع الواحة',
    visibility: 'public',
    topic: 'تجهيز المقر الجديد لمجموعة الواحة',
  },
  people: ['sales', 'owner', 'manager', 'employee', 'finance'],
  readHoursAgo: 4,
  lines: [
    [
      72,
      'sales',
      'اجتمعت بالعميل صباح اليوم. *أهم الملاحظات:*\n- قاعة اجتماعات إضافية في الطابق الثاني\n- لوحات إرشادية بالعربية والإنجليزية',
    ],
    [
      71,
      'employee',
      'سأبدأ بتصاميم اللوحات هذا الأسبوع.',
      { quotes: true, reactions: { '👍': ['sales'] } },
    ],
    [
      30,
      'sales',
      '',
      {
        poll: {
          question: 'أي الأيام تناسبكم لزيارة الموقع؟',
          options: ['الاثنين', 'الثلاثاء', 'الخميس'],
          multiple: true,
          anonymous: true,
        },
        votes: { manager: [0, 2], employee: [2], sales: [1, 2] },
      },
    ],
    [
      3.2,
      'sales',
      '@Daniel Okafor العميل ينتظر الأرقام النهائية قبل يوم الخميس.',
      { mentions: ['finance'], priority: 'important' },
    ],
  ],
};

/**
 * Both lines are older than the read mark of 6, so nothing here is unread. The `scheduled` message
 * stands apart from `lines` because it has not been sent: it names its writer first, then the
 * text.
 */
const leads: Script = {
  room: {
    kind: 'channel',
    title: 'Leads',
    visibility: 'private',
    topic: 'Hiring, budgets and plans',
  },
  people: ['owner', 'admin', 'manager', 'finance', 'hr'],
  readHoursAgo: 6,
  scheduled: [
    'owner',
    'Good morning. Please bring your numbers for next quarter to today’s meeting.',
  ],
  lines: [
    [
      54,
      'finance',
      'The forecast for next quarter. We can afford one more designer.',
      {
        reminds: 'owner',
        // The content must be a Buffer, as for other sample files, so the text is converted here.
        // Rows are parted by newlines and columns by commas; a comma inside a value would need
        // quoting.
        files: () => [
          {
            name: 'Forecast.csv',
            mimeType: 'text/csv',
            content: Buffer.from(
              'Month,Income,Costs\n1,84000,61000\n2,91000,63500\n3,97500,69000\n',
            ),
          },
        ],
      },
    ],
    [53, 'hr', 'سأجهّز الإعلان الوظيفي وأرسله إليكم للمراجعة.'],
  ],
};

/**
 * The second line is written by support but deleted by the employee, who began the channel. That
 * differs from the deleted line in the general channel, where the writer and the remover are the
 * same person.
 */
const inspiration: Script = {
  room: {
    kind: 'channel',
    title: 'Inspiration',
    visibility: 'public',
    topic: 'Things we saw and liked',
  },
  people: ['employee', 'support', 'sales'],
  readHoursAgo: 1,
  lines: [
    [
      140,
      'employee',
      'The colours of the old souk at sunset.',
      { files: () => [picture('Souk.png', 'f6d9a8 e8a15c c4593a 7c3444 2f2a48')] },
    ],
    [139, 'support', 'A client’s address, pasted by mistake', { deletedBy: 'employee' }],
  ],
};

/**
 * A group's `room` gives just its kind and title here. In the line at 26, sales is the sender and
 * support the one it was forwarded from, so the two roles must not be swapped.
 */
const saffron: Script = {
  room: { kind: 'group', title: 'Saffron Café opening' },
  people: ['manager', 'owner', 'employee', 'sales', 'support'],
  readHoursAgo: 2,
  lines: [
    [
      26,
      'sales',
      'We would like the terrace to seat 24, with room for a pram.',
      { forwardedFrom: 'support' },
    ],
    [25.5, 'manager', 'That fits, if the planters move to the edge.'],
    [6.1, 'employee', 'I recorded the door chime that they chose. Have a listen.'],
    [
      6,
      'employee',
      '',
      {
        // `content` is required but not written out, so the spread of `chimeRecording` has to
        // supply it, and may add `voice`. Being last, the spread would also win over `name` and
        // `mimeType` if it carried them.
        files: () => [
          {
            name: 'Voice message.wav',
            mimeType: 'audio/wav',
            ...chimeRecording(523, 659, 784, 659, 587, 784, 523),
          },
        ],
      },
    ],
  ],
};

/**
 * The single line is 900 hours old, about 37 days, and well past the read mark of 100, so this is
 * a quiet group with nothing unread.
 */
const retreat: Script = {
  room: { kind: 'group', title: 'Winter retreat' },
  people: ['hr', 'owner', 'admin', 'manager'],
  readHoursAgo: 100,
  lines: [[900, 'hr', 'Thank you all. The photos are in the handbook folder.']],
};

/**
 * The constants' names become the keys, so renaming one also renames the key that importers use.
 */
export const SAMPLE_ROOMS = { general, marina, oasis, leads, inspiration, saffron, retreat };
