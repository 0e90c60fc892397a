/** Whether less than so many milliseconds have passed. After the phone's clock was set back nobody knows, so it is old. */
export function isRecent(moment: number, span: number): boolean {
  const age = Date.now() - moment;
  return age >= 0 && age < span;
}
