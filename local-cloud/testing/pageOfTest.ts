// Before each test file: the page says which project it uses, a new one, and where the local cloud listens.
import { randomUUID } from 'node:crypto';
import { inject } from 'vitest';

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
