/**
 * What the person reads when the program ends with a failure. No page is there to tell the chosen
 * language, so it is said in both: in the terminal, and on Windows in the starter's message box.
 */
export const START_FAILED = [
  'Halvissa n’a pas pu ouvrir sa fenêtre. Redémarrez l’ordinateur, puis réessayez. Si cela recommence, vérifiez que le navigateur (Edge, Chrome ou Chromium) s’ouvre, et appelez la personne qui a installé le programme.',
  'تعذّر على البرنامج فتح نافذته. أعد تشغيل الحاسوب ثم حاول من جديد. إذا تكرر الأمر، تأكد من أن المتصفح يشتغل، واتصل بالشخص الذي ثبّت البرنامج.',
] as const
