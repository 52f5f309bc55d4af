/*
 * Words the first start of the program in French, from the choice of a printer through the
 * direction's account to the recovery sheet. Beside these three steps it covers the other way in,
 * which is to restore a backup instead of starting afresh. The guide texts come from their own
 * module and are nested under setup.guide.
 */
import { guide } from './setup/guide.ts'

/**
 * The keys printer, admin and sheet occur both in steps and in steps.hint, so a step that is added
 * or renamed needs both. In "Étape <n/> sur <total/>" the places stand for elements, not for
 * {{values}}, and the Arabic text must name the same ones.
 */
export const setup = {
  title: 'Première installation',
  panel: {
    label: 'Installation',
    quote: 'Trois étapes, quelques minutes.',
    foot: 'Vos données restent sur ce PC.',
  },
  steps: {
    label: 'Étapes',
    of: 'Étape <n/> sur <total/>',
    done: 'fait',
    printer: 'Imprimante du bureau',
    admin: 'Compte de la direction',
    sheet: 'Feuille de secours',
    noPrinter: 'À choisir plus tard',
    hint: {
      printer: 'Celle des feuilles A4 et A5',
      admin: 'Un nom et un mot de passe',
      sheet: 'À imprimer et à garder',
    },
  },
  printer: {
    title: 'Quelle imprimante est au bureau ?',
    intro: 'Elle imprimera d’abord votre feuille de secours, à la troisième étape.',
    choose: 'Imprimantes de ce PC',
    default: 'par défaut',
    none: 'Aucune imprimante n’est installée sur ce PC.',
    skipHint: 'Vous pourrez en choisir une autre plus tard.',
    skip: 'Passer',
    continue: 'Continuer',
  },
  other: {
    title: 'Vous utilisiez déjà le programme ?',
    restore: 'D’un ancien PC, d’une clé USB ou d’une copie chiffrée',
  },
  restore: {
    open: 'Restaurer une sauvegarde',
    title: 'Restaurer une sauvegarde',
    intro: 'Ce PC continuera avec les données de la copie que vous choisissez.',
    back: 'Retour',
  },
  found: {
    title: 'Ce PC garde déjà des sauvegardes',
    body: 'Elles contiennent les données d’un centre. Restaurez la plus récente pour continuer.',
    cleanStart: 'Pour démarrer un centre vide, appelez votre fournisseur.',
  },
  admin: {
    title: 'Votre compte',
    intro: 'C’est le compte de la direction : il ouvre tout le programme.',
    name: 'Votre nom',
    password: 'Mot de passe',
    confirm: 'Le même, encore une fois',
    back: 'Retour',
    submit: 'Créer le compte',
  },
  guide,
} as const
