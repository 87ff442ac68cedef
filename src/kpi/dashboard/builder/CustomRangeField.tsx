import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { Group } from '@/kpi/dashboard/builder/builderFields';

interface CustomRange {
  customStartDate: string;
  customEndDate: string;
}

export interface CustomRangeFieldProps {
  form: CustomRange;
  /** Called twice in one turn. */
  change(fields: Partial<CustomRange>): void;
}

export function CustomRangeField({ form, change }: CustomRangeFieldProps) {
  return (
    <Group label="Rango">
      <DateRangePickerButton
        active
        minWidth={170}
        start={form.customStartDate}
        end={form.customEndDate}
        onChangeStart={(customStartDate) => change({ customStartDate })}
        onChangeEnd={(customEndDate) => change({ customEndDate })}
      />
    </Group>
  );
}
