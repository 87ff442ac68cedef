/*
 * Edits the target of a campaign: its kind and, for kinds other than ALL, the value that goes with
 * it. The caller owns the target, and each change goes out through `onChange` as a complete new
 * one. The only state here is the search text of the client field, which is lost when another kind
 * is chosen.
 */
import { useState } from 'react';
import type { Cliente } from '@/core/records/cliente';
import {
  type CampaignTarget,
  listTargetValues,
} from '@/supervision/crm/action-plans/campaignTarget';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { SuggestionField } from '@/supervision/crm/controls/SuggestionField';
import { findClient } from '@/supervision/crm/crmWriteContext';
import { searchCampaignClients } from '@/supervision/crm/searchClients';
import styles from './actionPlans.module.css';

export interface CampaignTargetFieldsProps {
  clientes: Cliente[];
  target: CampaignTarget;
  onChange(target: CampaignTarget): void;
}

/**
 * `as const` keeps the ids as literals, so that a pressed button's id fits the target's `tipo`.
 */
const KINDS = [
  { id: 'ALL', label: 'Todos', icon: 'users' },
  { id: 'SEGMENTO', label: 'Segmento', icon: 'target' },
  { id: 'CANAL', label: 'Canal', icon: 'barChart' },
  { id: 'CLIENTE', label: 'Cliente', icon: 'users' },
] as const;

/**
 * Pressing a kind always empties the value, even for the kind already chosen, because a segment
 * means nothing as a channel or a client code. The blank first option of the select is the same
 * empty value, for which `selectCampaignClients` finds nobody.
 */
export function CampaignTargetFields(props: CampaignTargetFieldsProps) {
  const { clientes, target, onChange } = props;
  const { tipo } = target;
  return (
    <>
      <fieldset className="field">
        <legend>Tipo de Campaña</legend>
        <div className={styles.kinds}>
          {KINDS.map(({ id, label, icon }) => (
            <button
              key={id}
              className={id === tipo ? 'btn small secondary' : 'btn small'}
              type="button"
              aria-pressed={id === tipo}
              onClick={() => onChange({ tipo: id, value: '' })}
            >
              <CrmIcon name={icon} size={18} />
              {label}
            </button>
          ))}
        </div>
      </fieldset>
      {(tipo === 'SEGMENTO' || tipo === 'CANAL') && (
        <SelectField
          label={tipo === 'SEGMENTO' ? 'Seleccionar Segmento' : 'Seleccionar Canal'}
          options={[{ id: '', label: '-- Seleccionar --' }, ...listTargetValues(clientes, tipo)]}
          value={target.value}
          onChange={(value) => onChange({ tipo, value })}
        />
      )}
      {tipo === 'CLIENTE' && <ClientTarget {...props} />}
    </>
  );
}

/**
 * One text field serves two purposes: it shows the chosen client's name, or the search text while
 * none is chosen.
 */
function ClientTarget({ clientes, target, onChange }: CampaignTargetFieldsProps) {
  const [search, setSearch] = useState('');
  // The target holds only the client's code, so the record is looked up for its name. An empty
  // code counts as no choice and is not looked up.
  const chosen = target.value ? findClient(clientes, target.value) : undefined;
  const choose = (value: string) => onChange({ tipo: 'CLIENTE', value });
  // Suggestions need two characters: "a" gives null, "an" searches. The limit applies to the
  // search text and not to the name shown, so a chosen client brings up no suggestions.
  return (
    <div className={`layout-stack-md ${styles.clientTarget}`}>
      <SuggestionField
        label="Buscar Cliente"
        placeholder="Nombre o código del cliente..."
        text={chosen?.nombre ?? search}
        findOptions={() => (search.length < 2 ? null : searchCampaignClients(clientes, search))}
        describe={({ id, codigo, nombre, nombre_negocio }) => ({
          key: id ?? codigo,
          name: nombre,
          detail: nombre_negocio || codigo,
        })}
        onType={(text) => {
          // Typing over a chosen name ends the choice and turns the edited text into the search.
          // Without emptying the value, the client's name would go on covering what is typed.
          setSearch(text);
          choose('');
        }}
        onChoose={({ codigo }) => {
          // Forgets the search, so that removing the client later leaves an empty field and not
          // the old text.
          setSearch('');
          choose(codigo);
        }}
      />
      {chosen && (
        <p className={styles.chosenClient}>
          {chosen.nombre}
          <button
            className="icon-btn"
            type="button"
            aria-label="Quitar cliente"
            onClick={() => choose('')}
          >
            ✕
          </button>
        </p>
      )}
    </div>
  );
}
