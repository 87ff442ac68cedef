import { ArrowLeft } from 'lucide-react';
import { lazy, Suspense } from 'react';
import type { ClientesListProps } from '@/clients/list/ClientesList';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';

/** What stands in the list's place, and for whom. */
export interface OpenSubView {
  kind: 'noSales' | 'log';
  client: Cliente;
}

interface ClientSubViewProps {
  view: OpenSubView;
  host: Omit<ClientesListProps, 'clientes' | 'vendedores' | 'listasDePrecios'>;
  canEdit: boolean;
  onBack(): void;
}

const NoVentaRegistros = lazy(() => import('@/routes/no-sales/NoVentaRegistros'));
const ClienteComentarios = lazy(async () => {
  const module = await import('@/clients/log/ClienteComentarios');
  return { default: module.ClienteComentarios };
});

/** A client's visits without a sale, which have no way back of their own, or its log. */
export function ClientSubView({ view, host, canEdit, onBack }: ClientSubViewProps) {
  const { kind, client } = view;
  const { onAddComentario, currentUser } = host;
  return (
    <div className="layout-page">
      {kind === 'noSales' ? (
        <div>
          <button className="btn small" type="button" onClick={onBack}>
            <ArrowLeft aria-hidden="true" />
            Volver
          </button>
        </div>
      ) : null}
      <Suspense fallback={<LoadingRows />}>
        {kind === 'noSales' ? (
          <NoVentaRegistros cliente={client} allVisitas={host.allVisitas} />
        ) : null}
        {kind === 'log' && onAddComentario && currentUser ? (
          <ClienteComentarios
            clientCodigo={client.codigo}
            clientNombre={client.nombre}
            onAddComentario={onAddComentario}
            onDeleteComentario={canEdit ? host.onDeleteComentario : undefined}
            allComentarios={host.allComentarios}
            currentUser={currentUser}
            adminUsers={host.adminUsers}
            allPedidos={host.allPedidos}
            onBack={onBack}
          />
        ) : null}
      </Suspense>
    </div>
  );
}
