export interface MarketIntelPlaceholderProps {
  className?: string;
}

/** An empty, hidden slot; loaded lazily, therefore the default export. */
export default function MarketIntelPlaceholder({ className = '' }: MarketIntelPlaceholderProps) {
  return <div className={className} style={{ display: 'none' }} aria-hidden="true" />;
}
