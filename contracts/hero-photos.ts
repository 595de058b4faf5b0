// Written by `npm run campus pictures`.
import type { Picture } from './pictures'
export const HERO_PHOTO_VARIANTS: Record<string, Picture[]> = {
  'home-background': [
    {
      url: '/app-media/carousel-home-background-480-ee861cdf8227.webp',
      width: 480,
      height: 310,
      bytes: 26010,
    },
    {
      url: '/app-media/carousel-home-background-960-a2b547306b2e.webp',
      width: 960,
      height: 620,
      bytes: 67614,
    },
    {
      url: '/app-media/carousel-home-background-1200-7308b260fc7e.webp',
      width: 1200,
      height: 775,
      bytes: 92864,
    },
    {
      url: '/app-media/carousel-home-background-1600-f4a9f4604afa.webp',
      width: 1600,
      height: 1033,
      bytes: 133122,
    },
  ],
  'evening-campus': [
    {
      url: '/app-media/carousel-evening-campus-480-b553e1e8946c.webp',
      width: 480,
      height: 270,
      bytes: 16316,
    },
    {
      url: '/app-media/carousel-evening-campus-960-2fdf0ec24e76.webp',
      width: 960,
      height: 541,
      bytes: 44988,
    },
    {
      url: '/app-media/carousel-evening-campus-1200-0213ab5feac3.webp',
      width: 1200,
      height: 676,
      bytes: 61912,
    },
    {
      url: '/app-media/carousel-evening-campus-1600-ff84580d8f3e.webp',
      width: 1600,
      height: 901,
      bytes: 93910,
    },
  ],
  'lakeside-pavilion': [
    {
      url: '/app-media/carousel-lakeside-pavilion-480-8c596100a22d.webp',
      width: 480,
      height: 320,
      bytes: 19206,
    },
    {
      url: '/app-media/carousel-lakeside-pavilion-960-795b0569bf58.webp',
      width: 960,
      height: 640,
      bytes: 54862,
    },
    {
      url: '/app-media/carousel-lakeside-pavilion-1200-ce417333137c.webp',
      width: 1200,
      height: 800,
      bytes: 74112,
    },
    {
      url: '/app-media/carousel-lakeside-pavilion-1600-28eebfd8918a.webp',
      width: 1600,
      height: 1066,
      bytes: 108772,
    },
    {
      url: '/app-media/carousel-lakeside-pavilion-2048-9b7d6a806451.webp',
      width: 2048,
      height: 1365,
      bytes: 156506,
    },
  ],
  'flowers-and-light': [
    {
      url: '/app-media/carousel-flowers-and-light-480-b3387f36c57b.webp',
      width: 480,
      height: 320,
      bytes: 22764,
    },
    {
      url: '/app-media/carousel-flowers-and-light-960-28354e0178ee.webp',
      width: 960,
      height: 640,
      bytes: 62366,
    },
    {
      url: '/app-media/carousel-flowers-and-light-1200-f9cf3a1a00af.webp',
      width: 1200,
      height: 800,
      bytes: 83428,
    },
    {
      url: '/app-media/carousel-flowers-and-light-1600-ae9b5c46ea9f.webp',
      width: 1600,
      height: 1066,
      bytes: 118014,
    },
    {
      url: '/app-media/carousel-flowers-and-light-2048-ec537fa8a5bf.webp',
      width: 2048,
      height: 1365,
      bytes: 162912,
    },
  ],
  'blue-sky-reflection': [
    {
      url: '/app-media/carousel-blue-sky-reflection-480-dccde1ca22fc.webp',
      width: 480,
      height: 270,
      bytes: 17488,
    },
    {
      url: '/app-media/carousel-blue-sky-reflection-960-9fef0289e675.webp',
      width: 960,
      height: 540,
      bytes: 47472,
    },
    {
      url: '/app-media/carousel-blue-sky-reflection-1200-74698b6c5260.webp',
      width: 1200,
      height: 675,
      bytes: 65296,
    },
    {
      url: '/app-media/carousel-blue-sky-reflection-1600-230a6924347f.webp',
      width: 1600,
      height: 900,
      bytes: 95892,
    },
    {
      url: '/app-media/carousel-blue-sky-reflection-2048-f81d9a4e63a5.webp',
      width: 2048,
      height: 1152,
      bytes: 141866,
    },
  ],
  'twilight-garden': [
    {
      url: '/app-media/carousel-twilight-garden-480-ee1610d7c360.webp',
      width: 480,
      height: 320,
      bytes: 27362,
    },
    {
      url: '/app-media/carousel-twilight-garden-960-435da7378994.webp',
      width: 960,
      height: 640,
      bytes: 77668,
    },
    {
      url: '/app-media/carousel-twilight-garden-1200-337d83148b5c.webp',
      width: 1200,
      height: 800,
      bytes: 104756,
    },
    {
      url: '/app-media/carousel-twilight-garden-1600-dd498ffcfe74.webp',
      width: 1600,
      height: 1066,
      bytes: 151892,
    },
    {
      url: '/app-media/carousel-twilight-garden-2048-37d35f07f533.webp',
      width: 2048,
      height: 1365,
      bytes: 209244,
    },
  ],
  'tree-lined-path': [
    {
      url: '/app-media/carousel-tree-lined-path-480-1c9d43730a46.webp',
      width: 480,
      height: 360,
      bytes: 27132,
    },
    {
      url: '/app-media/carousel-tree-lined-path-960-6e4e1a27e092.webp',
      width: 960,
      height: 720,
      bytes: 71700,
    },
    {
      url: '/app-media/carousel-tree-lined-path-1200-7ceade89a197.webp',
      width: 1200,
      height: 900,
      bytes: 95596,
    },
    {
      url: '/app-media/carousel-tree-lined-path-1600-0042f0b32ad5.webp',
      width: 1600,
      height: 1200,
      bytes: 136926,
    },
    {
      url: '/app-media/carousel-tree-lined-path-2048-06a661757940.webp',
      width: 2048,
      height: 1536,
      bytes: 190220,
    },
  ],
  'flowering-facade': [
    {
      url: '/app-media/carousel-flowering-facade-480-e7e84f7e341d.webp',
      width: 480,
      height: 270,
      bytes: 28086,
    },
    {
      url: '/app-media/carousel-flowering-facade-960-17ebcbf00c85.webp',
      width: 960,
      height: 540,
      bytes: 78476,
    },
    {
      url: '/app-media/carousel-flowering-facade-1200-4a5d7ed77db6.webp',
      width: 1200,
      height: 675,
      bytes: 105214,
    },
    {
      url: '/app-media/carousel-flowering-facade-1600-7a049a5a7e65.webp',
      width: 1600,
      height: 900,
      bytes: 153344,
    },
    {
      url: '/app-media/carousel-flowering-facade-2048-08b9d4ab981f.webp',
      width: 2048,
      height: 1152,
      bytes: 206650,
    },
  ],
  'morning-campus': [
    {
      url: '/app-media/carousel-morning-campus-480-bfb444de3dca.webp',
      width: 480,
      height: 270,
      bytes: 13330,
    },
    {
      url: '/app-media/carousel-morning-campus-960-ff8bf8547398.webp',
      width: 960,
      height: 540,
      bytes: 35652,
    },
    {
      url: '/app-media/carousel-morning-campus-1200-ecc1474e822e.webp',
      width: 1200,
      height: 675,
      bytes: 49596,
    },
    {
      url: '/app-media/carousel-morning-campus-1600-1f3b8529fee8.webp',
      width: 1600,
      height: 900,
      bytes: 77356,
    },
    {
      url: '/app-media/carousel-morning-campus-2048-5b0d8f6befdd.webp',
      width: 2048,
      height: 1152,
      bytes: 114184,
    },
  ],
  'campus-clock': [
    { url: '/app-media/carousel-campus-clock-480-175c09ea7373.webp', width: 480, height: 320, bytes: 23074 },
    { url: '/app-media/carousel-campus-clock-960-4705c18d7c28.webp', width: 960, height: 640, bytes: 65326 },
    {
      url: '/app-media/carousel-campus-clock-1200-9f6a956506f8.webp',
      width: 1200,
      height: 800,
      bytes: 87854,
    },
    {
      url: '/app-media/carousel-campus-clock-1600-1d7a035da4e9.webp',
      width: 1600,
      height: 1066,
      bytes: 129034,
    },
    {
      url: '/app-media/carousel-campus-clock-2048-27a949235681.webp',
      width: 2048,
      height: 1365,
      bytes: 178342,
    },
  ],
}
