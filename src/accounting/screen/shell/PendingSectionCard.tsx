import { BookOpen } from 'lucide-react';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';

export interface PendingSectionCardProps {
  title: string;
  text: string;
}

/** Stands in for a section until the company's accounting is set up; leads to the configuration. */
export function PendingSectionCard({ title, text }: PendingSectionCardProps) {
  const { capabilities, openSection } = useAccountingScreen();
  return (
    <section className="card empty">
      <BookOpen aria-hidden="true" />
      <p>
        <strong>{title}</strong>
      </p>
      <p>{text}</p>
      {capabilities.sections.CONFIGURACION && (
        <button className="btn small" type="button" onClick={() => openSection('CONFIGURACION')}>
          Ir a Configuración
        </button>
      )}
    </section>
  );
}
