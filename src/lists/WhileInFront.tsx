/** On the phone, a list that lies under a form keeps its size and its rows. */
export { Fragment as WhileInFront } from 'react';
