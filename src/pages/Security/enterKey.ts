/** Enter goes to the form's next field, and sends from the last one. */
export function goOnOrSend({ target }: Event, send: () => unknown): void {
  const field = target as HTMLInputElement;
  const fields = [...field.form!.querySelectorAll<HTMLInputElement>('.inp-input')];
  const next = fields[fields.indexOf(field) + 1];
  if (next) {
    next.focus();
    return;
  }
  field.blur();
  void send();
}
