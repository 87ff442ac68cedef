// Makes the build for a real project, without writing it, and fails when it holds anything that is only for trying out.
import { relative } from 'node:path';
import { build, type Rolldown } from 'vite';

/** Sources of the local cloud with its stand-ins and its demo, of the journeys and of the tests. */
const FOREIGN_SOURCE =
  /^(local-cloud|journeys|tools|src\/testing|node_modules\/leaflet)\/|\.test\.tsx?$/;
/** How a page finds the local cloud and its stand-ins, and the demo company's addresses. */
const FOREIGN_TEXT = /local-cloud|127\.0\.0\.1:9|\/outside\/|quorvel\.example/;

process.env.LOCAL_CLOUD_BUILD = 'false';
const { output } = (await build({
  logLevel: 'warn',
  build: { write: false, reportCompressedSize: false },
})) as Rolldown.RolldownOutput;

const findings = output.flatMap((file) => {
  const sources = file.type === 'chunk' ? file.moduleIds.map((id) => relative('.', id)) : [];
  const text = FOREIGN_TEXT.exec(file.type === 'chunk' ? file.code : String(file.source)) ?? [];
  return [
    ...sources.filter((path) => FOREIGN_SOURCE.test(path.replaceAll('\\', '/'))),
    ...text,
  ].map((found) => `${file.fileName} holds ${found}`);
});

if (findings.length) {
  console.error(findings.join('\n'));
  process.exit(1);
}
console.log(`${output.length} files, with nothing of the local cloud, its stand-ins or the demo.`);
