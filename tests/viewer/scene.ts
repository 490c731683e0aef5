import { openStandalonePage } from '@/runtime/pages'
import { createScene, type Scene } from '../../src/hybrid/scene/scene'

/** A project's models without panels around them. Each model's ID is its name. */
export interface ScenePage {
  openScene(names: string[]): Promise<Scene>
}

openStandalonePage()
let scene: Scene | undefined
const page: ScenePage = {
  async openScene(names) {
    scene?.engine.dispose()
    scene = createScene(document.getElementById('viewer') as HTMLElement, { project: '', server: '' })
    await scene.open(names.map(name => ({ ID: name, Name: name, DBName: name })))
    return scene
  }
}
Object.assign(window, page)
