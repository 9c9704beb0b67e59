/** Reads the names of edges and vertices, which are the names of their faces run together in any order. */

/** A family such as "Rv" or "Rw" as its grip and that last letter; a lower-case family has none. */
export function splitFamily(family: string): [grip: string, suffix: string] {
  return /^[A-Z].*[vw]$/.test(family) ? [family.slice(0, -1), family.slice(-1)] : [family, ''];
}

export class FaceNameSwizzler {
  readonly facenames: readonly string[];
  /** Whether names can be run together without a separator. */
  readonly prefixFree: boolean;
  gripnames: readonly string[] = [];

  constructor(facenames: readonly string[]) {
    this.facenames = facenames;
    this.prefixFree = !facenames.some((name, i) => facenames.some((other, j) => i !== j && name.startsWith(other)));
  }

  setGripNames(names: readonly string[]): void {
    this.gripnames = names;
  }

  splitByFaceNames(text: string): number[] {
    const faces = this.#split(text);
    if (!faces) throw new Error(`Could not split ${text} into face names.`);
    return faces;
  }

  #split(text: string): number[] | undefined {
    const faces: number[] = [];
    for (let at = 0; at < text.length; ) {
      if (at > 0 && text[at] === '_') at++;
      let longest = '';
      for (const name of this.facenames) if (name.length > longest.length && text.startsWith(name, at)) longest = name;
      if (!longest) return undefined;
      faces.push(this.facenames.indexOf(longest));
      at += longest.length;
    }
    return faces;
  }

  joinByFaceIndices(faces: readonly number[]): string {
    return faces.map((face) => this.facenames[face]).join(this.prefixFree ? '' : '_');
  }

  /** Whether a names the grip b. Three faces are enough to name a vertex where more of them meet. */
  spinmatch(a: string, b: string): boolean {
    if (a === b) return true;
    const [facesA, facesB] = [this.#split(a), this.#split(b)];
    if (!facesA || !facesB || (facesA.length !== facesB.length && facesA.length < 3)) return false;
    return facesA.every((face, i) => facesA.indexOf(face) === i && facesB.includes(face));
  }

  /** The same for two rotations. */
  spinmatchv(a: string, b: string): boolean {
    return a.endsWith('v') && b.endsWith('v') ? this.spinmatch(a.slice(0, -1), b.slice(0, -1)) : this.spinmatch(a, b);
  }

  /** The grip that a family stands for; without its suffix but otherwise as it came when there is none. */
  unswizzle(family: string): string {
    const [grip] = splitFamily(family);
    const upper = grip.toUpperCase();
    return this.gripnames.find((name) => this.spinmatch(upper, name)) ?? grip;
  }
}
