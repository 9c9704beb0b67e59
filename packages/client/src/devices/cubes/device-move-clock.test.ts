/*
 * Feeds rows of packets to the move clock and compares the local times it gives them.
 */
import { expect, test } from 'vitest';
import { DeviceMoveClock } from './device-move-clock.ts';

// A packet is written as cube time@arrival: in the first row 1150@600 comes 150 ms after 1000@10
// by the cube's clock, hence 160 and not 600.
test.each([
  ['a burst keeps the spacing of its moves', '1000@10 1150@600 1300@600', '10 160 310'],
  ['a late first packet costs only the next move its spacing', '1000@1080 1150@1155 1300@1330', '1080 1155 1305'],
  [
    'a first packet that came late moves no later turn into the future',
    '1000@400 3000@2010 3150@2200',
    '400 2010 2160',
  ],
  ['a clock that is read anew keeps the order of the moves', '1000@1300 1200@1260 1240@1285', '1300 1300 1300'],
  [
    'a clock that stepped back, stood still or leapt ahead is read anew',
    '2000@0 1500@700 1600@3000 99000@3100',
    '0 700 3000 3100',
  ],
])('%s', (_, packets, stamps) => {
  // The clock remembers the last move, so each row needs a new one.
  const clock = new DeviceMoveClock();
  const stamp = (packet: string) => clock.stamp(...(packet.split('@').map(Number) as [number, number]));
  expect(packets.split(' ').map(stamp).join(' ')).toBe(stamps);
});
