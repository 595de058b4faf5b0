/*
 * Turns what the browser tells about the device into starting settings; the decision takes plain
 * values and is kept apart from the reading of browser globals.
 */
import { isMobileTextureProfile } from '../textures/device'
import type { Quality } from './render-settings'

export interface DeviceProfile {
  lightweight: boolean
  quality: Quality
  mobileTextures: boolean
  loadEnvironment: boolean
}

interface Device {
  width?: number
  height?: number
  coarse?: boolean
  memory?: number
  saveData?: boolean
}

export function deviceProfileFor(device: Device): DeviceProfile {
  const lightweight = isMobileTextureProfile(device)
  return {
    lightweight,
    quality: lightweight ? 'balanced' : 'high',
    mobileTextures: lightweight,
    loadEnvironment: !device.saveData,
  }
}

export function readDeviceProfile() {
  // Not every browser offers these two; missing values stay undefined.
  const { deviceMemory, connection } = navigator as {
    deviceMemory?: number
    connection?: { saveData?: boolean }
  }
  return deviceProfileFor({
    width: innerWidth,
    height: innerHeight,
    coarse: matchMedia('(pointer:coarse)').matches,
    memory: deviceMemory,
    saveData: connection?.saveData,
  })
}
