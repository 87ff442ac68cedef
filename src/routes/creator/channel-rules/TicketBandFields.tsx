import { CircleDollarSign, Plus, Trash2 } from 'lucide-react';
import { NumberField } from '@/controls/NumberField';
import { type ChannelRule, OPEN_ENDED } from '@/routes/creator/channel-rules/channelRules';
import styles from './ChannelRules.module.css';

interface TicketBandFieldsProps {
  bands: readonly ChannelRule[];
  onChange(bands: ChannelRule[]): void;
}

const NEW_BAND: ChannelRule = {
  channel: 'NUEVO',
  minTicket: 0,
  maxTicket: OPEN_ENDED,
  color: '#6366f1',
};

export function TicketBandFields({ bands, onChange }: TicketBandFieldsProps) {
  const edit = (place: number, part: Partial<ChannelRule>) =>
    onChange(bands.map((band, index) => (index === place ? { ...band, ...part } : band)));
  return (
    <section className="layout-stack-md">
      <div className={styles.head}>
        <h3 className={styles.heading}>
          <CircleDollarSign aria-hidden="true" /> Canales por Ticket
        </h3>
        <button className="btn small" type="button" onClick={() => onChange([...bands, NEW_BAND])}>
          <Plus aria-hidden="true" /> Nuevo Canal
        </button>
      </div>
      <div className={`layout-stack-md ${styles.bands}`}>
        {bands.map(({ channel, minTicket, maxTicket, color }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a band has no identity, and its name is being typed
          <div key={place} className={styles.line} style={{ '--tone': color }}>
            <input
              className={styles.color}
              type="color"
              aria-label="Color del canal"
              value={color}
              onChange={({ target }) => edit(place, { color: target.value })}
            />
            <input
              className={`input ${styles.name}`}
              aria-label="Nombre del canal"
              value={channel}
              onChange={({ target }) => edit(place, { channel: target.value.toUpperCase() })}
            />
            <label className={styles.amount}>
              Ticket desde $
              <NumberField
                placeholder="0"
                value={minTicket || ''}
                onChange={(pesos) => edit(place, { minTicket: Number(pesos) })}
              />
            </label>
            <label className={styles.amount}>
              hasta $
              <NumberField
                placeholder="∞"
                value={maxTicket >= OPEN_ENDED ? '' : maxTicket}
                onChange={(pesos) => edit(place, { maxTicket: Number(pesos || OPEN_ENDED) })}
              />
            </label>
            {bands.length > 1 ? (
              <button
                className="icon-btn danger"
                type="button"
                title="Eliminar canal"
                onClick={() => onChange(bands.toSpliced(place, 1))}
              >
                <Trash2 aria-hidden="true" />
              </button>
            ) : null}
          </div>
        ))}
      </div>
    </section>
  );
}
