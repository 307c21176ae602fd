// `npm start`: the whole system on this machine, from a fresh clone to an address to open.
// `npm run dev`: the same with live reload and the gallery of screen parts.
import { spawn } from 'node:child_process';

import { ensureBuild, ensureInstalled, root, tool } from './ground.mjs';

const dev = process.argv.includes('--dev');
const port = process.env.PORT ?? '4300';

await ensureInstalled();

const children = [];
const begin = (name, args, env = {}) => {
  const child = spawn('node', [tool(name), ...args], {
    cwd: root,
    env: { ...process.env, ...env },
    stdio: 'inherit',
  });
  child.on('close', (code) => stop(code ?? 0));
  children.push(child);
};
const stop = (code) => {
  for (const child of children) child.kill();
  process.exit(code);
};
process.on('SIGINT', () => stop(0));
process.on('SIGTERM', () => stop(0));

if (dev) {
  begin('tsx', ['demo-server/index.ts', '--port', port]);
  const api = process.env.EXPO_PUBLIC_API_URL ?? `http://localhost:${port}/api`;
  const socket = process.env.EXPO_PUBLIC_WEBSOCKET_URL ?? `ws://localhost:${port}`;
  // For this machine alone: the whole network could read the project's files.
  begin('expo', ['start', '--web', '--localhost'], {
    EXPO_PUBLIC_API_URL: api,
    EXPO_PUBLIC_WEBSOCKET_URL: socket,
  });
} else {
  console.log('Building the app for the browser ...');
  const { ok, output } = await ensureBuild();
  if (!ok) {
    console.error(output);
    process.exit(1);
  }
  begin('tsx', ['demo-server/index.ts', '--port', port, '--app', 'dist']);
}
