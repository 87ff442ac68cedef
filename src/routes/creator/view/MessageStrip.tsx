import type { CreatorMessage } from '@/routes/creator/data/creatorRecords';

const LOOKS = { success: 'notice ok', error: 'notice error', info: 'notice info' };

/** What is below it may be long, so a new message brings itself into view. */
const reveal = (strip: HTMLElement | null) => strip?.scrollIntoView({ block: 'center' });

export function MessageStrip({ message }: { message: CreatorMessage | null }) {
  if (!message) return null;
  const { tipo, texto } = message;
  return (
    <p
      key={texto}
      ref={reveal}
      className={LOOKS[tipo]}
      role={tipo === 'error' ? 'alert' : 'status'}
    >
      {texto}
    </p>
  );
}
