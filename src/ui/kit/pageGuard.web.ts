/**
 * Has the browser ask before the page is closed or loaded anew, whenever something typed would go with it. Answers how
 * to end that.
 */
export function guardPage(wouldLose: () => boolean): () => void {
  const ask = (event: Event) => {
    if (wouldLose()) event.preventDefault();
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
