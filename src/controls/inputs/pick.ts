/**
 * What a control's `pick` hands over. It is emitted for the user's own choice or Clear, after the model is written, and
 * never for what the control writes by itself. The same value may be picked again.
 */
export type PickEvent<Value = string> = [value: Value, former: Value];
