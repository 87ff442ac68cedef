/*
 * Shows the channel, segment and zone filters as three buttons that carry the current choice, and
 * opens the matching sheet on a press. The filters belong to `creator`; only the name of the open
 * sheet is kept here. A confirmed sheet first writes its choice through `setFilter` and then calls
 * `close`, after which the new choice comes back as the button's text.
 */
import { ChevronDown } from 'lucide-react';
import { useState } from 'react';
import type { RouteCreator } from '@/routes/creator/data/useRouteCreator';
import { ChannelFilterSheet } from '@/routes/creator/sheets/ChannelFilterSheet';
import { SegmentFilterSheet } from '@/routes/creator/sheets/SegmentFilterSheet';
import { ZonePickerSheet } from '@/routes/creator/sheets/ZonePickerSheet';
import { choiceLabel, zoneChoiceLabel } from '@/routes/creator/view/creatorLabels';
import styles from './Creator.module.css';

/**
 * Names the sheet to open and also keys the list of steps, so each step needs its own.
 */
type Sheet = 'channel' | 'segment' | 'zones';

/** The three steps that narrow the list, each with its sheet. */
export function FilterSteps({ creator }: { creator: RouteCreator }) {
  // Each sheet passes `setFilter` only the one filter it changes.
  const { filters, setFilter, salesListName } = creator;
  // One value for all three, so two sheets can't be open together. A sheet is mounted only while
  // its name is here, which makes it start afresh from the current filters at each opening.
  const [open, setOpen] = useState<Sheet | null>(null);
  // Serves cancelling as well as confirming, as the sheets call it in both cases.
  const close = () => setOpen(null);
  // Sheet to open, numbered label, and text for the current choice. Channel and segment hold a
  // string and share `choiceLabel`; the zone choice is an array of ids and has its own function,
  // which also needs the name of the assistant's list.
  const steps: [Sheet, string, string][] = [
    ['channel', '1. Canal', choiceLabel(filters.channel, 'Canal', 'Canales')],
    ['segment', '2. Segmento', choiceLabel(filters.segment, 'Segmento', 'Seg.')],
    ['zones', '3. Zona', zoneChoiceLabel(filters.zoneChoice, salesListName)],
  ];
  return (
    <>
      {steps.map(([sheet, label, text]) => (
        <div key={sheet} className="field">
          <span>{label}</span>
          <button
            className={`input ${styles.opener}`}
            type="button"
            aria-haspopup="dialog"
            aria-label={`${label}: ${text}`}
            onClick={() => setOpen(sheet)}
          >
            <span className="cut">{text}</span>
            <ChevronDown aria-hidden="true" />
          </button>
        </div>
      ))}
      {open === 'channel' ? (
        <ChannelFilterSheet
          rules={creator.rules.rules}
          choice={filters.channel}
          onConfirm={(channel) => setFilter({ channel })}
          onClose={close}
        />
      ) : null}
      {open === 'segment' ? (
        <SegmentFilterSheet
          segmentos={creator.segments}
          choice={filters.segment}
          onConfirm={(segment) => setFilter({ segment })}
          onClose={close}
        />
      ) : null}
      {open === 'zones' ? (
        <ZonePickerSheet
          zonas={creator.zones}
          isLoading={creator.awaitsZones}
          selectedZonas={filters.zoneChoice}
          salesListName={salesListName}
          salesListCount={creator.salesListCount}
          onConfirm={(zoneChoice) => setFilter({ zoneChoice })}
          onClose={close}
        />
      ) : null}
    </>
  );
}
