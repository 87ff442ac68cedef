import type { QuerySnapshot } from 'firebase/firestore';

/**
 * Tells for each snapshot of a live query, which must include the changes of metadata, whether it says something. Up to
 * `least` documents of the device alone are no answer: without a connection they only mean that it never held the list.
 */
export function createNewsFilter(least = 0): (snapshot: QuerySnapshot) => boolean {
  let isAnswered = false;
  return (snapshot) => {
    const isNews = isAnswered
      ? snapshot.docChanges().length > 0
      : !snapshot.metadata.fromCache || snapshot.size > least;
    if (isNews) isAnswered = true;
    return isNews;
  };
}
