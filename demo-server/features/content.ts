import type { DemoFeature } from '../feature';
import { table } from '../lists';
import type { Fields } from '../store';

import { topics, rowNamed } from './shared';

/** The sounds, pictures and pages of the information library; the server makes them itself. */
const contents = (origin: string): Fields[] =>
  table(
    'contentTypeId fileType contentType contentTypeHn contentName contentDetails topicId file',
    `1 | pdf | Document | कागज़ | Visiting a newborn | नवजात से मिलने के दिन | 1 | demo-visits.pdf
    2 | png | Image | फ़ोटो | Poster | दीवार पर लगाने के लिए | 1 | demo-poster.png
    3 | wav | Audio | ऑडियो | Greeting | बैठक शुरू करने की धुन | 2 | demo-tone.wav
    4 | url | Video | वीडियो | Washing hands | हाथ धोने का सही तरीका | 3 | `,
  ).map(({ file, topicId, ...content }) => ({
    ...content,
    ...rowNamed(topics, topicId),
    id: content.id,
    documentPath: file ? `${origin}/files/${file}` : null,
    contentUrl: file ? null : 'https://example.org/video',
  }));

export const contentDemo: DemoFeature = {
  answers: {
    getByContTypeId: ({ id, origin }) => contents(origin).filter((one) => one.contentTypeId === Number(id)),
  },
};
