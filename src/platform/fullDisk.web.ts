/** On a full disk, a browser's file takes only a part of what it is given. SQLite calls that an I/O error. */
export const fullDisk = /disk is full|quota|disk I\/O error/i;
