import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { ListaPrecios, SavePriceLists } from '@/core/records/maestroItem';
import { MasterListEditor } from '@/settings/lists/MasterListEditor';

interface PriceListAdministrationProps {
  priceLists: ListaPrecios[];
  isAllowed: boolean;
  save: SavePriceLists;
  notify(message: string, kind: 'error'): void;
}

export function PriceListAdministration(props: PriceListAdministrationProps) {
  const { priceLists, isAllowed, save, notify } = props;

  /** Rejects after the failure was shown, so that the editor keeps what was typed. */
  const store = async (lists: ListaPrecios[]) => {
    if (!isAllowed) {
      const refusal = 'No tienes permiso para configurar listas de precios.';
      notify(refusal, 'error');
      throw new Error(refusal);
    }
    try {
      await save(lists);
    } catch (error) {
      showErrorAlert(`ERROR: La lista no pudo ser guardada. ${getErrorText(error)}`);
      throw error;
    }
  };

  return (
    <MasterListEditor
      key="listasPrecios"
      title="Administrar Listas de Precios"
      items={priceLists}
      onSaveItems={store}
    />
  );
}
