/*
 * Writes the two CSV files of an import to a path that `saveAs` yields, and answers whether the
 * file was saved or the choice cancelled. Both handlers share `save`, which writes the text as it
 * is given: the byte-order mark and line ends must already be in it.
 */
import { writeFile } from 'node:fs/promises'

import type { SaveOutcome } from '../shared/answers/printing.ts'
import { AppFailure } from '../shared/errors.ts'
import type { MainHandlers } from './ipc.ts'
import type { SaveAs } from './save-as.ts'

const CSV = { name: 'CSV', ending: 'csv' }

/** The two files around an import: one to fill in, one to correct. */
export function importFiles(
  saveAs: SaveAs,
): Pick<MainHandlers, 'import.saveTemplate' | 'import.saveRowsToFix'> {
  async function save(name: string, text: string, overPage: number): Promise<SaveOutcome> {
    const path = await saveAs(name, CSV, overPage)
    // Giving up the choice is an ordinary outcome, not a failure, and nothing is written.
    if (path === null) return { file: 'cancelled' }
    try {
      await writeFile(path, text)
    } catch (cause) {
      // The entry point passes the code of an `AppFailure` on to the page; a bare system error
      // would arrive there as `internal`.
      throw new AppFailure('file_not_saved', undefined, { cause })
    }
    return { file: 'saved' }
  }

  return {
    'import.saveTemplate': (_, { senderId }) => save('Modele-import.csv', TEMPLATE, senderId),
    'import.saveRowsToFix': ({ text }, { senderId }) =>
      save('Lignes-a-corriger.csv', text, senderId),
  }
}

/** Spreadsheets take the text for UTF-8 by its first character. */
const TEMPLATE =
  '\ufeff' +
  [
    "Nom du parent;Nom du parent en arabe;Téléphone 1;Téléphone 2;Élève;Nom de l'élève en arabe;Téléphone de l'élève;Offre;Groupes;Début;Payé jusqu'au;Prix convenu",
    'Parent Exemple Un;ولي مثال واحد;0611000001;;Élève Exemple A;تلميذ مثال أ;;Maths 2e Bac;Maths 2Bac A;01/09/2026;31/10/2026;',
    'Parent Exemple Un;ولي مثال واحد;0611000001;0522000001;Élève Exemple B;;0711000002;Pack sciences 2e Bac;Maths 2Bac B + Physique 2Bac;15/09/2026;14/11/2026;550',
    'Adulte Exemple;;0622000003;;Adulte Exemple;;;Bureautique;Bureautique soir;;30/09/2026;1 500,00',
    'Parent Exemple Deux;;0633000004;;Élève Exemple C;;;Anglais B1;Anglais samedi;05/10/2026;;250,50',
  ]
    .map((line) => `${line}\n`)
    .join('')
