// Hosts single components for journeys: ?page=NAME shows the default export of NAME.tsx in this folder.
import { type ComponentType, createElement } from 'react';
import { createRoot } from 'react-dom/client';

const pages = import.meta.glob<{ default: ComponentType }>(['./*.tsx', '!./main.tsx']);

const name = new URLSearchParams(location.search).get('page');
const root = document.getElementById('root');
const load = pages[`./${name}.tsx`];
if (!root || !load) throw new Error(`journeys/pages/ has no ${name}.tsx.`);
createRoot(root).render(createElement((await load()).default));
