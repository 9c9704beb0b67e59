/** Which events have practice tools of their own. */

const drillEvents: ReadonlySet<string> = new Set(['333', '333oh', '333fm', 'oll', 'pll']);
const speffzEvents: ReadonlySet<string> = new Set(['333bld', '333ni', '333mbld']);

export const isDrillEvent = (event: string): boolean => drillEvents.has(event);
export const isSpeffzEvent = (event: string): boolean => speffzEvents.has(event);
