/**
 * Colours with a meaning, always beside words that say the same. "ok": done, open, verified;
 * "warn": act soon; "bad": late, refused, cancelled; "mute": closed, archived; "info": running,
 * plain information; "attn": new, or promised for today.
 */
export type Tone = 'ok' | 'warn' | 'bad' | 'mute' | 'info' | 'attn'
