export const attention = { home: { newCount: 'Nouveautés :' } } as const
