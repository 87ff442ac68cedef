/*
 * Links a company's resolutions in two ways. `validate` fetches the provider's options, proposes
 * candidates and saves them at once if nothing is missing; otherwise the options stay open for the
 * user to choose from, and `link` saves that choice. Both end in `save`, which writes, reads the
 * link again and hands it to the owner, and both share one action and one message.
 */
import { useState } from 'react';
import type {
  AlegraMasters,
  IntegracionAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import {
  getAlegraIntegration,
  getAlegraMasters,
  saveAlegraConfiguration,
} from '@/accounting/electronic-invoicing/alegraServices';
import {
  pickActiveNumbering,
  pickIncludedTax,
} from '@/accounting/electronic-invoicing/numberingApproval';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { useAction } from '@/controls/useAction';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';

/** Sales invoices, support documents, or both. */
export type ResolutionFocus = 'FACTURA' | 'SOPORTE' | 'AMBAS';

export interface LinkOwner {
  /** "" when the company's NIT isn't valid. */
  companyId: string;
  /**
   * Undefined and null both lead to empty choices.
   */
  configuracion?: IntegracionAlegra | null;
  /** With the link as read again after a change. */
  onConfiguracionActualizada(next: IntegracionAlegra | null): void;
}

/** The provider's ids; "" for none. */
interface Choices {
  invoice: string;
  support: string;
  tax: string;
}

const LINKED_TEXTS: Record<ResolutionFocus, string> = {
  FACTURA: 'Resolución de factura electrónica vinculada y validada contra Alegra.',
  SOPORTE: 'Resolución de documento soporte vinculada y validada contra Alegra.',
  AMBAS: 'Resoluciones fiscales vinculadas y validadas contra Alegra.',
};

/**
 * Whatever isn't linked becomes "", which saveAlegraConfiguration takes as leaving that part
 * alone.
 */
const choicesOf = (link: IntegracionAlegra | null | undefined): Choices => ({
  invoice: link?.numberTemplate?.id ?? '',
  support: link?.supportDocumentNumberTemplate?.id ?? '',
  tax: link?.tax?.id ?? '',
});

/**
 * The linked ids only matter where the provider has no single usable default. The tax is proposed
 * without regard to the linked one.
 */
const candidatesOf = (masters: AlegraMasters, linked: Choices): Choices => ({
  invoice:
    pickActiveNumbering(masters.numeraciones, linked.invoice, todayBogotaISODate())?.id ?? '',
  support:
    pickActiveNumbering(masters.numeracionesDocumentosSoporte, linked.support, todayBogotaISODate())
      ?.id ?? '',
  tax: pickIncludedTax(masters.impuestos)?.id ?? '',
});

/** Why these choices can't be linked by themselves; "" when they can. */
function whatIsMissing(choices: Choices, focus: ResolutionFocus): string {
  // A sales resolution counts only together with its tax, while a support document needs no tax.
  // For both kinds the two checks run in turn and the first gap is the one reported.
  if (focus !== 'SOPORTE' && !(choices.invoice && choices.tax)) {
    return 'Alegra no devolvió una única resolución electrónica activa y predeterminada con IVA del 19 %. Revisa las opciones antes de vincular.';
  }
  if (focus !== 'FACTURA' && !choices.support) {
    return 'Alegra no devolvió una única resolución activa y predeterminada de documento soporte. Revisa las opciones antes de vincular.';
  }
  return '';
}

export function useResolutionLinking(owner: LinkOwner, focus: ResolutionFocus) {
  const { companyId, configuracion, onConfiguracionActualizada } = owner;
  const action = useAction();
  /** Held for as long as the choice form is open. */
  const [masters, setMasters] = useState<AlegraMasters | null>(null);
  // Remembers which link the choices were made over. Once the owner passes another link object the
  // comparison below fails and the choices follow the new link, without an effect to reset them.
  const [chosen, setChosen] = useState<{ over: typeof configuracion; choices: Choices } | null>(
    null,
  );
  const [message, setMessage] = useState({ text: '', isSuccess: false });

  const choices =
    chosen && chosen.over === configuracion ? chosen.choices : choicesOf(configuracion);
  const choose = (next: Choices) => setChosen({ over: configuracion, choices: next });
  const warn = (text: string) => setMessage({ text, isSuccess: false });

  // Blanks what lies outside the focus, so that it keeps its stored link. With "SOPORTE" and the
  // choices 11, 12 and 3, only 12 is sent.
  const save = async ({ invoice, support, tax }: Choices, successText: string) => {
    await saveAlegraConfiguration(
      companyId,
      focus === 'SOPORTE' ? '' : invoice,
      focus === 'FACTURA' ? '' : support,
      focus === 'SOPORTE' ? '' : tax,
    );
    // The options are closed only after the save and the new read have succeeded. If either fails,
    // they stay open with the choices made, and the caller's handler shows the failure.
    onConfiguracionActualizada(await getAlegraIntegration(companyId));
    setMasters(null);
    setMessage({ text: successText, isSuccess: true });
  };

  const validate = () =>
    action.run(
      async () => {
        // Clears the message of the previous attempt.
        warn('');
        const fetched = await getAlegraMasters(companyId);
        // Worked out from the fetched answer and passed on directly, since the state set below is
        // only visible at the next render.
        const candidates = candidatesOf(fetched, choicesOf(configuracion));
        // Opened with the candidates filled in even when something is missing, so the user only
        // has to add the rest. A successful save closes it again.
        setMasters(fetched);
        choose(candidates);
        const missing = whatIsMissing(candidates, focus);
        if (missing) return warn(missing);
        await save(
          candidates,
          `Conexión validada con ${fetched.correo}. La resolución activa quedó sincronizada con Alegra.`,
        );
      },
      (error) => warn(failureText(error, 'No fue posible consultar las resoluciones de Alegra.')),
    );

  const link = () =>
    action.run(
      () => {
        warn('');
        // The promise is returned so that a failed save reaches the handler below.
        return save(choices, LINKED_TEXTS[focus]);
      },
      (error) => warn(failureText(error, 'No fue posible guardar las resoluciones fiscales.')),
    );

  return {
    isBusy: action.isBusy,
    masters,
    choices,
    isComplete: !whatIsMissing(choices, focus),
    message,
    choose,
    validate,
    link,
  };
}
