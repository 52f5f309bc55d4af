export const payments = { unpaid: { count: 'Familles en retard :' } } as const
