export interface SportsDashboard {
  courses: {
    current: boolean
    progress?: { courseSeconds: number; generalSeconds: number; totalTargetSeconds: number } | null
  }[]
}

/** What the sports platform says of a student's term. */
export interface MovementRoutes {
  'GET /api/movement': {
    answer: { state: 'existing' | 'new'; sportsOrigin: string; localAcceptance: boolean }
  }
  'POST /api/movement/command': {
    body: { operation: 'sports.dashboard'; input: Record<string, never> }
    answer: SportsDashboard
  }
}
