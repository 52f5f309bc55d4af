export const imports = { links: { families: 'Importer une liste' } } as const
