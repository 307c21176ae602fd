import { parseArgs } from 'node:util';

import { aadhaarNumber, rationCard } from './identity';
import { startDemoServer } from './server';
import { oneTimePassword, password, users } from './users';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '4300' },
    data: { type: 'string', default: '.demo-data' },
    app: { type: 'string' },
    awkward: { type: 'boolean' },
  },
});

async function run() {
  const { port, data, app, awkward } = values;
  const { url, close } = await startDemoServer({
    port: Number(port),
    data,
    app,
    awkward,
    knowsRepeats: true,
  });
  console.log(`\n${app ? 'Open' : 'Demo server at'} ${url}\n`);
  for (const user of users) {
    if (user.about)
      console.log(`  ${user.userCode}  ${user.role.padEnd(12)} ${user.name.padEnd(16)} ${user.about}`);
  }
  console.log(`\nPassword ${password}, one-time password ${oneTimePassword}`);
  console.log(`Ration card ${rationCard}, Aadhaar ${aadhaarNumber}\n`);
  const end = () => void close().then(() => process.exit(0));
  process.on('SIGINT', end);
  process.on('SIGTERM', end);
}

run().catch((error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? `Port ${values.port} is in use: name another in PORT.` : error);
  process.exit(1);
});
