/** Plays a video of this device; once for each element. */
export const mountLocalVideoPlayer = async (
  _video: HTMLVideoElement,
  _file: Blob,
  _onState: (state: 'loading' | 'ready' | 'error') => void,
) => {}
