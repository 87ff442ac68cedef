import { useId, useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group, SelectField, Slider, TextField, Tick } from '@/kpi/dashboard/builder/builderFields';
import { iconLabel, KpiIconGrid } from '@/kpi/dashboard/builder/KpiIconGrid';
import { ChallengeSample } from '@/kpi/dashboard/card-builder/ChallengeSample';
import { ExcludedDates } from '@/kpi/dashboard/card-builder/ExcludedDates';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { MetricOptions } from '@/kpi/dashboard/card-builder/MetricOptions';
import { TargetField } from '@/kpi/dashboard/card-builder/TargetField';
import { metricEntryByKey } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { kpiCardIcon } from '@/kpi/engine/icons/kpiCardIcons';

const DISPLAY_MODES = [
  { id: 'detailed', label: 'Detallada' },
  { id: 'compact', label: 'Compacta' },
];

const ALIGNMENTS = [
  { id: 'left', label: 'Izquierda' },
  { id: 'center', label: 'Centro' },
  { id: 'right', label: 'Derecha' },
];

const DATES = [
  ['challengeStartDate', 'Inicio'],
  ['challengeDeadline', 'Fin'],
] as const;

const SHOWN_LINES = [
  ['challengeShowStatus', 'Estado y días'],
  ['challengeShowValues', 'Valores'],
  ['challengeShowPercentage', 'Porcentaje'],
  ['challengeShowGap', 'Faltante'],
  ['challengeShowDailyTarget', 'Meta diaria'],
] as const;

export function CardChallengeSection(card: CardSectionProps) {
  const { form, change } = card;
  return (
    <div className={styles.inset}>
      <Tick
        label="ACTIVAR MODO RETO"
        color={form.cardIconColor}
        value={form.isChallenge}
        onChange={(isChallenge) => change({ isChallenge })}
      />
      {form.isChallenge && (
        <>
          <ChallengeGoal {...card} />
          <ChallengeLook {...card} />
          <SuccessIcon {...card} />
        </>
      )}
    </div>
  );
}

function ChallengeGoal({ form, change }: CardSectionProps) {
  const metricId = useId();
  const isMoney = form.challengeType === 'CURRENCY';
  const otherSign = form.challengeType === 'PERCENTAGE' ? '%' : '#';
  const chooseMetric = (key: string) => {
    const entry = metricEntryByKey(key);
    change({
      challengeFieldKey: key,
      challengeFieldLabel: entry?.l ?? key,
      challengeType: entry?.t ?? 'NUMBER',
    });
  };
  return (
    <>
      <div className="field">
        <label htmlFor={metricId}>Métrica del Reto</label>
        <select
          id={metricId}
          value={form.challengeFieldKey}
          onChange={({ target }) => chooseMetric(target.value)}
        >
          <option value="">-- Seleccionar métrica del reto --</option>
          <MetricOptions figuresOnly />
        </select>
      </div>
      <TargetField
        label="Meta del Reto"
        sign={isMoney ? '$' : otherSign}
        placeholder={isMoney ? 'Ej: 50.000.000' : 'Ej: 100'}
        text={form.challengeTargetText}
        onChange={(challengeTargetText) => change({ challengeTargetText })}
      />
      <div className={styles.pair}>
        {DATES.map(([field, label]) => (
          <Group key={field} label={label}>
            <DatePickerButton
              fullWidth
              value={form[field]}
              onChange={(day) => change({ [field]: day })}
            />
          </Group>
        ))}
      </div>
      <Tick
        label="Incluir Sábados (Lun - Sáb)"
        value={form.challengeIncludeSaturdays}
        onChange={(challengeIncludeSaturdays) => change({ challengeIncludeSaturdays })}
      />
      <ExcludedDates
        label="Excepciones del Reto"
        dates={form.challengeExcludedDates}
        onChange={(challengeExcludedDates) => change({ challengeExcludedDates })}
      />
    </>
  );
}

function ChallengeLook({ form, change }: CardSectionProps) {
  return (
    <Group label="Diseño del reto">
      <TextField
        label="Título mostrado en la card"
        placeholder="Ej: Meta especial de agosto"
        value={form.challengeTitle}
        onChange={(challengeTitle) => change({ challengeTitle })}
      />
      <div className={styles.pair}>
        <SelectField
          label="Presentación"
          choices={DISPLAY_MODES}
          value={form.challengeDisplayMode}
          onChange={(challengeDisplayMode) => change({ challengeDisplayMode })}
        />
        <SelectField
          label="Alineación"
          choices={ALIGNMENTS}
          value={form.challengeTextAlign}
          onChange={(challengeTextAlign) => change({ challengeTextAlign })}
        />
      </div>
      <Slider
        label={`Grosor de la barra: ${form.challengeBarHeight}px`}
        min={4}
        max={16}
        step={1}
        value={form.challengeBarHeight}
        onChange={(challengeBarHeight) => change({ challengeBarHeight })}
      />
      <p className={styles.note}>
        La barra, el porcentaje y el faltante usan el color de la tarjeta.
      </p>
      <div className={styles.pair}>
        {SHOWN_LINES.map(([field, label]) => (
          <Tick
            key={field}
            label={label}
            value={form[field]}
            onChange={(on) => change({ [field]: on })}
          />
        ))}
      </div>
      <ChallengeSample form={form} />
    </Group>
  );
}

function SuccessIcon({ form, change }: CardSectionProps) {
  const [isOpen, setOpen] = useState(false);
  const pick = (challengeSuccessIcon: string) => {
    change({ challengeSuccessIcon });
    setOpen(false);
  };
  return (
    <Group label="Icono al completar">
      <button
        type="button"
        className={styles.choice}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {kpiCardIcon(form.challengeSuccessIcon)} <b>{iconLabel(form.challengeSuccessIcon)}</b>
        {isOpen ? 'Ocultar' : 'Elegir icono'}
      </button>
      {isOpen && (
        <KpiIconGrid
          selected={form.challengeSuccessIcon}
          color={form.cardIconColor}
          onPick={pick}
        />
      )}
    </Group>
  );
}
