// Written by `npm run campus miniature`.
export const PROMO_CAMPUS_MODEL = {
  url: '/promo/editorial/kolu-campus-5e77f012af77.glb',
  sha256: '5e77f012af778d6e8f3901e5652343b9ec437efe17e434f7605dfab740e039ce',
  bytes: 2487360,
}
