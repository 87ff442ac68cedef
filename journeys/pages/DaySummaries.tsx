import { doc, setDoc } from 'firebase/firestore';
import { useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { readStoredSession } from '@/core/users/sessionRecord';

/** What everybody wrote about the day, live, and a line for one's own. */
export default function DaySummaries() {
  const [text, setText] = useState('');
  const { data } = useCollectionListener('resumenes_diarios', ({ id, texto }) => ({ id, texto }));
  const user = readStoredSession()?.user ?? '';
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        void setDoc(doc(db, 'resumenes_diarios', user), { vendedorId: user, texto: text });
      }}
    >
      <ul>
        {data.map(({ id, texto }) => (
          <li key={id}>{texto}</li>
        ))}
      </ul>
      <label>
        Resumen <input value={text} onChange={(event) => setText(event.target.value)} />
      </label>
      <button type="submit">Guardar</button>
    </form>
  );
}
