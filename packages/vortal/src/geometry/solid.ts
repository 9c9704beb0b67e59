/** The first layer of a generated puzzle: the uncut solid, with a name for every face, edge and vertex. */
import { Face, startingAt } from './face.ts';
import { FaceNameSwizzler } from './face-name-swizzler.ts';
import { type PartialGeometryOptions, PuzzleGeometryOptions } from './geometry-options.ts';
import type { FeatureKind, PuzzleDescription } from './puzzle-description.ts';
import type { Quat } from './quat.ts';
import { baseQuaternions, defaultColors, defaultFeatureNames, defaultNets, type Net } from './shape-defaults.ts';
import { closeRotations, distinctPlaneRotations, faceVertices } from './symmetry.ts';

const banner = 'PuzzleGeometry 0.1, the puzzle generator of Vortal.';

export type Named<T> = readonly [T, name: string];
export type Feature = readonly [direction: Quat, name: string, kind: FeatureKind];

/**
 * Packs face numbers into one integer, one bit per face, so the order of the faces and repeats
 * make no difference: [0, 2] and [2, 0] both give 5. The bits come from a 32-bit shift, so numbers
 * must stay below 32.
 */
export const faceSet = (faces: readonly number[]): number => faces.reduce((set, face) => set | (1 << face), 0);

/**
 * Midpoint i lies between vertices i and i + 1, and the last wraps round to vertex 0. Its index is
 * therefore the edge number used in `faceNeighbors`.
 */
const edgeMidpoints = (vertices: readonly Quat[]): Quat[] =>
  vertices.map((vertex, i) => vertex.sum(vertices[(i + 1) % vertices.length]!).smul(0.5));

export class Solid {
  readonly puzzleDescription: PuzzleDescription;
  readonly options: PuzzleGeometryOptions;
  readonly rotations: readonly Quat[];
  /** For each face the rotation that carries face 0 onto it. */
  readonly basePlaneRotations: readonly Quat[];
  /**
   * Images of the first generator read as a plane, without the step that puts `facePlanes` at
   * distance 1.
   */
  readonly basePlanes: readonly Quat[];
  readonly baseFaceCount: number;
  /** The faces lie at distance 1; so do those of `faceNames` and `facePlanes`. */
  readonly baseFaces: readonly Face[];
  readonly edgeDistance: number;
  readonly vertexDistance: number;
  readonly net: Net;
  /**
   * Built afresh for each solid, so a change here does not reach another puzzle.
   */
  readonly colors: Record<string, string>;
  /** For each face, the face across each of its edges. Edge i joins vertices i and i + 1. */
  readonly faceNeighbors: readonly (readonly number[])[];
  readonly faceNames: readonly Named<readonly Quat[]>[];
  readonly facePlanes: readonly Named<Quat>[];
  readonly edgeNames: Named<Quat>[] = [];
  readonly vertexNames: Named<Quat>[] = [];
  /** All faces, then all edges, then all vertices. */
  readonly geometryNormals: readonly Feature[];
  /** From the faces of a piece to the one that marks its orientation 0. */
  readonly markedFaceLookup = new Map<number, number>();
  readonly swizzler: FaceNameSwizzler;

  /**
   * The steps depend on each other: rotations give planes, planes give polygons, polygons give
   * neighbours, and neighbours with the net give names. A face keeps one number throughout, its
   * index in `basePlaneRotations`.
   */
  constructor(description: PuzzleDescription, options: PartialGeometryOptions) {
    this.puzzleDescription = description;
    this.options = new PuzzleGeometryOptions(options);
    if (this.options.verbosity > 0) console.log(this.header('# '));
    const generators = baseQuaternions.get(description.shape);
    if (!generators) throw new Error(`Bad shape argument: ${description.shape}`);
    this.rotations = closeRotations(generators);
    this.log(`Rotations: ${this.rotations.length}`);

    const [firstPlane] = generators;
    this.basePlaneRotations = distinctPlaneRotations(firstPlane, this.rotations);
    this.basePlanes = this.basePlaneRotations.map((rotation) => firstPlane.rotateplane(rotation));
    this.baseFaceCount = this.basePlanes.length;
    this.net = defaultNets()[this.baseFaceCount]!;
    this.colors = defaultColors()[this.baseFaceCount]!;
    this.log(`Base planes: ${this.baseFaceCount}`);

    // The plane of face 0, moved out to distance 1. The rotations that gave `basePlanes` are
    // applied to it again, so index i means the same face in both lists.
    const boundary = firstPlane.makenormal().makecut(1);
    const planes = this.basePlaneRotations.map((rotation) => boundary.rotateplane(rotation));
    const vertices = faceVertices(planes);
    this.log(`Face vertices: ${vertices.length}`);
    this.log(`Boundary is ${boundary}`);
    // One edge and one vertex are enough because the solid is regular. For the cube, with faces at
    // distance 1, these come to √2 and √3.
    this.edgeDistance = edgeMidpoints(vertices)[0]!.len();
    this.vertexDistance = vertices[0]!.len();

    const polygons = this.basePlaneRotations.map((rotation) => rotation.rotateface(vertices));
    this.baseFaces = polygons.map((polygon) => new Face(polygon));
    this.faceNeighbors = neighborsOf(polygons);
    const names = namesFromNet(this.net, this.faceNeighbors);
    this.faceNames = polygons.map((polygon, face) => [polygon, names[face]!]);
    this.facePlanes = planes.map((plane, face) => [plane, names[face]!]);
    // Splits and joins face names for the three calls below, so it has to exist first. The marks
    // must also be set before edges and vertices are named, because `#nameOf` looks them up.
    this.swizzler = new FaceNameSwizzler(names);
    this.#markFaces();
    this.#nameEdges();
    this.#nameVertices();

    const kinds = [
      ['Face', 'f', this.facePlanes],
      ['Edge', 'e', this.edgeNames],
      ['Vertex', 'v', this.vertexNames],
    ] as const;
    for (const [word, , features] of kinds) this.log(`${word} names: ${features.map(([, name]) => name).join(' ')}`, 2);
    this.geometryNormals = kinds.flatMap(([, kind, features]) =>
      features.map(([place, name]): Feature => [place.makenormal(), name, kind]),
    );
    // Grip names follow the order of `geometryNormals`: faces, edges, vertices.
    this.swizzler.setGripNames(this.geometryNormals.map(([, name]) => name));
    this.log(`Distances: face 1 edge ${this.edgeDistance} vertex ${this.vertexDistance}`);
  }

  #markFaces(): void {
    const { corners, edges, centers } = defaultFeatureNames[this.baseFaceCount]!;
    const facesOfEach = (names: string) => names.split(' ').map((name) => this.swizzler.splitByFaceNames(name));
    for (let face = 0; face < this.baseFaceCount; face++) this.markedFaceLookup.set(1 << face, face);
    // The key is a set, so a piece is found whichever of its faces comes first in a walk. For the
    // cube corner URF the value is the number of U.
    for (const faces of facesOfEach(`${corners} ${edges}`)) this.markedFaceLookup.set(faceSet(faces), faces[0]!);
    for (const [face, towards] of facesOfEach(centers)) this.markedFaceLookup.set(this.#centerKey(face!), towards!);
  }

  /** A centre is marked by a face it does not lie on; one more bit keeps its entry apart. */
  #centerKey(face: number): number {
    // The extra bit is one past the last face. On a cube face 0 gets 1 + 64 = 65, while the entry
    // for the face by itself stays at 1.
    return faceSet([face, this.baseFaceCount]);
  }

  /** The neighbour to which the centre of a face points when it is not twisted. */
  centerMark(face: number): number {
    return this.markedFaceLookup.get(this.#centerKey(face))!;
  }

  /** The faces round a piece, from the marked one on. */
  #nameOf(faces: readonly number[]): string {
    // A set of faces without an entry yields -1, which is no face number, so the search fails and
    // the error below is thrown.
    const marked = faces.indexOf(this.markedFaceLookup.get(faceSet(faces)) ?? -1);
    if (marked < 0) throw new Error("Internal error; couldn't find face name when fixing corners");
    return this.swizzler.joinByFaceIndices(startingAt(faces, marked));
  }

  #nameEdges(): void {
    this.faceNames.forEach(([polygon], face) => {
      edgeMidpoints(polygon).forEach((midpoint, edge) => {
        // Each edge is met twice, once from either face. Keeping the visit from the lower number
        // turns the cube's 24 visits into 12 edges.
        const other = this.faceNeighbors[face]![edge]!;
        if (other > face) this.edgeNames.push([midpoint, this.#nameOf([face, other])]);
      });
    });
  }

  #nameVertices(): void {
    this.faceNames.forEach(([polygon], first) => {
      // Starts at vertex 1 and comes to vertex 0 last. This fixes the order of `vertexNames`, and
      // with it the order of the vertices in `geometryNormals`.
      for (let i = 1; i <= polygon.length; i++) {
        const vertex = polygon[i % polygon.length]!;
        if (this.vertexNames.some(([known]) => known.isNear(vertex))) continue;
        const faces: number[] = [];
        // Walks round the vertex until a face comes up again: three faces on a cube, four on an
        // octahedron, five on an icosahedron. As the polygons run counterclockwise, the faces are
        // collected clockwise seen from outside.
        for (let face = first; !faces.includes(face); ) {
          faces.push(face);
          // Edge i starts at vertex i, so the vertex's index is also the number of the edge to
          // cross next.
          const leavingEdge = this.faceNames[face]![0].findIndex((point) => point.isNear(vertex));
          face = this.faceNeighbors[face]![leavingEdge]!;
        }
        this.vertexNames.push([vertex, this.#nameOf(faces)]);
      }
    });
  }

  protected log(line: string, verbosity = 1): void {
    if (this.options.verbosity >= verbosity) console.log(`# ${line}`);
  }

  header(prefix: string): string {
    return `${prefix}${banner}\n${prefix}\n`;
  }

  /**
   * Bit 0 is A and bit 25 is Z, so these bits stand for letters, not for face numbers as in
   * `markedFaceLookup`. "UFR" and "URF" give the same set, which lets pieces be compared whatever
   * the order of their letters. Other characters do not fit.
   */
  upperStringToBitSet(text: string): number {
    return faceSet([...text].map((letter) => letter.charCodeAt(0) - 65));
  }

  getboundarygeometry() {
    return {
      baseplanes: this.basePlanes,
      facenames: this.faceNames,
      faceplanes: this.facePlanes,
      vertexnames: this.vertexNames,
      edgenames: this.edgeNames,
      geonormals: this.geometryNormals,
    };
  }
}

function neighborsOf(polygons: readonly (readonly Quat[])[]): number[][] {
  const midpoints = polygons.map(edgeMidpoints);
  return midpoints.map((own) =>
    own.map((midpoint) => {
      // Two faces are neighbours where the midpoints of their edges coincide. The comparison with
      // `own` is by identity and keeps a face from finding itself.
      const other = midpoints.findIndex((edges) => edges !== own && edges.some((point) => point.isNear(midpoint)));
      if (other < 0) throw new Error('Could not find edge');
      return other;
    }),
  );
}

function namesFromNet(net: Net, neighbors: readonly (readonly number[])[]): string[] {
  const names: string[] = [];
  // Face 0 and the face across its edge 0 are named outright. That settles how the net lies on the
  // solid; every other name follows from a neighbour.
  names[0] = net[0]![0]!;
  names[neighbors[0]![0]!] = net[0]![1]!;
  for (const [own, ...across] of net) {
    // A row can be read once its own face has a name, so the order of the rows matters. For an
    // unnamed face `indexOf` gives -1 and there are no neighbours to read.
    const around = neighbors[names.indexOf(own!)];
    if (!around) throw new Error('Bad edge description; first edge not connected');
    // The row's first neighbour must be known already and shows at which edge to start. In the
    // cube's row "R F - B -" F is the anchor, and B lands two edges further on, opposite F.
    const anchor = around.findIndex((face) => names[face] === across[0]);
    if (anchor < 0) throw new Error('First element of a net not known');
    across.forEach((name, step) => {
      if (!name) return;
      const face = around[(anchor + step) % around.length]!;
      // A face without a name takes this one; a face named by an earlier row must agree with it.
      names[face] ??= name;
      if (names[face] !== name) throw new Error('Face mismatch in net');
    });
  }
  return names;
}
