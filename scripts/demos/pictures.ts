import {
  asSvg,
  clouds,
  HEIGHT,
  type Light,
  lake,
  lamps,
  ridges,
  sky,
  stars,
  terraces,
  town,
  WIDTH,
} from './landscapes.ts'

const DAWN: Light = {
  sky: ['#3D4F86', '#B77F9A', '#F6B27F', '#FCE3BE'],
  far: '#B98FA0',
  near: '#232A45',
  mist: '#FBE4D3',
  glow: '#FFD08A',
  at: [735, 560],
  disc: 52,
}
const NIGHT: Light = {
  sky: ['#070D24', '#14264F', '#2F4A78', '#6B7EA3'],
  far: '#435A85',
  near: '#070C1C',
  mist: '#8FA5CB',
  glow: '#BFD3FF',
  at: [250, 330],
  disc: 40,
}
const MORNING: Light = {
  sky: ['#4E8FC4', '#8FC0DE', '#D9ECF0', '#FFF4D8'],
  far: '#8FB0BD',
  near: '#1F3B2C',
  mist: '#F4FAF6',
  glow: '#FFF0B8',
  at: [300, 420],
  disc: 46,
}
const DUSK: Light = {
  sky: ['#1E1B45', '#5B3A72', '#C9627A', '#F8A878'],
  far: '#8A5678',
  near: '#15132B',
  mist: '#E2A0A0',
  glow: '#FF9E6B',
  at: [770, 690],
  disc: 44,
}
const SUNSET: Light = {
  sky: ['#3A2A5E', '#B04E5E', '#F08A4B', '#FFD27A'],
  far: '#B0605C',
  near: '#2A1626',
  mist: '#FFD9A8',
  glow: '#FFC35C',
  at: [560, 760],
  disc: 74,
}

/** The pictures of the article film, one for each sentence. */
export const ARTICLE_PICTURES: readonly string[] = [
  sky(DAWN) +
    clouds('#FFE9DC', [120, 620], { seed: 4, density: 0.2, opacity: 0.7 }) +
    ridges(DAWN, { seed: 11, from: 640, to: 1480, count: 6, height: 230, haze: 0.85 }) +
    clouds('#FFF3EA', [1080, 1560], { seed: 9, density: 0.85, opacity: 0.9 }),
  sky(NIGHT) +
    stars(5, 800) +
    clouds('#5B719C', [260, 760], { seed: 8, density: 0.1, opacity: 0.5 }) +
    ridges(NIGHT, { seed: 29, from: 680, to: 1280, count: 5, height: 260, haze: 0.45 }) +
    lamps(3, '#FFB347'),
  sky(MORNING) +
    clouds('#FFFFFF', [60, 640], { seed: 15, density: 0.35, opacity: 0.9 }) +
    ridges(MORNING, { seed: 41, from: 560, to: 900, count: 4, height: 210, haze: 0.75 }) +
    terraces(7, MORNING, 1020) +
    clouds('#FFFFFF', [900, 1230], { seed: 3, density: 0.6, opacity: 0.85 }),
  (() => {
    const { houses, lights } = town(17, DUSK, 1010)
    return (
      sky(DUSK) +
      clouds('#F7A58C', [120, 700], { seed: 21, density: 0.3, opacity: 0.75 }) +
      ridges(DUSK, { seed: 53, from: 690, to: 960, count: 3, height: 200, trees: 0, haze: 0.6 }) +
      houses +
      lights.join('')
    )
  })(),
  sky(SUNSET) +
    clouds('#FFB48A', [80, 720], { seed: 33, density: 0.4, opacity: 0.85 }) +
    ridges(SUNSET, { seed: 67, from: 700, to: 820, count: 3, height: 170, trees: 0, haze: 0.6 }) +
    lake(9, SUNSET, 1010),
].map((contents) => asSvg(contents))

const CITY = town(71, DUSK, 860, 5)
/** Drifting clouds are so much wider than the film. */
export const CLOUD_WIDTH = WIDTH * 2

/** The layers of the video film's clip, from the back: evening, night over it, clouds, the city and its lights. */
export const CITY_LAYERS = {
  evening: asSvg(sky(DUSK)),
  night: asSvg(sky({ ...NIGHT, at: [230, 300] }) + stars(12, 900)),
  highClouds: asSvg(
    clouds('#FFC2A0', [90, 720], { seed: 44, density: 0.42, width: CLOUD_WIDTH }),
    CLOUD_WIDTH,
  ),
  hills: asSvg(ridges(DUSK, { seed: 83, from: 660, to: 820, count: 3, height: 190, trees: 0, haze: 0.5 })),
  lowClouds: asSvg(
    clouds('#E9A7A0', [640, 1080], { seed: 50, density: 0.45, opacity: 0.8, width: CLOUD_WIDTH }),
    CLOUD_WIDTH,
  ),
  city: asSvg(CITY.houses),
  dark: asSvg(`<rect width="${WIDTH}" height="${HEIGHT}" fill="#070A1E" opacity=".5"/>`),
  lights: CITY.lights.map((contents) => asSvg(contents)),
}
