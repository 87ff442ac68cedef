// The local cloud from the command line.
import { parseArgs } from 'node:util';
import { startLocalCloud } from './server/startLocalCloud';

const { values } = parseArgs({
  options: {
    /** The first is the database's, the last that of all other services. */
    ports: { type: 'string', default: '8800,8801' },
    /** Without it the data lies in memory. */
    file: { type: 'string' },
    host: { type: 'string' },
    /** Leaves out the access rules. */
    open: { type: 'boolean', default: false },
    /** Lets tests lay out data, set the time and ask for failures. */
    control: { type: 'boolean', default: false },
  },
});

const cloud = await startLocalCloud({
  ports: values.ports.split(',').map(Number),
  file: values.file,
  host: values.host,
  isControlled: values.control,
  ...(values.open && { access: 'open' }),
});
const { firestore, services } = cloud;
if (process.send) process.send({ firestore, services });
else console.log(`Local cloud: database ${firestore}, other services ${services}`);

// "disconnect" comes when the program that started this one has ended.
for (const end of ['SIGINT', 'SIGTERM', 'SIGHUP', 'disconnect']) {
  process.once(end, () => void cloud.stop().then(() => process.exit(0)));
}
