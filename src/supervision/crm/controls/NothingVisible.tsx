import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';

/** In place of a list without rows. A supervisor who looks at the own records is shown the way to the team's. */
export function NothingVisible({
  what,
  isLoading,
}: {
  what: 'oportunidades' | 'actividades';
  isLoading: boolean;
}) {
  const { scopeMode } = useCrmScreen();
  if (isLoading) return <LoadingRows />;
  return (
    <EmptyState
      list={null}
      message={
        scopeMode === 'MINE'
          ? `No tienes ${what} visibles en Mi actividad. Puedes cambiar a Equipo desde el botón superior.`
          : `No hay ${what} visibles en esta vista.`
      }
    />
  );
}
