/*
 * Shows the frequent questions as a searchable list in which at most one answer is open. The
 * search text is passed to `searchFaqEntries` on each render, so the list follows the typing
 * without a copy of the results in state.
 */
import { useState } from 'react';
import { SUPPORT_FAQ_ENTRIES, searchFaqEntries } from '@/settings/support/help/supportHelpContent';
import { SupportCard } from '@/settings/support/SupportCard';
import styles from '../Support.module.css';

export function KnowledgeBase() {
  const [search, setSearch] = useState('');
  // The first entry starts open; `?.` covers an empty list, and undefined means that all are
  // closed. A search doesn't touch this id, so an open entry that is filtered out is open again
  // when it returns.
  const [openId, setOpenId] = useState(SUPPORT_FAQ_ENTRIES[0]?.id);
  const entries = searchFaqEntries(search);
  return (
    <SupportCard
      title="Base de conocimiento"
      text="Respuestas rapidas para los casos mas repetidos del equipo."
    >
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar en la base de conocimiento"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
      </div>
      {entries.length === 0 ? (
        <p className={styles.box}>No encontre coincidencias para esa busqueda.</p>
      ) : null}
      <ul className={styles.rows}>
        {entries.map(({ id, category, title, answer }) => (
          <li key={id} className={styles.box}>
            <button
              className={styles.question}
              type="button"
              aria-expanded={id === openId}
              onClick={() => setOpenId(id === openId ? undefined : id)}
            >
              <span className="layout-stack-sm">
                <small className={styles.note}>{category}</small>
                <strong>{title}</strong>
              </span>
              <b aria-hidden="true">{id === openId ? '−' : '+'}</b>
            </button>
            {id === openId ? <p>{answer}</p> : null}
          </li>
        ))}
      </ul>
    </SupportCard>
  );
}
