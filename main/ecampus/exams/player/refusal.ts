/** Why a page or a part of it is not the one that Tovilo knows; for the log only. */
export interface Refusal {
  readonly refusal: string;
}

export const refuse = (refusal: string): Refusal => ({ refusal });

export const isRefusal = (value: object | undefined): value is Refusal => value !== undefined && 'refusal' in value;
