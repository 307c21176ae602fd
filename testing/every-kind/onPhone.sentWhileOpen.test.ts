import { correctAfterUpload, reopened } from './onPhone';

test.each(reopened)(
  '%s, corrected in a form that was open while it was sent, is there once',
  correctAfterUpload,
);
