import { lazy, Suspense } from 'react';
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import { LoadingRows } from '@/controls/LoadingRows';
import { Modal } from '@/controls/Modal';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import styles from '@/seller/screens/orderLayout.module.css';

const ClientEditorForm = lazy(async () => ({
  default: (await import('@/clients/editor/ClientEditorForm')).ClientEditorForm,
}));

export interface SellerClientEditorProps
  extends Pick<
    ClientEditorFormProps,
    'cliente' | 'isEditing' | 'zonas' | 'vendedores' | 'onClose'
  > {
  home: Pick<
    SellerControllerInput,
    'clientes' | 'onSaveCliente' | 'formasDePago' | 'segmentos' | 'canales' | 'listasDePrecios'
  >;
  /** Above the home's bars, instead of between them. */
  isLayer: boolean;
}

/** A stray click beside the form must not throw away what was typed. */
const stayOpen = () => {};

export function SellerClientEditor({ home, isLayer, ...form }: SellerClientEditorProps) {
  const editor = (
    <ClientEditorForm
      {...form}
      isViewing={!form.isEditing}
      isModal={isLayer}
      clientes={home.clientes}
      onSave={(client) => home.onSaveCliente(client)}
      formasDePago={home.formasDePago}
      segmentos={home.segmentos}
      canales={home.canales}
      listasDePrecios={home.listasDePrecios}
    />
  );
  // The layer comes up with the editor's code: without signal it would cover the bars and have no way out.
  return (
    <SectionErrorBoundary name="Cliente">
      <Suspense fallback={<LoadingRows />}>
        {isLayer ? (
          <Modal open onClose={stayOpen} maxWidth="1000px" noPadding>
            <div className={styles.layer}>{editor}</div>
          </Modal>
        ) : (
          <div className={styles.page}>{editor}</div>
        )}
      </Suspense>
    </SectionErrorBoundary>
  );
}
