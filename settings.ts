/** What a deployment changes. Every value here is invented and uses names reserved for examples. */
export const settings = {
  /** The campus-life app answers on student., teacher., admin. and backup. of this domain. */
  productDomain: 'quelmaris.example',
  /** Addresses of students end in this domain; sign-in and the school account rely on it. */
  schoolMailDomain: 'stu.kolu.example',
  /** The product's public pages. */
  website: 'https://www.quelmaris.example/',
  institution: { zh: '珂庐大学', en: 'KOLU University', short: 'KOLU' },
  /** As registered: the English texts name it the same way. */
  operator: { name: '澜汀舍校园服务组', mail: 'care@quelmaris.example' },
  /** Who works with personal data for the operator, as the privacy policy calls them inside its sentences. */
  providers: {
    host: { zh: '受委托的云服务商', en: 'Cloud provider under contract' },
    region: { zh: '校园所在地区', en: 'region of the campus' },
    languageModel: { zh: '外部语言模型服务', en: 'an external language model service' },
    textRecognition: { zh: '外部文字识别服务', en: 'an external text recognition service' },
  },
  maker: { name: 'Solvan AI', link: 'https://solvan.example/' },
  /** What the page with the phone apps leads to. */
  downloads: {
    android: 'https://download.quelmaris.example/kolu-sports-1.2.1.apk',
    iosInvitation: 'https://beta.quelmaris.example/join',
    iosStore: 'https://store.quelmaris.example/testflight',
    huaweiGuide: 'https://guide.quelmaris.example/harmonyos',
  },
  /** Where the map's source records can be read; a record's id follows. */
  campusMap: {
    records: 'https://maps.quelmaris.example/',
    /** The project that the flat map's data come from. */
    source: 'https://maps.quelmaris.example/campus-map',
  },
  /** Where operators give teachers an account on the sports platform. */
  sportsTeacherAdminAddress: 'https://teach.kolu.example/#admin/accounts',
  sports: {
    /** Origin of the sports platform. Empty only on this machine: the app then frames nothing but its local stand-in. */
    origin: '',
    organizationCode: 'KOLU',
    /** One page load in five tells these hosts how long it took: the client's and the teachers' page. */
    measuredHosts: ['sports.kolu.example', 'teach.kolu.example'] as readonly string[],
    /** Where students reach the client; invitation links on this host open its own page. */
    publicHost: 'sports.kolu.example',
    /** Folder with the core of the video transcoder (`ffmpeg-core.js`, `.wasm`), which is no part of this product. */
    transcoder: '/student/transcoder/',
    /** Where students find a browser that the client supports. */
    browsers: { edge: 'https://www.microsoft.com/edge/download', chrome: 'https://www.google.com/chrome/' },
  },
} as const
