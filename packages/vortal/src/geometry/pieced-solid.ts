/**
 * The third layer of a generated puzzle: stickers that no plane parts make a piece (a "cubie"), and pieces that can
 * take each other's place make an orbit.
 *
 * The numbers given out here are those of the puzzle's definition and of the sticker ids in every stored picture.
 */
import { CutSolid } from './cut-solid.ts';
import { startingAt } from './face.ts';
import { initialMapper, type MapperMarker, mapperMarker, resolveMapper } from './mapper-choice.ts';
import type { NotationMapper } from './notation-mapper.ts';
import type { FeatureKind } from './puzzle-description.ts';
import { centroid, type Quat } from './quat.ts';
import { faceSet } from './solid.ts';
import { standardCubeIndexes } from './standard-cube-order.ts';

/** By the number of stickers of a piece, from one on. */
const orbitNames = ['CENTERS', 'EDGES', 'CORNERS', 'C4RNER', 'C5RNER', 'CORE'];

export class PiecedSolid extends CutSolid {
  /** These two serve `findface`, and are let go once the moves are known. */
  faceCenterMass: Quat[] = [];
  readonly faceListHash = new Map<string, number[]>();

  /** The stickers of each cubie, from the one on its marked face counterclockwise. */
  readonly cubies: number[][] = [];
  readonly faceToCubie: number[] = [];
  /** A sticker's place in its cubie, which is its orientation number. */
  readonly faceToCubieOrd: number[] = [];

  // One entry for each orbit:
  readonly cubieSetNames: string[] = [];
  readonly cubieOrbitSizes: number[] = [];
  readonly orbitOrientations: number[] = [];
  readonly cubieSetCubies: number[][] = [];

  // One entry for each cubie:
  readonly cubieSetNums: number[] = [];
  /** Its number within its orbit. */
  cubieOrdNums: number[] = [];
  /** Cubies of one orbit that look alike have the same value. */
  readonly cubieValueMap: number[] = [];

  fixedCubie = -1;
  /** An oriented centre's sticker and cubie, with its number of orientations. */
  readonly duplicatedFaces: (number | undefined)[] = [];
  readonly duplicatedCubies: (number | undefined)[] = [];

  notationMapper: NotationMapper = initialMapper(this.puzzleDescription, this.swizzler);
  addNotationMapper: MapperMarker = mapperMarker(this.puzzleDescription);
  readonly standardCubeOrder: boolean = this.addNotationMapper === 'NxNxNCubeMapper';

  /** Called once, right after construction. */
  allstickers(): void {
    const firstFace = this.faces;
    this.faces = this.basePlaneRotations.flatMap((rotation) => firstFace.map((sticker) => sticker.rotate(rotation)));
    this.log(`Total stickers is now ${this.faces.length}`);
    this.faceCenterMass = this.faces.map((sticker) => sticker.centermass());
    this.findAxes();
    this.notationMapper = resolveMapper(this.addNotationMapper, this.notationMapper, this);
    this.addNotationMapper = '';
    this.#groupStickers();
    for (const stickers of this.faceListHash.values()) {
      if (stickers.length !== this.baseFaceCount) this.#addCubie(stickers);
    }
    for (let cubie = 0; cubie < this.cubies.length; cubie++) {
      if (this.cubieSetNums[cubie] === undefined) this.#addOrbit(cubie);
    }
    if (this.standardCubeOrder && this.stickersPerFace >= 4) this.cubieOrdNums = standardCubeIndexes(this);
    const { fixedPieceType } = this.options;
    if (fixedPieceType) {
      this.fixedCubie = this.cubies.findIndex((_, cubie) => this.cubieKind(cubie) === fixedPieceType);
      if (this.fixedCubie < 0) throw new Error(`Could not find a cubie of type ${fixedPieceType} to fix.`);
    }
    this.log(`Cubie orbit sizes ${this.cubieOrbitSizes.join(',')}`);
  }

  /** A piece that shows on every face is the core: each of its stickers counts as a piece of its own. */
  #groupStickers(): void {
    this.faceCenterMass.forEach((center, sticker) => {
      const key = this.keyface2(center);
      const stickers = this.faceListHash.get(key) ?? [];
      this.faceListHash.set(key, stickers);
      if (stickers.push(sticker) !== this.baseFaceCount) return;
      this.log('Splitting core.');
      for (const [i, member] of stickers.entries()) this.faceListHash.set(`${key} ${i}`, [member]);
    });
    this.log(`Cubies: ${this.faceListHash.size}`);
  }

  /** The sticker whose centre is at the point. */
  findface(point: Quat): number {
    const stickers = this.faceListHash.get(this.keyface2(point))!;
    return stickers.find((sticker) => this.faceCenterMass[sticker]!.isNear(point)) ?? stickers.at(-1)!;
  }

  #addCubie(unordered: readonly number[]): void {
    const around = unordered.length > 2 ? this.#counterclockwise(unordered) : unordered;
    const faces = around.map((sticker) => this.getfaceindex(sticker));
    const marked = faces.indexOf(this.markedFaceLookup.get(faceSet(faces)) ?? -1);
    if (marked < 0) throw new Error('Could not find marked face in list');
    const stickers = startingAt(around, marked);
    stickers.forEach((sticker, orientation) => {
      this.faceToCubie[sticker] = this.cubies.length;
      this.faceToCubieOrd[sticker] = orientation;
    });
    this.cubies.push(stickers);
  }

  /** By their angle round the piece: swapping neighbours until each turn is to the left could leave five as a star. */
  #counterclockwise(stickers: readonly number[]): number[] {
    const outwards = centroid(stickers.map((sticker) => this.faceCenterMass[sticker]!)).makenormal();
    const x = outwards.orthogonal();
    const y = outwards.cross(x);
    const angleOf = (sticker: number) =>
      Math.atan2(this.faceCenterMass[sticker]!.dot(y), this.faceCenterMass[sticker]!.dot(x));
    return [...stickers].sort((a, b) => angleOf(a) - angleOf(b));
  }

  /** Walks breadth first from a cubie to wherever the axes can turn it. */
  #addOrbit(first: number): void {
    const orbit = this.cubieSetNames.length;
    const stickerCount = this.cubies[first]!.length;
    const members = [first];
    const looks: number[] = [];
    this.cubieSetNums[first] = orbit;
    for (const [index, cubie] of members.entries()) {
      const sticker = this.cubies[cubie]![0]!;
      const look = stickerCount === 1 ? this.getfaceindex(sticker) : cubie;
      if (!looks.includes(look)) looks.push(look);
      this.cubieOrdNums[cubie] = index;
      this.cubieValueMap[cubie] = looks.indexOf(look);
      if (members.length >= this.rotations.length) continue;
      for (const [turn] of this.moveRotations) {
        const reached = this.faceToCubie[this.findface(this.faceCenterMass[sticker]!.rotatepoint(turn!))]!;
        if (this.cubieSetNums[reached] !== undefined) continue;
        this.cubieSetNums[reached] = orbit;
        members.push(reached);
      }
    }
    const name = orbitNames[Math.min(stickerCount, orbitNames.length) - 1]!;
    const earlier = this.cubieSetNames.filter((other) => other.startsWith(name)).length;
    this.cubieSetNames.push(earlier === 0 ? name : `${name}${earlier + 1}`);
    this.orbitOrientations.push(stickerCount);
    this.cubieSetCubies.push(members);
    this.cubieOrbitSizes.push(members.length);
  }

  /** Centre ("f"), edge ("e") or corner ("v"), by the number of stickers. */
  cubieKind(cubie: number): FeatureKind {
    const stickerCount = this.duplicatedCubies[cubie] ? 1 : this.cubies[cubie]!.length;
    if (stickerCount > 2) return 'v';
    return stickerCount === 2 ? 'e' : 'f';
  }

  /** Whether the options switch this kind of piece off. */
  skipbyori(cubie: number): boolean {
    const { includeCenterOrbits: f, includeEdgeOrbits: e, includeCornerOrbits: v } = this.options;
    return !{ f, e, v }[this.cubieKind(cubie)];
  }

  skipcubie(cubie: number): boolean {
    return this.skipbyori(cubie);
  }

  graybyori(cubie: number): boolean {
    const { grayCenters: f, grayEdges: e, grayCorners: v } = this.options;
    return { f, e, v }[this.cubieKind(cubie)] || this.skipbyori(cubie);
  }

  omitSet(orbitName: string): boolean {
    return this.options.excludeOrbits.includes(orbitName);
  }

  summaryText(): string {
    return [
      `Faces ${this.baseFaceCount}`,
      `Stickers per face ${this.stickersPerFace}`,
      `Short edge ${this.shortestEdge}`,
      `Cubies ${this.cubies.length}`,
      `Edge distance ${this.edgeDistance}`,
      `Vertex distance ${this.vertexDistance}`,
    ].join('\n');
  }
}
