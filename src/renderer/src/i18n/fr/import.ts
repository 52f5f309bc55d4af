import { rowsToFix, result, run, saved } from './import/outcome.ts'
import { create, fields, file, mapping, names } from './import/prepare.ts'
import { notices, preview, problems } from './import/preview.ts'

export const imports = {
  title: 'Importer une liste',
  intro: 'Reprenez d’un coup les familles, les élèves et leurs inscriptions.',
  fileLine_one: '<name/>, <count/> colonne',
  fileLine_other: '<name/>, <count/> colonnes',
  adminOnly: 'Seule la direction peut importer une liste',
  links: { families: 'Importer une liste' },
  steps: {
    label: 'Étapes de l’import',
    file: 'Fichier',
    columns: 'Colonnes',
    names: 'Noms',
    preview: 'Aperçu',
    import: 'Import',
  },
  file,
  fields,
  mapping,
  names,
  create,
  preview,
  problems,
  notices,
  run,
  result,
  rowsToFix,
  saved,
} as const
