import './notice.css';

/** Tells in passing that a command went well: nothing to close, so that the next one can follow at once. */
export function showNotice(text: string): void {
  if (!text) return;
  document.querySelector('.list-notice')?.remove();
  const notice = document.createElement('p');
  notice.className = 'list-notice';
  notice.setAttribute('role', 'status');
  notice.addEventListener('animationend', () => notice.remove());
  document.body.append(notice);
  // Screen readers tell what changes in a part they know already.
  requestAnimationFrame(() => (notice.textContent = text));
}
