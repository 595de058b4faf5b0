// Written by `npm run campus miniature`.
export const PROMO_CAMPUS_MODEL = {
  url: '/promo/editorial/kolu-campus-11a82893d1a3.glb',
  sha256: '11a82893d1a3f9cb07cdefbb05f41f6abf3ab4e24633e88fceaf92e11ecafa36',
  bytes: 2503028,
}
