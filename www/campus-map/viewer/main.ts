import { sayLate, showLoadError } from './load-error'
import { followCompanionPreferences } from './panels/companion-preferences'
import { createExploreWindow } from './places/explore-window'
import { ignoreSecondPresses } from './shared/second-press'
import { isMobileTextureProfile } from './textures/device'
import { preloadTexturePack } from './textures/pack'
import { packAddresses } from './textures/packs'
import './viewer.css'

// The first textures travel while the large script does.
preloadTexturePack(packAddresses(isMobileTextureProfile()).basePack)
// The page around this one speaks as soon as the frame has loaded, which is long before the map is there.
followCompanionPreferences()
createExploreWindow()
ignoreSecondPresses()
import('./viewer').catch(() => showLoadError('地图程序没有送达。'))
setTimeout(sayLate, 30_000)
