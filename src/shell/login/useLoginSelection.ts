import { useLayoutEffect, useState } from 'react';
import {
  getRuntimeMode,
  isDemoConfigComplete,
  type PendingLoginSelection,
  storePendingLoginSelection,
  switchRuntimeMode,
  takePendingLoginSelection,
} from '@/core/cloud/runtimeMode';
import { showErrorAlert } from '@/core/messages/alertService';
import { getPreselectedLoginRole } from '@/shell/login/distribution';
import type { LoginRoleCardId } from '@/shell/login/loginRoles';

export interface LoginSelection {
  /** Id of the chosen card; "" while the cards are shown. */
  cardId: string;
  /** The demo company's sign-in. */
  demo: boolean;
  /** The build fixes the card. */
  isFixed: boolean;
  choose(cardId: LoginRoleCardId): void;
  goBack(): void;
}

/** The cloud project is fixed for the life of the page: another one needs a reload, which the selection survives. */
function reloadInto(selection: PendingLoginSelection): boolean {
  if (!switchRuntimeMode(selection.mode)) return false;
  storePendingLoginSelection(selection);
  window.location.reload();
  return true;
}

/** Which role signs in, and into which of the two cloud projects. */
export function useLoginSelection(): LoginSelection {
  const [fixedCard] = useState(getPreselectedLoginRole);
  const [cardId, setCardId] = useState<string>(fixedCard ?? '');
  const [demo, setDemo] = useState(() => getRuntimeMode() === 'demo');

  useLayoutEffect(() => {
    if (fixedCard) return;
    const pending = takePendingLoginSelection();
    if (!pending?.role) return;
    setCardId(pending.role);
    setDemo(pending.demoFlow || pending.mode === 'demo');
  }, [fixedCard]);

  const choose = (chosen: LoginRoleCardId) => {
    if (chosen === 'demo') {
      if (!isDemoConfigComplete()) {
        showErrorAlert('El modo demo aun no esta configurado.');
        return;
      }
      if (reloadInto({ mode: 'demo', role: 'administrativo', demoFlow: true })) return;
      setDemo(true);
      setCardId('administrativo');
      return;
    }
    if (reloadInto({ mode: 'production', role: chosen, demoFlow: false })) return;
    setDemo(false);
    setCardId(chosen);
  };

  const goBack = () => {
    if (demo && reloadInto({ mode: 'production', role: '', demoFlow: false })) return;
    setDemo(false);
    setCardId('');
  };

  return { cardId, demo, isFixed: fixedCard !== null, choose, goBack };
}
