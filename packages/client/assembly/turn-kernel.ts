/**
 * Turns the layers of a simulated cube of any order, over flat arrays that the caller has laid out in this memory.
 * `sim/setup/layer-rotations.ts` says what the arrays hold, and does the same in script.
 */

export function free_memory(): usize {
  return __heap_base;
}

export function apply_rotates(
  rotations: usize, rotationCount: u32, flat: usize, offsets: usize,
  vecX: usize, vecY: usize, vecZ: usize, rotIdx: usize,
  occupants: usize, scratch: usize, compose: usize, order: i32,
): void {
  const middle = <f32>(order - 1) * 0.5;
  for (let turn: u32 = 0; turn < rotationCount; turn++) {
    const code = load<u32>(rotations + turn * 8);
    const key = load<u32>(rotations + turn * 8, 4);
    const first = load<u32>(offsets + key * 4);
    const count = load<u32>(offsets + key * 4, 4) - first;

    // The whole layer is read before any of it is written: its pieces move into each other's cells.
    for (let i: u32 = 0; i < count; i++) {
      store<i32>(scratch + i * 4, load<i32>(occupants + load<u32>(flat + (first + i) * 4) * 4));
    }

    // A quarter turn takes (a, b) to (b, -a), where a and b are the two axes after the layer's own.
    const axis = code >> 2;
    const quarters = code & 3;
    const alongA = axis == 0 ? vecY : axis == 1 ? vecZ : vecX;
    const alongB = axis == 0 ? vecZ : axis == 1 ? vecX : vecY;
    for (let i: u32 = 0; i < count; i++) {
      const instance = load<u32>(scratch + i * 4) - 1;
      const at = instance * 4;
      const a = load<f32>(alongA + at);
      const b = load<f32>(alongB + at);
      store<f32>(alongA + at, quarters == 1 ? b : quarters == 2 ? -a : -b);
      store<f32>(alongB + at, quarters == 1 ? -a : quarters == 2 ? -b : a);
      const x = <i32>(load<f32>(vecX + at) + middle);
      const y = <i32>(load<f32>(vecY + at) + middle);
      const z = <i32>(load<f32>(vecZ + at) + middle);
      store<u32>(occupants + <usize>((z * order + y) * order + x) * 4, instance + 1);
      store<u8>(rotIdx + instance, load<u8>(compose + <u32>load<u8>(rotIdx + instance) * 12 + code));
    }
  }
}
