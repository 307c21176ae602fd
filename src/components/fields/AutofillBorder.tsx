/** Does nothing on the phone: only the browser's autofill needs a form around each field. */
export { Fragment as AutofillBorder } from 'react';
