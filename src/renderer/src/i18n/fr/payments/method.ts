export const method = {
  legend: 'Mode de paiement',
  label: 'Payé par',
  cash: 'Espèces',
  cheque: 'Chèque',
  transfer: 'Virement',
  chequeNo: 'Chèque n°',
  transferRef: 'Virement',
  bank: 'Banque',
  chooseBank: 'Choisir la banque',
  chequeNumber: 'Numéro du chèque',
  reference: 'Référence du virement',
  apart: 'N’entre pas dans la caisse : compté à part.',
} as const
