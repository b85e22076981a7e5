import { expect, test } from 'vitest'
import { changeMove, findMove, keepInPicture } from './element-moves.ts'

const up = { dxPct: 0, dyPct: -40 }
const down = { dxPct: 0, dyPct: 9 }
const home = { dxPct: 0, dyPct: 0 }

test('a headline that is dragged leaves that of the other scenes where it stands', () => {
  const [opening, later] = ['scene_headline', 'body_scene_headline']
  const places = (moves: ReturnType<typeof changeMove>) =>
    [opening, later].map((moveKey) => findMove(moves, 'scene_headline', moveKey) ?? home)
  const change = (moves: ReturnType<typeof changeMove>, moveKey: string, move?: typeof up) =>
    changeMove(moves, 'scene_headline', moveKey, move)

  expect(places(change(undefined, opening, up))).toEqual([up, home])
  expect(places(change(undefined, later, up))).toEqual([home, up])
  // Former versions stored one move for all scenes.
  const former = { scene_headline: up }
  expect(places(former)).toEqual([up, up])
  expect(places(change(former, opening, down))).toEqual([down, up])
  expect(places(change(former, opening))).toEqual([home, up])
  expect(places(change(former, later))).toEqual([up, home])
})

test('a move ends where the element would leave the picture, and pulls in none that stands at its edge', () => {
  const stage = { width: 1080, height: 1920 }
  const headline = { x: 60, y: 1280, w: 960, h: 180 }
  expect(keepInPicture({ dx: 20, dy: -700 }, headline, stage)).toEqual({ dx: 20, dy: -700 })
  expect(keepInPicture({ dx: -90, dy: 600 }, headline, stage)).toEqual({ dx: -60, dy: 460 })
  expect(keepInPicture({ dx: 0, dy: 5 }, { x: -10, y: 0, w: 1100, h: 90 }, stage)).toEqual({ dx: 0, dy: 5 })
})
