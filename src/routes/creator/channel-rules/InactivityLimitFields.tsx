import { Clock } from 'lucide-react';
import type { InactivityLimits } from '@/clients/classification/channelRules';
import { NumberField } from '@/controls/NumberField';
import type { ReglasCanales } from '@/routes/creator/channel-rules/channelRules';
import styles from './ChannelRules.module.css';

interface InactivityLimitFieldsProps {
  rules: ReglasCanales;
  onChange(part: Partial<ReglasCanales>): void;
}

interface TagLine {
  tag: keyof ReglasCanales['inactivityTagColors'];
  name: string;
  words: string;
  limit?: keyof InactivityLimits;
}

export function InactivityLimitFields({ rules, onChange }: InactivityLimitFieldsProps) {
  const { inactivityConfig: limits, inactivityTagColors: colors } = rules;
  const lines: TagLine[] = [
    { tag: 'activo', name: 'Activo', words: '0 a', limit: 'limiteActivo' },
    {
      tag: 'recuperar',
      name: 'Recuperar',
      words: `${limits.limiteActivo} a`,
      limit: 'limiteRecuperar',
    },
    { tag: 'inactivo', name: 'Inactivo', words: `Más de ${limits.limiteRecuperar} meses` },
  ];
  return (
    <section className="layout-stack-md">
      <h3 className={styles.heading}>
        <Clock aria-hidden="true" /> Clasificación por Inactividad
      </h3>
      {lines.map(({ tag, name, words, limit }) => (
        <div key={tag} className={styles.line} style={{ '--tone': colors[tag] }}>
          <span className={`badge ${styles.tag}`}>{name.toUpperCase()}</span>
          <span className={styles.span}>
            {words}
            {limit ? (
              <>
                <NumberField
                  kind="units"
                  className={`input ${styles.months}`}
                  aria-label={`Meses hasta los que es ${name}`}
                  value={limits[limit]}
                  onChange={(months) =>
                    onChange({ inactivityConfig: { ...limits, [limit]: Number(months) } })
                  }
                />
                meses
              </>
            ) : null}
          </span>
          <input
            className={styles.color}
            type="color"
            title={`Color tag ${name}`}
            value={colors[tag]}
            onChange={({ target }) =>
              onChange({ inactivityTagColors: { ...colors, [tag]: target.value } })
            }
          />
        </div>
      ))}
    </section>
  );
}
