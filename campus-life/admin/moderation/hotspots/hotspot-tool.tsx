// stays Chinese: as the tools
export const HotspotTool = () => <p role="status">这项工具还在准备中。</p>
