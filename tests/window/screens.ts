/*
 * Walks through the program once in each language and saves a picture of each screen on the way.
 * The steps of `SCREENS` run in the order they are written, and each goes on from the window,
 * dialog and data that the one before left, so moving or dropping a step can break those after it.
 * A `Visit` carries that state: its desk, its page and the few gestures by which the steps act.
 * Some steps also write to the desk directly, and then load the page afresh to show it.
 */
import { cpSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'

import type { Page } from 'playwright-core'

import type { HealthReport } from '../../src/shared/answers/core.ts'
import { type Language, LANGUAGES } from '../../src/shared/types/limits.ts'
import { Desk } from './desk.ts'
import { type Pages, readAmount } from './pages.ts'
import {
  addLateFamilies,
  addLessons,
  fillCentre,
  logIn,
  PASSWORD,
  spendDay,
  startCentre,
} from './sample-centre.ts'
import { sampleList } from './sample-list.ts'
import { type TextKey, textsIn } from './texts.ts'

const NAMES = {
  fr: { admin: 'Hind Berrada', secretary: 'Samira Alami' },
  ar: { admin: 'هند برادة', secretary: 'سميرة العلمي' },
}

/**
 * The languages run side by side, each with a desk and a page of its own, and the language in the
 * file name keeps their pictures apart.
 */
export async function drawScreens(pages: Pages, folder: string): Promise<void> {
  mkdirSync(folder, { recursive: true })
  await Promise.all(
    LANGUAGES.map(async (language) => {
      const visit = new Visit(pages, language)
      await visit.start()
      // Keys come in the order they were written, as long as none is a whole number: such a key
      // would jump to the front.
      for (const [name, go] of Object.entries(SCREENS)) {
        await go(visit)
        await visit.draw(join(folder, `${name}-${language}.png`))
      }
      await visit.end()
    }),
  )
}

/**
 * One person's way through the whole program. Each line names a picture and leads there from the
 * one before; a new page takes a line at the end, `cash: (visit) => visit.open('/cash')`.
 */
const SCREENS: Record<string, (visit: Visit) => Promise<unknown>> = {
  'set-up-printer': (visit) => visit.choose(1),
  'set-up-admin': async (visit) => {
    await visit.press('setup:printer.continue')
    await visit.fill('setup:admin.name', NAMES[visit.language].admin)
    await visit.fill('setup:admin.password', PASSWORD)
    await visit.fill('setup:admin.confirm', PASSWORD)
  },
  'recovery-sheet': async (visit) => {
    // Submits the form that the step before filled in for its picture. Many steps begin like this,
    // with the press that leaves the last screen.
    await visit.press('setup:admin.submit')
    await visit.press('auth:sheet.print')
    await visit.tick()
  },
  'guide-centre': async (visit) => {
    await visit.press('auth:sheet.confirm')
    await visit.fill('settings:centre.identity.name', 'Centre Amandier')
    await visit.fill('settings:centre.identity.phone', '05 37 11 22 33')
  },
  'guide-printers': async (visit) => {
    await visit.press('setup:guide.next')
    await visit.choose(0)
    await visit.page.getByRole('combobox').last().selectOption({ index: 2 })
  },
  'guide-receipts': async (visit) => {
    await visit.press('setup:guide.next')
    await visit.choose(0)
  },
  'guide-months': async (visit) => {
    await visit.press('setup:guide.next')
    await visit.choose(0)
    await visit.choose(2)
  },
  'guide-payments': async (visit) => {
    await visit.press('setup:guide.next')
    await visit.choose(0)
    await visit.choose(3)
  },
  'guide-lists': (visit) => visit.press('setup:guide.next'),
  'guide-secretary': async (visit) => {
    await visit.press('setup:guide.next')
    await visit.choose(0)
  },
  'guide-cash': async (visit) => {
    // The picture before shows the first choice; this goes over to the second and so leaves the
    // step without filling in an account.
    await visit.choose(1)
    await visit.press('setup:guide.next')
  },
  'guide-end': async (visit) => {
    await visit.fill('cash:start.amount', '500')
    await visit.press('cash:start.next')
    await visit.confirm('cash:start.confirm')
  },
  'set-up-backups-found': async (visit) => {
    // The centre of the next pictures is filled on its way, so it starts empty.
    await visit.end()
    // Gives the visit a new desk and page, so nothing entered in the guide is left from here on.
    await visit.start()
    const { admin, secretary } = NAMES[visit.language]
    const office = { name: 'Bureau', paper: 'a5', mode: 'printer_default' } as const
    await visit.desk.call('settings.setPrint', { office, ticket: null })
    await startCentre(visit.desk, admin)
    await visit.desk.write('auth.createSecretary', { name: secretary, password: PASSWORD })
    // The backup has to exist before `changePc`, which carries over the vault and nothing else.
    // The accounts and print settings made above come back through it.
    await visit.desk.call('backup.runNow', {})
    await visit.changePc()
  },
  'restore-choose': async (visit) => {
    await visit.press('setup:restore.open')
    await visit.choose(0)
  },
  'restore-check': (visit) => visit.press('backups:restore.next'),
  'restore-confirm': async (visit) => {
    await visit.press('backups:restore.next')
    await visit.tick()
  },
  login: async (visit) => {
    await visit.press('backups:restore.confirm.yes')
    await visit.choose(0)
  },
  'forgotten-password': (visit) => visit.press('auth:login.forgot'),
  'new-recovery-code': async (visit) => {
    // Back from the forgotten password to the login, where the password is typed for the account
    // chosen earlier.
    await visit.press('auth:recovery.back')
    await visit.fill('auth:login.password', PASSWORD)
    await visit.press('auth:login.submit')
  },
  lock: async (visit) => {
    await visit.press('auth:sheet.reissue')
    await visit.tick()
    await visit.press('auth:sheet.confirm')
    // Lets the confirmation finish before the desk is locked from outside the window.
    await visit.settle()
    visit.desk.lock()
  },
  families: async (visit) => {
    await visit.fill('auth:lock.password', PASSWORD)
    await visit.press('auth:lock.submit')
    // The unlocking has to be through before the desk is called directly.
    await visit.settle()
    // A centre that counts its cash has done with the guided start.
    await visit.desk.call('cash.start', { openingC: 500_00, clientId: crypto.randomUUID() })
    await visit.open('/families')
  },
  'families-found': async (visit) => {
    // Needs the admin logged in, which the unlocking above has seen to. Later steps build on these
    // offers, groups and families.
    await fillCentre(visit.desk, visit.language)
    await visit.open('/families')
    // The keys go to whatever has the focus, so the page must be ready first. The digits typed
    // begin the first phone number of the sample family.
    await visit.settle()
    await visit.page.keyboard.type('0612')
  },
  // Acts on the search that the step before left in the window.
  family: (visit) => visit.page.keyboard.press('Enter'),
  enrol: async (visit) => {
    await visit.press('people:student.enrol')
    await visit.page.getByRole('combobox').first().click()
    await visit.page.getByRole('option').nth(2).click()
  },
  'enrol-check': (visit) => visit.press('people:enrol.next'),
  pay: async (visit) => {
    // Leaves the enrolment at its check and starts again from the family's page.
    await visit.page.reload()
    await visit.press('payments:family.pay')
    await visit.press('payments:pay.allLate')
  },
  'pay-check': (visit) => visit.press('payments:pay.next'),
  'pay-receipt': async (visit) => {
    await visit.confirm('payments:pay.confirm.yes')
  },
  receipt: async (visit) => {
    await visit.press('payments:pay.done.finish')
    await visit.press('payments:receipts.open')
  },
  'receipt-cancel': (visit) => visit.press('payments:receipt.cancel.action'),
  offers: (visit) => visit.open('/catalogue'),
  'offer-price': async (visit) => {
    // Opens the menu of the last row; menu items are counted from 0, so this is the second. The
    // price is then typed without naming a field, and relies on the dialog having put the focus
    // there.
    await visit.page.getByRole('row').last().getByRole('button').click()
    await visit.page.getByRole('menuitem').nth(1).click()
    await visit.page.keyboard.type('380')
  },
  groups: (visit) => visit.open('/catalogue?tab=groups'),
  group: async (visit) => {
    await visit.page.getByRole('row').last().getByRole('button').click()
    await visit.page.getByRole('menuitem').first().click()
  },
  'settings-centre': async (visit) => {
    await visit.open('/settings')
    // The centre named in the guide was closed with its desk, so this one gets its details here.
    await visit.fill('settings:centre.identity.name', 'Centre Amandier')
    await visit.fill('settings:centre.identity.address', '12, rue des Orangers, Salé')
    await visit.fill('settings:centre.identity.phone', '05 37 11 22 33')
    await visit.press('settings:save.save')
  },
  'settings-receipts': (visit) => visit.open('/settings?section=receipts'),
  'settings-months': (visit) => visit.open('/settings?section=months'),
  'settings-reminder': (visit) => visit.open('/settings?section=reminders'),
  'settings-accounts': (visit) => visit.open('/settings?section=accounts'),
  unpaid: async (visit) => {
    // Comes after `fillCentre`, whose first offer and group these families join.
    await addLateFamilies(visit.desk, visit.language)
    await visit.open('/unpaid')
  },
  'follow-up': (visit) => visit.page.getByRole('row').nth(1).click(),
  contact: async (visit) => {
    await visit.page.getByRole('heading', { level: 2 }).getByRole('link').click()
    await visit.press('followup:note.open')
    await visit.choose(0)
    await visit.choose(5)
  },
  reminder: async (visit) => {
    // Closes the dialog of the last picture, which would otherwise cover the page.
    await visit.page.keyboard.press('Escape')
    await visit.press('people:family.reminder')
    await visit.press('followup:reminder.copy')
  },
  'due-correction': async (visit) => {
    await visit.page.keyboard.press('Escape')
    await visit.page.getByRole('article').last().getByRole('button').click()
    // Picked by position, the fourth item, so a change in the menu's order changes what is opened.
    // The price change below takes the third.
    await visit.page.getByRole('menuitem').nth(3).click()
    await visit.choose(0)
  },
  'price-change': async (visit) => {
    await visit.page.keyboard.press('Escape')
    await visit.page.getByRole('article').last().getByRole('button').click()
    await visit.page.getByRole('menuitem').nth(2).click()
  },
  sessions: async (visit) => {
    // Has to come before the pages on teachers' pay, which show these lessons and terms.
    await addLessons(visit.desk)
    await visit.open('/sessions')
    await visit.page.getByRole('combobox').first().selectOption({ index: 1 })
  },
  'session-cancel': async (visit) => {
    await visit.page.getByRole('row').last().getByRole('button').click()
    await visit.page.getByRole('menuitem').click()
  },
  'teacher-pay': (visit) => visit.open('/teacher-pay'),
  'teacher-terms': async (visit) => {
    // `addLessons` agrees terms with teachers 1 and 2 and leaves the third without.
    await visit.press('teachers:pay.missingTerms.fix')
    await visit.press('teachers:terms.new')
    await visit.page.getByRole('dialog').getByRole('combobox').selectOption({ index: 2 })
    await visit.choose(0)
  },
  'teacher-statement': (visit) => visit.open('/teacher-pay/2'),
  'teacher-payout': (visit) => visit.press('teachers:statement.payoutAction.open'),
  'month-report': (visit) => visit.open('/reports'),
  backups: async (visit) => {
    // A plain folder plays the drive. It is made inside the desk's own root, and `mkdirSync` would
    // throw if it were already there.
    const root = join(visit.desk.root, 'drive')
    mkdirSync(root)
    const label = { fr: 'Bleue', ar: 'الأزرق' }[visit.language]
    await visit.desk.call('backup.registerUsbDrive', { root, label })
    // Run after the drive is registered, so that the backup can reach it too.
    await visit.desk.call('backup.runNow', {})
    await visit.open('/backups')
  },
  'usb-drive': async (visit) => {
    // Replaces the list of drives that the desk reports, so that there is one to add.
    visit.desk.drives = [{ root: 'F:\\', label: 'F:' }]
    await visit.press('backups:usb.add')
  },
  'encrypted-copy': async (visit) => {
    await visit.page.keyboard.press('Escape')
    await visit.press('backups:encrypted.configure')
  },
  health: async (visit) => {
    await visit.desk.write('settings.setSupplier', { name: 'Atlas Info', phone: '0522112233' })
    // On the centre's PC the program can't write among the protected backups.
    visit.desk.onTheWay = (channel, result) => {
      // A refused answer has no data to alter, hence the test of `ok`. The other channels pass
      // unchanged, and the hook stays in place for the rest of the visit.
      if (channel === 'health.report' && result.ok) {
        const { folders } = result.data as HealthReport
        folders.vault.writable = false
      }
      return result
    }
    await visit.open('/health')
  },
  'home-secretary': async (visit) => {
    // Leaves the secretary logged in, and the pictures are hers until `home-admin` changes over.
    await spendDay(visit.desk)
    await visit.open('/')
  },
  search: async (visit) => {
    await visit.page.keyboard.press('Control+k')
    await visit.page.keyboard.type('1')
  },
  cash: (visit) => visit.open('/cash'),
  'cash-count': async (visit) => {
    // A link, which `press` would not find, as it looks for buttons.
    await visit.page.getByRole('link', { name: visit.text('cash:close.start') }).click()
    await visit.press('cash:close.paperNo')
  },
  'home-admin': async (visit) => {
    await logIn(visit.desk, 'admin')
    await visit.open('/')
  },
  attention: (visit) => visit.open('/attention'),
  'import-columns': async (visit) => {
    // The list's dates are counted from the desk's day, not from the clock of the machine that
    // runs this.
    const { bizDate } = await visit.desk.call('app.status', {})
    await visit.open('/import')
    // The file is handed over from memory, so nothing is written to disk.
    await visit.page.locator('input[type=file]').setInputFiles(sampleList(visit.language, bizDate))
  },
  'import-names': (visit) => visit.press('import:mapping.next'),
  'import-offer': async (visit) => {
    await visit.page.getByRole('main').getByRole('group').first().getByRole('button').click()
    await visit.page.getByRole('dialog').getByRole('textbox').nth(2).fill('300')
  },
  'import-preview': async (visit) => {
    // Sends the dialog in which the step before typed the price.
    await visit.page.keyboard.press('Enter')
    await visit.press('import:names.check')
    await visit.page.getByRole('note').getByRole('combobox').selectOption({ index: 1 })
  },
  'import-done': async (visit) => {
    await visit.press('import:run.openPartial')
    await visit.press('import:run.confirm')
  },
}

/**
 * `desk` and `page` are replaced when the visit starts again or changes PC, so a step should read
 * them from the visit each time and not keep them.
 */
class Visit {
  readonly language: Language
  readonly #pages: Pages
  /**
   * Set by `start()` and not by the constructor, so nothing else may be called before it.
   */
  desk!: Desk
  page!: Page

  constructor(pages: Pages, language: Language) {
    this.#pages = pages
    this.language = language
  }

  async start() {
    this.desk = new Desk(this.#pages)
    this.page = await this.#pages.show('', this.desk, { language: this.language })
  }

  /** The new one has the protected backups of the old, and nothing else. */
  async changePc() {
    // The vault is copied before the old desk is closed and before the new page is shown, so the
    // program finds the backups when it starts.
    const { desk: old } = this
    await this.page.close()
    this.desk = new Desk(this.#pages)
    cpSync(join(old.root, 'vault'), join(this.desk.root, 'vault'), { recursive: true })
    await old.close()
    this.page = await this.#pages.show('', this.desk, { language: this.language })
  }

  text = (key: TextKey) => textsIn(this.language)(key)
  /**
   * The name matches as part of a longer one too, so several buttons may fit; the first is taken.
   */
  press = (key: TextKey) =>
    this.page
      .getByRole('button', { name: this.text(key) })
      .first()
      .click()
  /**
   * Reads the amount on the button before pressing it. The value isn't used, but a failed reading
   * stops the visit.
   */
  confirm = async (key: TextKey) => {
    await readAmount(this.page.getByRole('button', { name: this.text(key) }))
    await this.press(key)
  }
  /**
   * Matched exactly, because one field's label may be contained in another's.
   */
  fill = (key: TextKey, text: string) =>
    this.page.getByRole('textbox', { name: this.text(key), exact: true }).fill(text)
  /**
   * Counts from 0 over all the radios on the page, not within one question.
   */
  choose = (at: number) => this.page.getByRole('radio').nth(at).click()
  /**
   * Expects a single checkbox on the page and throws if there are more. One that is already ticked
   * stays so.
   */
  tick = () => this.page.getByRole('checkbox').check()

  /** Afresh: a line may have filled the centre behind the window's back. */
  async open(address: string) {
    // A new hash alone doesn't load the document again, hence the reload after it. `void` keeps
    // the assignment from being returned.
    await this.page.evaluate((to) => void (location.hash = to), address)
    await this.page.reload()
  }

  /** Until nothing is being sent or read, and nothing has changed for a while. */
  async settle() {
    let before = ''
    let now = await this.page.content()
    // The empty `before` forces at least one wait. After that, two readings 250 ms apart have to
    // be equal and free of busy marks. There is no limit here: a page that keeps changing keeps
    // this waiting.
    while (now !== before || now.includes('aria-busy="true"')) {
      await this.page.waitForTimeout(250)
      before = now
      now = await this.page.content()
    }
  }

  async draw(path: string) {
    // Without this the picture could catch a page that is still loading.
    await this.settle()
    await this.page.screenshot({ path })
  }

  async end() {
    // The page goes first, so that it has no chance to call a desk that is already closed.
    await this.page.close()
    await this.desk.close()
  }
}
