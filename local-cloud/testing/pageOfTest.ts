// Before each test file: the page says which project it uses, a new one, and where the local cloud listens.
import { randomUUID } from 'node:crypto';
import { setLogLevel } from 'firebase/firestore';
import { inject } from 'vitest';

// Tests have requests refused on purpose, and the SDK would print each.
setLogLevel('silent');

const { firestore, services } = inject('localCloud');
const project = `test-${randomUUID().slice(0, 13)}`;
const element = document.createElement('script');
element.type = 'application/json';
element.id = 'local-cloud';
element.textContent = JSON.stringify({
  project,
  demoProject: `${project}-demo`,
  firestore,
  services,
});
document.body.append(element);
