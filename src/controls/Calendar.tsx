/*
 * Wraps react-day-picker with the app's language, styles and arrow icons, leaving selection and
 * the remaining behaviour to the props.
 */
import { ChevronDown, ChevronLeft, ChevronRight, ChevronUp } from 'lucide-react';
import { DayPicker, type DayPickerProps } from 'react-day-picker';
import { es } from 'react-day-picker/locale/es';
import styles from './Calendar.module.css';

/**
 * Keyed by the orientation names that the picker passes to its Chevron component.
 */
const chevrons = { left: ChevronLeft, right: ChevronRight, up: ChevronUp, down: ChevronDown };

function Chevron({ orientation = 'right' }: { orientation?: keyof typeof chevrons }) {
  const Glyph = chevrons[orientation];
  return <Glyph size={20} aria-hidden="true" />;
}

/** One month, in Spanish, weeks from Monday. */
export function Calendar(props: DayPickerProps) {
  // The caller's props are spread first, so the fixed settings below win over them.
  return (
    <DayPicker
      {...props}
      locale={es}
      weekStartsOn={1}
      numberOfMonths={1}
      classNames={styles}
      components={{ Chevron }}
    />
  );
}
