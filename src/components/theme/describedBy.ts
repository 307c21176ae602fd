/**
 * Has a browser's screen reader say another text after a button's name, as its number. It would leave out the button's
 * own value, which a phone says.
 */
export const describedBy = (id: string | undefined): object => ({ 'aria-describedby': id });
