/** The two lengths that are no move counts. Apart from the search, which the screens need not load. */

/** No solution under the restriction, or the step does not apply to the view. */
export const NONE = 0xffff_ffff;
/** The restricted search gave up. */
export const UNDECIDED = 0xffff_fffe;
