import { useRef, useState } from 'react';

/** A tab is highlighted at once and shown when its content has loaded; only the latest request takes effect. */
export function useTabSwitch<Id extends string, Content>(
  first: { id: Id; content: Content },
  loaders: Readonly<Record<Id, () => Promise<Content>>>,
) {
  const [shown, setShown] = useState(first);
  const [selected, setSelected] = useState(first.id);
  const requests = useRef(0);

  const select = (id: Id) => {
    if (id === selected && id === shown.id) return;
    requests.current += 1;
    const request = requests.current;
    setSelected(id);
    loaders[id]().then(
      (content) => {
        if (request === requests.current) setShown({ id, content });
      },
      (error) => {
        console.error(`[KPI] No se pudo preparar la pestaña ${id}:`, error);
        if (request === requests.current) setSelected(shown.id);
      },
    );
  };

  return { shown, selected, select };
}
