import { spawn } from 'node:child_process'

/**
 * A program of the system, asked with arguments and variables; names and paths are never part of
 * a command's text.
 */
export interface Question<Answer> {
  program: string
  args: readonly string[]
  env?: Record<string, string>
  /** Fails when there is no answer in what the program wrote. */
  read: (output: string, exitCode: number) => Answer
}

/** The PC lacks the program that was to be asked; the message is its name. */
export class MissingProgram extends Error {}

/** Fails with what the program complained about. */
export function ask<Answer>(
  { program, args, env, read }: Question<Answer>,
  input?: Uint8Array,
): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, { env: { ...process.env, ...env }, windowsHide: true })
    let output = ''
    let complaint = ''
    child.stdout.setEncoding('utf8').on('data', (text: string) => (output += text))
    child.stderr.setEncoding('utf8').on('data', (text: string) => (complaint += text))
    child.on('error', reject)
    child.on('close', (code) => {
      try {
        resolve(read(output, code ?? -1))
      } catch (failure) {
        reject(complaint.trim() ? new Error(complaint.trim()) : failure)
      }
    })
    // A program that ends early says so through its exit code.
    child.stdin.on('error', () => {})
    child.stdin.end(input)
  })
}
