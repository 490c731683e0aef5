import './cube.css'
import { extend } from './commands'
import type { Engine, EngineOptions } from './engine'
import type { Rig } from './rig'

declare module './commands' {
  interface Commands {
    /** Sets the cube's position from the top right corner, and its size, in pixels. Missing values and 0 select the default. */
    SetCubeWindow(top?: number, right?: number, size?: number): void
    /** Colours one face, 1 to 6, and resets the others. */
    SetCubeActorColor(face: number, red: number, green: number, blue: number): void
    ReSetCubeActorColor(): void
  }
  interface State {
    readonly KV_cubeParent: Shown
    /** Its second child is the home button. */
    readonly KV_cubeScene: { children: Shown[] }
  }
}

interface Shown {
  visible: boolean
}

/** The faces by number, starting at 1, with the CSS transform of each. */
const faces = [
  { side: 'front', text: '前', turn: 'rotateY(0)' },
  { side: 'back', text: '后', turn: 'rotateY(180deg)' },
  { side: 'left', text: '左', turn: 'rotateY(-90deg)' },
  { side: 'right', text: '右', turn: 'rotateY(90deg)' },
  { side: 'top', text: '上', turn: 'rotateX(90deg)' },
  { side: 'bottom', text: '下', turn: 'rotateX(-90deg)' }
]

/** Adds a cube to the corner that rotates with the view. Its faces select the side views, and the button beside it the home view. */
export function installCube(engine: Engine, options: EngineOptions): void {
  const { container, commands, state, rig, frame, onDispose } = engine

  const corner = document.createElement('div')
  corner.id = 'cubeId'
  corner.className = 'view-cube'
  const cube = document.createElement('div')
  cube.className = 'cube'
  const home = button('', '主视图', () => commands.ResetViewPort())
  home.className = 'home'
  const sides = faces.map(({ side, text, turn }, n) => {
    const face = button(text, `${text}视图`, () => commands.SetViewPort(side))
    face.style.transform = `${turn} translateZ(calc(var(--edge) / 2))`
    face.addEventListener('pointerenter', () => commands.SetCubeActorColor(n + 1, 255, 255, 255))
    face.addEventListener('pointerleave', () => commands.ReSetCubeActorColor())
    return face
  })
  cube.append(...sides)
  corner.append(cube, home)
  // The cube's commands also work if it isn't on the page.
  if (options.cube !== false) container.append(corner)
  onDispose(() => corner.remove())

  function button(text: string, label: string, press: () => void): HTMLButtonElement {
    const element = document.createElement('button')
    element.type = 'button'
    element.textContent = text
    element.ariaLabel = label
    element.addEventListener('click', press)
    return element
  }

  frame.onDrawn(() => {
    const { yaw, pitch } = direction(rig)
    cube.style.transform = `rotateX(${pitch}rad) rotateY(${-yaw}rad)`
  })

  extend(state, { KV_cubeParent: shown(cube), KV_cubeScene: { children: [shown(cube), shown(home)] } })
  extend(commands, {
    SetCubeWindow(top, right, size) {
      Object.assign(corner.style, { top: `${top || 0}px`, right: `${right || 0}px` })
      corner.style.setProperty('--size', `${size || 140}px`)
    },
    SetCubeActorColor(number, ...colour) {
      sides.forEach((face, n) => {
        face.style.backgroundColor = n + 1 === number ? `rgb(${colour})` : ''
      })
    },
    ReSetCubeActorColor: () => commands.SetCubeActorColor(0, 0, 0, 0)
  })
  commands.SetCubeWindow(0, 0, matchMedia('(pointer: coarse)').matches ? 120 : 140)
}

/** Returns the direction of the active camera. */
function direction({ mode, pivot, tilt, look, walk }: Rig): { yaw: number; pitch: number } {
  if (mode === 0) return { yaw: pivot.rotation.z, pitch: tilt.rotation.x }
  return mode === 1 ? look : walk
}

const shown = (element: HTMLElement): Shown => ({
  get visible() {
    return element.style.display !== 'none'
  },
  set visible(visible) {
    element.style.display = visible ? '' : 'none'
  }
})
