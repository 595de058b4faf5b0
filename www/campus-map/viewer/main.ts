import { isMobileTextureProfile } from './textures/device'
import { preloadTexturePack } from './textures/pack'
import { packAddresses } from './textures/packs'
import './viewer.css'

// The first textures travel while the large script does.
preloadTexturePack(packAddresses(isMobileTextureProfile()).basePack)
void import('./viewer')
