/** A browser's file grows page by page, and each step is slow: with large pages lists are stored ten times faster. */
export const openingStatements = async (): Promise<string> => 'PRAGMA page_size = 32768;';
