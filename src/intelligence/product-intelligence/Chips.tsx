import look from '@/clients/intelligence/InteligenciaClientes.module.css';

/** Texts by what they tell; an empty one has no chip. */
export function Chips({ texts }: { texts: Record<string, string | undefined> }) {
  return (
    <span className={look.chips}>
      {Object.entries(texts).map(([kind, text]) =>
        text ? (
          <span key={kind} className="badge">
            {text}
          </span>
        ) : null,
      )}
    </span>
  );
}
