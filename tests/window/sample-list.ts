import { addDays } from '../../src/shared/dates.ts'
import { formatDate } from '../../src/shared/formats.ts'
import type { Language } from '../../src/shared/types/limits.ts'

/**
 * A list that the sample centre still kept in a spreadsheet. It knows one of the families, has no
 * English yet, and a phone number is cut short.
 */
const LISTS: Record<Language, readonly string[]> = {
  fr: [
    'Parent;Téléphone;Élève;Matière;Groupe;Début;Prix',
    'Karima Bennani;0612345678;Yassine Bennani;Français;Groupe C;50;',
    'Nadia Benjelloun;0661020304;Rim Benjelloun;Français;Groupe C;50;',
    'Nadia Benjelloun;0661020304;Adam Benjelloun;Anglais B1;Anglais samedi;50;',
    'Hassan Alaoui;067011;Lina Alaoui;Français;Groupe C;40;',
    'Rachid Fassi;0655667788;Ali Fassi;Français;Groupe C;35;',
    'Samira Idrissi;0677889900;Ghita Idrissi;Français;Groupe C;20;250',
  ],
  ar: [
    'ولي الأمر;الهاتف;التلميذ;المادة;الفوج;البداية;الثمن',
    'كريمة بناني;0612345678;ياسين بناني;الفرنسية;الفوج ج;50;',
    'نادية بنجلون;0661020304;ريم بنجلون;الفرنسية;الفوج ج;50;',
    'نادية بنجلون;0661020304;آدم بنجلون;الإنجليزية;إنجليزية السبت;50;',
    'حسن العلوي;067011;لينا العلوي;الفرنسية;الفوج ج;40;',
    'رشيد الفاسي;0655667788;علي الفاسي;الفرنسية;الفوج ج;35;',
    'سميرة الإدريسي;0677889900;غيثة الإدريسي;الفرنسية;الفوج ج;20;250',
  ],
}

/** The list as a file. Its lessons began that many days before `today`. */
export const sampleList = (language: Language, today: string) => ({
  name: { fr: 'Élèves.csv', ar: 'التلاميذ.csv' }[language],
  mimeType: 'text/csv',
  buffer: Buffer.from(
    LISTS[language]
      .join('\r\n')
      .replace(/;(\d\d);/g, (_, days) => `;${formatDate(addDays(today, -Number(days)))};`),
  ),
})
