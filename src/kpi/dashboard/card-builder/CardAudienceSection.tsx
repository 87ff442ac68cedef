import { useState } from 'react';
import type { AdminUser } from '@/core/users/adminUsers';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group, SelectField, Tick } from '@/kpi/dashboard/builder/builderFields';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

interface CardAudienceProps extends CardSectionProps {
  users: readonly AdminUser[];
}

const ROLES = [
  { id: 'ALL', label: 'Visible para TODOS' },
  { id: 'ADMIN', label: 'Solo ADMINISTRADORES' },
  { id: 'VENDEDOR', label: 'Solo VENDEDORES' },
];

const PLACES = [
  ['showInDashboard', 'Vista Global (Dashboard)', kpiUiIcons.Globe],
  ['showInInicio', 'Vista Inicio', kpiUiIcons.Home],
  ['showInVendedorProfile', 'Mi Desempeño (Vendedor)', kpiUiIcons.User],
  ['showInClientView', 'Vista Cliente', kpiUiIcons.Store],
  ['showInProviderView', 'Vista Proveedor', kpiUiIcons.Warehouse],
  ['showInVentasView', 'Vista Ventas', kpiUiIcons.DollarSign],
  ['hideOnMobile', 'Ocultar en Celular', kpiUiIcons.Smartphone],
] as const;

const MOST_CHIPS = 120;

const nameOf = ({ username, name }: AdminUser) => username || name || '';

export function CardAudienceSection(props: CardAudienceProps) {
  const { form, change } = props;
  const [isOpen, setOpen] = useState(false);
  return (
    <div className={styles.inset}>
      <div className={styles.row}>
        <b className={styles.grows}>Contexto de Visualización</b>
        <button
          type="button"
          className="btn small"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {isOpen ? 'Ocultar' : 'Mostrar'}
        </button>
      </div>
      {isOpen && (
        <>
          <SelectField
            label="¿QUIÉN PUEDE VERLO?"
            choices={ROLES}
            value={form.targetRole}
            onChange={(targetRole) => change({ targetRole })}
          />
          <UserChips {...props} />
          <div className="field">
            {PLACES.map(([field, label, icon]) => (
              <Tick
                key={field}
                label={label}
                icon={icon}
                value={form[field]}
                onChange={(on) => change({ [field]: on })}
              />
            ))}
          </div>
        </>
      )}
    </div>
  );
}

function UserChips({
  form: { targetRole, specificUserIds: picked },
  change,
  users,
}: CardAudienceProps) {
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  const sorted = users.toSorted((a, b) => nameOf(a).localeCompare(nameOf(b)));
  const found = sorted.filter(
    ({ username, name }) =>
      !wanted || [username, name].some((text) => text?.toLowerCase().includes(wanted)),
  );
  const toggle = (id: string) =>
    change({
      specificUserIds: picked.includes(id)
        ? picked.filter((other) => other !== id)
        : [...picked, id],
    });
  const showsChips = targetRole !== 'ALL' || wanted !== '' || picked.length > 0;

  return (
    <Group label="USUARIOS ESPECÍFICOS">
      <div className="search-bar">
        <input
          placeholder="Buscar"
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
      </div>
      {showsChips ? (
        <div className={styles.chips}>
          {found.slice(0, MOST_CHIPS).map((user) => (
            <button
              key={user.id}
              type="button"
              className={styles.choice}
              aria-pressed={picked.includes(user.id)}
              onClick={() => toggle(user.id)}
            >
              {nameOf(user)} {picked.includes(user.id) && '×'}
            </button>
          ))}
        </div>
      ) : (
        <p className={styles.note}>
          Escriba para buscar usuarios o cambie la visibilidad para seleccionar específicos.
        </p>
      )}
      {showsChips && !wanted && users.length > MOST_CHIPS && (
        <p className={styles.note}>Mostrando 120 usuarios. Escriba para filtrar.</p>
      )}
    </Group>
  );
}
