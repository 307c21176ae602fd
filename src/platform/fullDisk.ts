/** What the database says where the phone has no space left. */
export const fullDisk = /disk is full|quota/i;
