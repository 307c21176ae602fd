/** Only a browser fills fields in by itself: on the phone there is nothing to keep apart. */
export { Fragment as AutofillBorder } from 'react';
