/*
 * Runs the handlers for setup, login, lock, passwords and recovery codes through a test centre and
 * checks the answers, the session and the rows they leave. Each test opens a centre of its own, so
 * counts and waits don't pass from one to the next. centreWithLogins puts known hashes into the
 * database, and logIn then sends matching or wrong passwords. Time moves only where a test changes
 * the centre's clock, so the waits are exact. Some tests write to the tables directly to reach a
 * state that would otherwise take many calls.
 */
import { expect, test, vi } from 'vitest'

import { newId, openCentre, type TestCentre } from '../testing.ts'

// Hashes made elsewhere, at a cost so light that a try takes no time.
const LIGHT_COST = 16
/**
 * Scheme, version, settings and salt, shared by the three hashes below; each adds its own key. The
 * 24 characters of base64 give the 16 bytes of salt that parse insists on, and the 44 of a key
 * give its 32.
 */
const LIGHT = 'scrypt$v1$N=16,r=8,p=1$c2FsdCBvZiAxNiBieXRlcw=='
const ADMIN = {
  userId: 1,
  password: 'clé de Salma',
  hash: `${LIGHT}$RSmzzHH6shELPwr+rOVYiU75SI5XU7peH8NQMTDOqJY=`,
}
const SECRETARY = {
  userId: 2,
  password: 'clé de Nadia',
  hash: `${LIGHT}$EmqGMS68QuPzEfLH23v6//1ndYi8jxGzDr4OnAesMRI=`,
}
const SHEET = {
  code: '0123-4567-89AB-CDEF-GHJK',
  hash: `${LIGHT}$5Xfl4ZtmbQD24+v9aW/HeguBhk2Q/ARejiNqRk76hiA=`,
}

const wrongPassword = { code: 'invalid_credentials' }
const wrongCode = { code: 'recovery_code_invalid' }
/**
 * The seconds are what is left of the wait, rounded up, so a wait that still runs never reads as
 * 0.
 */
const waitOf = (seconds: number) => ({ code: 'too_many_attempts', params: { seconds } })
const tooShort = { code: 'weak_password', params: { min: 8 } }

test('the first admin can see the recovery code again until its sheet is kept', async () => {
  const centre = openLightCentre()
  // Without an admin row, logIn stops at setup_required before it looks at the password.
  centre.service.db.run('DELETE FROM app_user')
  centre.service.setSession(null)
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject({ code: 'setup_required' })

  const request = { name: 'Salma', password: ADMIN.password, clientId: newId() }
  // Each call sends the same clientId, so from the second on it counts as a retry: the answer
  // comes from memory and no new code is made.
  const again = () => centre.call('setup.createAdmin', request)
  const issued = await again()
  const admin = { id: 1, name: 'Salma', role: 'admin' as const }
  expect(issued.code).toMatch(/^([0-9A-HJKMNP-TV-Z]{4}-){4}[0-9A-HJKMNP-TV-Z]{4}$/)
  expect(centre.service.session).toEqual({ user: admin, locked: false })
  expect(await again()).toEqual(issued)

  // Locking doesn't erase the code from memory, it only withholds it: heldCode wants an admin's
  // session that isn't locked. After the unlock the same code is shown again.
  await centre.call('auth.lockNow', {})
  await expect(again()).rejects.toMatchObject({ code: 'conflict' })
  await centre.call('auth.unlock', { password: ADMIN.password })
  expect(await again()).toEqual(issued)

  // Confirming empties the memory, so even the original request now ends in a conflict. A fresh
  // clientId is no retry and meets the existing admin; that check comes before the one on length,
  // so the short password isn't what gets reported.
  await centre.call('setup.confirmRecoverySheet', {})
  await expect(again()).rejects.toMatchObject({ code: 'conflict' })
  await expect(
    centre.call('setup.createAdmin', { name: 'Omar', password: 'short', clientId: newId() }),
  ).rejects.toMatchObject({ code: 'setup_already_done' })
})

test('wrong passwords in a row bring longer and longer waits, and the owner is told once', async () => {
  const centre = centreWithLogins()
  const wrong = { ...ADMIN, password: SECRETARY.password }
  for (let tries = 1; tries <= 4; tries += 1) {
    await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  }
  // The loop starts at the fifth failure. The wait is 30 s doubled for each failure after that:
  // the ninth gives 480 s, and the tenth would give 960 s but is capped at 900 s. The right
  // password is refused too while a wait runs, and that try doesn't count, or the series would
  // grow twice as fast.
  for (const seconds of [30, 60, 120, 240, 480, 900, 900]) {
    await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
    await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(seconds))
    centre.nowMs += seconds * 1000
  }
  // Eleven wrong tries were made, 4 and then 7, but only the one that brings the count to exactly
  // 5 is recorded.
  expect(entries(centre)).toEqual([
    {
      kind: 'auth.login_failures',
      userId: null,
      detail: '{"failures":5,"role":"admin","userId":1}',
    },
  ])

  // The right password sets the count back to 0, so four more wrong ones bring no wait.
  await logIn(centre, ADMIN)
  for (let tries = 1; tries <= 4; tries += 1) {
    await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  }
  await logIn(centre, ADMIN)
})

test('when nothing can be written, the right password still lets in and a wrong one is refused', async () => {
  // The centre hashes at a cost of 32 while the stored hashes say N=16, so a right password also
  // asks for a new hash.
  const centre = centreWithLogins(openLightCentre(2 * LIGHT_COST))
  const wrong = { ...ADMIN, password: SECRETARY.password }
  // This failure is still saved. The next one can't be, and the right password then has a count to
  // clear.
  await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  // As on a full disk. The stored hash is of an older cost, and can't be replaced either.
  centre.service.db.exec('PRAGMA query_only = ON')
  centre.service.setSession(null)
  const line = vi.spyOn(console, 'error').mockReturnValue()

  await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  expect(await logIn(centre, ADMIN)).toMatchObject({ id: ADMIN.userId })
  // One line for the wrong try's count, one for clearing that count, one for replacing the hash.
  expect(
    line.mock.calls.filter(([text]) => String(text).startsWith('[data] a login')),
  ).toHaveLength(3)
  line.mockRestore()
})

test('when nothing can be written, wrong passwords still bring their waits', async () => {
  const centre = centreWithLogins()
  const wrong = { ...ADMIN, password: SECRETARY.password }
  const line = vi.spyOn(console, 'error').mockReturnValue()
  // The row keeps a count of 1; tries 2 to 5 are counted in memory alone.
  await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  centre.service.db.exec('PRAGMA query_only = ON')
  for (let tries = 2; tries <= 5; tries += 1) {
    await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  }
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(30))
  // Counts in memory are kept by password hash, so the admin's wait doesn't touch the secretary.
  await logIn(centre, SECRETARY)

  // A day back would leave a wait of 24 hours and 30 seconds. It is cut to 900 s, and the
  // shortened end is kept in memory as well.
  centre.nowMs -= 24 * 3_600_000
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(900))
  centre.nowMs += 900_000
  centre.service.db.exec('PRAGMA query_only = OFF')
  // The count goes on from the 5 in memory and not from the 1 in the row: the sixth failure brings
  // 60 s.
  await expect(logIn(centre, wrong)).rejects.toMatchObject(wrongPassword)
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(60))
  line.mockRestore()
})

test('a clock that is moved back makes no wait longer than the longest', async () => {
  const centre = centreWithLogins()
  centre.service.db.run('UPDATE app_user SET failed_count = 5, locked_until_ms = ?', [
    centre.nowMs + 24 * 3_600_000,
  ])
  // The refusal also stores the shortened end, 900 s from now. That is why 899,001 ms later 999 ms
  // are left, shown as 1 s, and after another 999 ms the login goes through.
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(900))
  centre.nowMs += 899_001
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(waitOf(1))
  centre.nowMs += 999
  await logIn(centre, ADMIN)
})

test('a right password gets a new hash when the old one was made with other settings', async () => {
  // This centre keeps the default cost of 2 ** 17, which is the N=131072 expected below.
  const centre = centreWithLogins(openCentre())
  const stored = () =>
    centre.service.db.get<{ hash: string }>('SELECT pw_hash AS hash FROM app_user WHERE id = 1')!
  // The same word as another keyboard types it, the accent apart from its letter.
  const decomposed = { ...ADMIN, password: ADMIN.password.normalize('NFD') }

  await logIn(centre, decomposed)
  const { hash } = stored()
  expect(hash).toMatch(/^scrypt\$v1\$N=131072,r=8,p=1\$[^$]{24}\$[^$]{44}$/)
  // The new hash has today's settings, so a second login must leave it alone. Hashing again would
  // draw another salt and change the text.
  await logIn(centre, ADMIN)
  expect(stored()).toEqual({ hash })
})

// Each of these makes parse give up, which counts as a wrong password and not as an error of its
// own. With r=8 and p=1, N=262144 needs 128 * 8 * 262146 = 268,437,504 bytes, just over the limit
// of 268,435,456. The short salt loses four characters of base64, so 13 bytes are left of 16.
test.each([
  ['nothing', ''],
  ['a field too many', `${ADMIN.hash}$`],
  ['another version', ADMIN.hash.replace('v1', 'v2')],
  ['a cost that is no power of two', ADMIN.hash.replace('N=16', 'N=17')],
  ['settings that would take all memory', ADMIN.hash.replace('N=16', 'N=262144')],
  ['a short salt', ADMIN.hash.replace('c2Fs', '')],
])('no password matches a stored hash with %s', async (_, hash) => {
  const centre = centreWithLogins()
  centre.service.db.run('UPDATE app_user SET pw_hash = ? WHERE id = 1', [hash])
  await expect(logIn(centre, ADMIN)).rejects.toMatchObject(wrongPassword)
})

test('a desk locked while a password is checked stays locked', async () => {
  const centre = centreWithLogins()
  const { service } = centre

  // Not awaited, so that the lock arrives before the login is done. The login still succeeds, but
  // its session starts locked.
  const waitingItsTurn = logIn(centre, ADMIN)
  service.signal('lock')
  await waitingItsTurn
  expect(service.session).toMatchObject({ user: { id: 1 }, locked: true })

  const beingChecked = centre.call('auth.unlock', { password: ADMIN.password })
  // One tick lets the unlock get under way before the lock is signalled.
  await new Promise((resolve) => process.nextTick(resolve))
  service.signal('lock')
  await beingChecked
  expect(service.session).toMatchObject({ locked: true })

  // Unlocking checks the password of the session's user alone, so the other login's password is a
  // wrong one here.
  await expect(centre.call('auth.unlock', { password: SECRETARY.password })).rejects.toMatchObject(
    wrongPassword,
  )
  await centre.call('auth.unlock', { password: ADMIN.password })
  expect(service.session).toMatchObject({ locked: false })
  await centre.call('auth.logout', {})
  expect(service.session).toBeNull()
})

test('people change their own password by the one they have', async () => {
  const centre = centreWithLogins().as('secretary')
  const change = (currentPassword: string, newPassword: string, clientId = newId()) =>
    centre.call('auth.changeOwnPassword', { currentPassword, newPassword, clientId })
  const { password } = SECRETARY

  // Eight code points as typed, seven letters.
  await expect(change(password, 'e\u0301toiles')).rejects.toMatchObject(tooShort)
  await expect(change('wrong', 'une autre clé')).rejects.toMatchObject(wrongPassword)
  await expect(change(password, password.normalize('NFD'))).rejects.toMatchObject({
    code: 'same_password',
  })
  const clientId = newId()
  await change(password, 'une autre clé', clientId)
  // The retry still names the old password, which no longer matches. It passes because an earlier
  // write is recognised before any password is checked.
  await change(password, 'une autre clé', clientId)

  await expect(logIn(centre, SECRETARY)).rejects.toMatchObject(wrongPassword)
  await logIn(centre, { userId: 2, password: 'une autre clé' })
})

test('there is one secretary, whose password the admin can replace', async () => {
  const centre = openLightCentre()
  // Used again at the end with the same clientId. This first try fails before anything is written,
  // so the later one is no retry.
  const reset = { newPassword: 'une autre clé', clientId: newId() }
  await expect(centre.call('auth.resetSecretaryPassword', reset)).rejects.toMatchObject({
    code: 'secretary_missing',
  })

  const request = { name: 'Nadia', password: SECRETARY.password, clientId: newId() }
  const nadia = { id: 2, name: 'Nadia', role: 'secretary' }
  expect(await centre.call('auth.createSecretary', request)).toEqual(nadia)
  // The password is no part of what a request is known by.
  const mistyped = { ...request, password: 'clé de Nadja' }
  expect(await centre.call('auth.createSecretary', mistyped)).toEqual(nadia)
  // A new clientId makes it another request, and there is already a secretary. The old clientId
  // with another name is no retry either.
  for (const other of [{ clientId: newId() }, { name: 'Hind' }]) {
    await expect(
      centre.call('auth.createSecretary', { ...request, ...other }),
    ).rejects.toMatchObject({ code: 'conflict' })
  }

  centre.service.db.run('UPDATE app_user SET failed_count = 5, locked_until_ms = ?', [
    centre.nowMs + 30_000,
  ])
  // The reset clears the count and the wait, so the login below works although the 30 seconds
  // haven't passed.
  await centre.call('auth.resetSecretaryPassword', reset)
  expect(await logIn(centre, { userId: 2, password: 'une autre clé' })).toEqual(nadia)
})

test('the recovery code lets the admin back in once, on whatever date the PC believes in', async () => {
  const centre = centreWithLogins()
  const { service } = centre
  const nothing = () => {}
  service.write({ kind: 'test.written', clientId: newId(), request: {} }, nothing, nothing)
  centre.goTo('2026-01-01')
  // A wait on the login doesn't hold up the recovery code, which has its own in the recovery
  // table. The new password ends this one.
  service.db.run('UPDATE app_user SET failed_count = 5, locked_until_ms = ?', [centre.nowMs + 1000])
  service.setSession(null)

  // Read as 0123456789ABCDEFGHJK: spaces, tab and dash are dropped, letters are raised, o becomes
  // 0 and i becomes 1.
  const request = {
    code: ' oi23 4567\u201389ab\tcdef ghjk',
    newPassword: 'une autre clé',
    clientId: newId(),
  }
  const issued = await centre.call('auth.useRecoveryCode', request)
  // The typed code has been replaced by now, but a retry is answered before the code is checked.
  expect(await centre.call('auth.useRecoveryCode', request)).toEqual(issued)
  expect(service.session).toMatchObject({ user: { id: 1 }, locked: false })
  const matches = (code: string) => centre.call('auth.recoveryCodeMatches', { code })
  expect(await matches(issued.code)).toEqual({ ok: true })
  expect(await matches(SHEET.code)).toEqual({ ok: false })
  await logIn(centre, { userId: 1, password: 'une autre clé' })

  await centre.call('setup.reissueRecoveryCode', { clientId: newId() })
  expect(await matches(issued.code)).toEqual({ ok: false })
})

test('five wrong recovery codes close the way for an hour', async () => {
  const centre = centreWithLogins()
  const attempt = (code: string, newPassword = 'une autre clé') =>
    centre.call('auth.useRecoveryCode', { code, newPassword, clientId: newId() })

  // One character, 21 characters, a letter outside the alphabet, and a well-formed code that is
  // simply wrong. Only the last gets as far as the hash, yet all four count.
  for (const code of [
    '0',
    `${SHEET.code}0`,
    SHEET.code.replace('K', 'U'),
    SHEET.code.replace('K', 'H'),
  ]) {
    await expect(attempt(code)).rejects.toMatchObject(wrongCode)
  }
  // A weak password costs no try. If it did, it would be the fifth, and the next line would meet
  // the wait.
  await expect(attempt('0', 'court')).rejects.toMatchObject(tooShort)
  await expect(attempt('0')).rejects.toMatchObject(wrongCode)
  await expect(attempt(SHEET.code)).rejects.toMatchObject(waitOf(3600))
  centre.nowMs += 3_600_000
  // The count went back to 0 when the hour began, so this is a first failure and the right code
  // still works after it.
  await expect(attempt('0')).rejects.toMatchObject(wrongCode)
  await attempt(SHEET.code)
})

function openLightCentre(cost = LIGHT_COST): TestCentre {
  const centre = openCentre()
  // costOf reads this same key, so the cost has to be set before the centre first hashes or checks
  // a password.
  centre.service.state('auth.hashCost', () => cost)
  return centre
}

/** Both logins and the recovery code, with passwords that the tests know. */
function centreWithLogins(centre = openLightCentre()): TestCentre {
  centre.as('secretary').as('admin')
  // An UPDATE on a missing row changes nothing, so both logins must exist before this loop.
  for (const { userId, hash } of [ADMIN, SECRETARY]) {
    centre.service.db.run('UPDATE app_user SET pw_hash = ? WHERE id = ?', [hash, userId])
  }
  centre.service.db.run(
    'INSERT INTO recovery (id, code_hash, issued_at_ms, confirmed) VALUES (1, ?, 0, 1)',
    [SHEET.hash],
  )
  return centre
}

const logIn = (centre: TestCentre, { userId, password }: { userId: number; password: string }) =>
  centre.call('auth.login', { userId, password })

/**
 * The detail is compared as stored JSON text, so the order of its keys matters to the caller.
 */
const entries = (centre: TestCentre) =>
  centre.service.db.all('SELECT kind, user_id AS userId, detail FROM event ORDER BY seq')
