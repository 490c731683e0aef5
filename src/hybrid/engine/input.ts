import type { Engine } from './engine'

export function installInput(_engine: Engine): void {}
