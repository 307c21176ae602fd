import { read, write } from './database';

/** What was typed into forms and not saved. It names people, so it lies in the encrypted file like their records. */
export const drafts = {
  async get(name: string): Promise<string | undefined> {
    const [row] = await read((sql) =>
      sql.all<{ json: string }>('SELECT json FROM drafts WHERE name = ?', [name]),
    );
    return row?.json;
  },
  async set(name: string, json: string): Promise<void> {
    await write((sql) => sql.run('INSERT OR REPLACE INTO drafts (name, json) VALUES (?, ?)', [name, json]));
  },
  async remove(name: string): Promise<void> {
    await write((sql) => sql.run('DELETE FROM drafts WHERE name = ?', [name]));
  },
};
