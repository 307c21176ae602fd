import { runInThisContext } from 'node:vm';

import { answerText as onPhone } from './answerText';

const inBrowser = jest.requireActual<typeof import('./answerText')>('./answerText.web').answerText;

// Those of Node.js: the phone's stand-ins have no stream.
const Answer = runInThisContext('Response') as typeof Response;
const Stream = runInThisContext('ReadableStream') as typeof ReadableStream;

test.each([
  ['on the phone', onPhone],
  ['in the browser', inBrowser],
])('%s each piece of an answer is heard, and a letter split between two is whole', async (_, answerText) => {
  const bytes = Buffer.from('सुनीता');
  const pieces = [bytes.subarray(0, 4), bytes.subarray(4)];
  const body = new Stream({ pull: (to) => (pieces.length > 0 ? to.enqueue(pieces.shift()) : to.close()) });
  const heard = jest.fn();
  expect(await answerText(new Answer(body), heard)).toBe('सुनीता');
  expect(heard).toHaveBeenCalledTimes(3);
  expect(await answerText(new Answer(null), heard)).toBe('');
});
