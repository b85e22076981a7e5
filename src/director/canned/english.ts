/*
 * Supplies the English wording that the director falls back on for narration, hooks, offers and
 * on-screen labels. cannedTextsFor hands it out for every language but vi-VN, so a film in a third
 * language gets these sentences too, while cannedLabelsFor gives out the labels here for en-US
 * alone. Sentences with a subject are still templates: the placeholder stays in them until
 * withSubject fills or removes it. isCanned reads the same commentary, sales beats and missing
 * line to recognise text written for any story, so changing a sentence also changes what is
 * recognised.
 */
import { type CannedTexts, SUBJECT } from './texts.ts'

/**
 * Keep a colon and one space right before the placeholder, and use it once in a sentence. With the
 * subject "Rain in Hue!" withSubject strips the end mark and gives "Let's follow this story: Rain
 * in Hue."; without a subject it cuts out colon, space and placeholder, leaving "Let's follow this
 * story." A sentence must not begin with the placeholder either: isCanned searches for the part
 * before it, and an empty part is found in every line. The style keys are plain strings, so the
 * compiler doesn't notice one that is missing or misspelt in either map.
 */
export const ENGLISH_TEXTS: CannedTexts = {
  commentary: new Map([
    [
      'news',
      [
        `Let's follow this story: ${SUBJECT}.`,
        'Consider the wider setting of this story.',
        'Every picture adds another piece to the story.',
        'Put the details side by side and the picture becomes clearer.',
        'What is still unclear has to wait for confirmation.',
        'Check the official sources before you share it.',
      ],
    ],
    [
      'humorous',
      [
        `This one is too good to scroll past: ${SUBJECT}.`,
        'Stay calm, good stories never show everything at once.',
        'The more you watch, the better life writes its own script.',
        'Guess what comes next and give yourself a round of applause.',
        'Anyone still keeping a straight face deserves some respect.',
        'Have a little laugh, it makes the day lighter.',
      ],
    ],
    [
      'serious',
      [
        `This is a story to weigh with care: ${SUBJECT}.`,
        'What matters is understanding why things happen the way they do.',
        'Each detail only makes sense within the wider context.',
        'The same event can teach each of us something different.',
        'A hasty conclusion easily misses the heart of the matter.',
        'Stay fair, and the whole story becomes easier to understand.',
      ],
    ],
    [
      'legal',
      [
        `This is a story to view through the lens of the law: ${SUBJECT}.`,
        'Saying who is right or wrong takes solid evidence.',
        'The rights that we all enjoy come with responsibilities.',
        'Knowing the rules is the best way to protect yourself.',
        'Where people still disagree, let the proper authorities answer.',
        'In a similar situation, stay calm and stick to the law.',
      ],
    ],
    [
      'sports',
      [
        `Here comes the center of our attention: ${SUBJECT}!`,
        "Follow every moment and don't look away!",
        'True sporting spirit lives in the smallest effort!',
        'Every second can make the difference!',
        'Win or lose, dedication always earns its applause!',
        'Keep the passion alive, there is always more sport ahead!',
      ],
    ],
    [
      'sales',
      [
        `Here is an option that you could consider: ${SUBJECT}.`,
        'Picture yourself using it every day.',
        'Do the design and the material suit your needs?',
        'Compare a little, and the right choice becomes easier.',
        'The right choice still feels good after a long time.',
        'Read the product details before you place your order.',
      ],
    ],
    [
      'drama',
      [
        `This is where it all begins: ${SUBJECT}.`,
        'What really lies behind these pictures?',
        "Don't skip the small details, a clue may hide there.",
        'Piece by piece, the story takes shape.',
        'Some questions only time can answer.',
        'Do you still see this story the way you did at first?',
      ],
    ],
    [
      'lifestyle',
      [
        `Here is something to share with you: ${SUBJECT}.`,
        'Slow down for a moment and take it in.',
        'Small things sometimes say the most.',
        'Everyone will find a feeling of their own here.',
        'Simple things tend to stay with us the longest.',
        'Take a minute for yourself and the people you love.',
      ],
    ],
  ]),
  hookLines: new Map([
    ['news', `See it for yourself in the original footage: ${SUBJECT}.`],
    ['humorous', `Sit tight before you watch this one: ${SUBJECT}.`],
    ['serious', `Watch this in full before you judge: ${SUBJECT}.`],
    ['legal', `Look closely at every detail of this footage: ${SUBJECT}.`],
    ['sports', `Let's get straight into the action: ${SUBJECT}!`],
    ['sales', `Take a look with your own eyes first: ${SUBJECT}.`],
    ['drama', `Don't look away, the story starts right now: ${SUBJECT}.`],
    ['lifestyle', `Let's enjoy this moment together: ${SUBJECT}.`],
  ]),
  leads: ['On a closer look,', 'From another angle,', 'Back to the main point,', 'And once again,'],
  salesBeats: [
    `Here is today's pick for you: ${SUBJECT}.`,
    'Take a close look at the design and the finish.',
    'Think about which of your needs it could meet.',
    'Read the product description carefully before you order.',
    'If it suits you, go for it, and if in doubt, just ask.',
  ],
  // Ends in a colon and a space, so that the returning sentence can follow directly; position 3
  // gives "More on point 3: ". The number is spoken as it comes, so counting from one is up to the
  // caller.
  repeatedAt: (position) => `More on point ${position}: `,

  newsTitle: 'News update',
  salesTitle: 'PRODUCT OF THE DAY',
  sourceLabel: 'SOURCE: VARIOUS',
  dateBadge: 'JUST UPDATED',
  buyNowLabel: 'SHOP NOW',
  commentaryPrefix: 'COMMENTARY',
  missingLine: 'Keep watching as the pictures tell the next part.',
}
