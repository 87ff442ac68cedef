import { collection, doc, getDocsFromServer, onSnapshot } from 'firebase/firestore';
import { useState } from 'react';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';

// The same work as the App's lists, done by the SDK and the browser alone, for the table of measurements.

const COLLECTIONS = ['pedidos', 'clientes_visitas', 'facturas_compra'];

function openStore(): Promise<IDBObjectStore> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('plain-reads', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('records');
    request.onsuccess = () =>
      resolve(request.result.transaction('records', 'readwrite').objectStore('records'));
    request.onerror = () => reject(request.error);
  });
}

const settled = <T,>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

async function readCollections(): Promise<number> {
  await waitForAuthReady();
  const start = performance.now();
  const found = await Promise.all(
    COLLECTIONS.map((name) => getDocsFromServer(collection(db, name))),
  );
  const took = performance.now() - start;
  // Plain JSON, as timestamps can't be copied into the browser's database.
  const records = found.map(({ docs }) => JSON.parse(JSON.stringify(docs.map((d) => d.data()))));
  await settled((await openStore()).put(records, 'all'));
  return took;
}

async function readStored(): Promise<number> {
  const start = performance.now();
  await settled((await openStore()).get('all'));
  return performance.now() - start;
}

const work = { readCollections, readStored };

/** ?order=ID also shows that order's note, live. */
export default function PlainReads() {
  const [took, setTook] = useState('');
  const [note, setNote] = useState('');
  const order = new URLSearchParams(location.search).get('order');
  return (
    <p>
      {Object.entries(work).map(([name, measure]) => (
        <button key={name} type="button" onClick={async () => setTook(`${await measure()} ms`)}>
          {name}
        </button>
      ))}
      <button
        type="button"
        onClick={() =>
          onSnapshot(doc(db, `pedidos/${order}`), (found) => setNote(`Note: ${found.get('notas')}`))
        }
      >
        watch
      </button>
      <output>{took}</output> {note}
    </p>
  );
}
