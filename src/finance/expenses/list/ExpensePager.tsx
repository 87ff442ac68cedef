import styles from './ExpenseTable.module.css';

export interface ExpensePagerProps {
  /** From 1. */
  page: number;
  pages: number;
  onPage(page: number): void;
}

const NUMBERS_SHOWN = 5;

export function ExpensePager({ page, pages, onPage }: ExpensePagerProps) {
  const count = Math.min(pages, NUMBERS_SHOWN);
  const first = Math.max(1, Math.min(page - 2, pages - count + 1));
  const numbers = Array.from({ length: count }, (_, place) => first + place);
  const buttons = [
    { text: '‹', label: 'Página anterior', target: page - 1 },
    ...numbers.map((target) => ({ text: String(target), label: `Página ${target}`, target })),
    { text: '›', label: 'Página siguiente', target: page + 1 },
  ];
  return (
    <nav className={styles.pager} aria-label="Páginas">
      {buttons.map(({ text, label, target }) => (
        <button
          key={label}
          className={target === page ? 'btn small secondary' : 'btn small'}
          type="button"
          aria-label={label}
          aria-current={target === page ? 'page' : undefined}
          disabled={target < 1 || target > pages}
          onClick={() => onPage(target)}
        >
          {text}
        </button>
      ))}
    </nav>
  );
}
