/** Places on a puzzle shaped like a cube, named by the faces that they touch. */
import { Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS, type Triple } from '../define.ts';
import { type CornerMove, formatCornerMove, parseCornerMoves } from './move-words.ts';

export const facesOf = (place: string): CubeFace[] => [...place] as CubeFace[];

/** Of a face, an edge or a corner, on a cube that reaches from -1 to 1. */
export const positionOf = (place: string): Vector3 =>
  facesOf(place).reduce((sum, face) => sum.add(new Vector3(...FACE_NORMALS[FACE[face]]!)), new Vector3());

export const directionsOf = (places: readonly string[]): Triple[] => places.map((place) => positionOf(place).toArray());

export const CUBE_CORNERS: readonly string[] = 'DBL DFL UBL UFL DBR DFR UBR UFR'.split(' ');

export const cornersAt = (place: string, corners = CUBE_CORNERS): string[] =>
  corners.filter((corner) => facesOf(place).every((face) => corner.includes(face)));

/** For the puzzles that name a move by its corner's three faces. */
export const parseCubeCornerMoves = (text: string): CornerMove[] =>
  parseCornerMoves(text, /^([A-Z]{3})('?)$/, CUBE_CORNERS);

export const formatCubeCornerMove = (move: CornerMove): string => formatCornerMove(move, CUBE_CORNERS);
