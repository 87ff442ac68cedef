import { useState, useSyncExternalStore } from 'react';
import { todayLocalISODate } from '@/core/calendar/calendarDates';

/** Milliseconds without a hand on mouse, screen or keys, after which nobody is in the middle of something. */
const REST = 2 * 60_000;
const LOOK_EVERY = 60_000;
const HANDS = ['pointermove', 'pointerdown', 'keydown'];

// One day for all screens, so that no two of them disagree.
let day = '';
let lastTouch = 0;
const followers = new Set<() => void>();

function takeUpToday(): void {
  const today = todayLocalISODate();
  if (today === day) return;
  day = today;
  for (const tell of followers) tell();
}

function takeUpTodayAtRest(): void {
  // A device's clock is also set back.
  if (Math.abs(Date.now() - lastTouch) >= REST) takeUpToday();
}

/** The first touch after a rest comes before the timer when the machine has slept. */
function onHands(): void {
  takeUpTodayAtRest();
  lastTouch = Date.now();
}

function onVisibilityChange(): void {
  if (!document.hidden) takeUpToday();
}

let timer: ReturnType<typeof setInterval> | undefined;

function follow(tell: () => void): () => void {
  if (!followers.size) {
    timer = setInterval(takeUpTodayAtRest, LOOK_EVERY);
    document.addEventListener('visibilitychange', onVisibilityChange);
    for (const kind of HANDS) document.addEventListener(kind, onHands, true);
  }
  followers.add(tell);
  return () => {
    followers.delete(tell);
    if (followers.size) return;
    clearInterval(timer);
    document.removeEventListener('visibilitychange', onVisibilityChange);
    for (const kind of HANDS) document.removeEventListener(kind, onHands, true);
  };
}

function workingDay(): string {
  if (!followers.size) day = todayLocalISODate();
  return day;
}

/**
 * The local day, YYYY-MM-DD, for whatever is drawn. It turns at midnight, but never under somebody's hands: then once
 * they rest, or when the page is next looked at.
 */
export function useWorkingDate(): string {
  return useSyncExternalStore(follow, workingDay);
}

/** A moment of the working day, taken anew when the day turns: for ages in days, which needn't be counted each minute. */
export function useWorkingMoment(): Date {
  'use no memo';
  const today = useWorkingDate();
  const [taken, setTaken] = useState(() => ({ today, moment: new Date() }));
  if (taken.today === today) return taken.moment;
  const moment = new Date();
  setTaken({ today, moment });
  return moment;
}

/**
 * For the form of a new record, which would keep yesterday's date: calls `renew` once after each turn of the day, while the
 * component draws. Renew only what nobody has begun to fill.
 */
export function useTurnOfDay(renew: () => void): void {
  const today = useWorkingDate();
  const [seen, setSeen] = useState(today);
  if (seen === today) return;
  setSeen(today);
  renew();
}
