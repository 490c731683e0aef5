import { expect, test } from 'vitest'
import type { Engine } from '../engine/engine'
import type { Camera } from './camera'
import type { Models } from './models'
import { createPins } from './pins'

const whole = { height: 500, cube: 100 }

/** Returns the bottom edge of the pin of each point [x, y] in a view. */
function placePins(view: typeof whole, ...points: [x: number, y: number][]): number[] {
  const buttons: HTMLElement[] = []
  let draw = () => {}
  const engine = {
    container: { clientWidth: 390, clientHeight: view.height, querySelector: () => ({ offsetWidth: view.cube }) },
    frame: {
      onDrawn(hook: () => void) {
        draw = hook
      }
    },
    commands: {
      Get2dPosBy3dPos: (point: string) => point.split(',').map(Number),
      AddHtmlMarker(_: string, button: HTMLElement) {
        document.createElement('div').append(button)
        Object.defineProperty(button, 'offsetWidth', { value: 120 })
        return buttons.push(button)
      }
    }
  }
  const pins = createPins(engine as unknown as Engine, {} as Models, {} as Camera)
  for (const point of points) pins.add({ position: point.join(), caption: '', colour: [0, 0, 0] })
  draw()
  return points.map(([, y], i) => Math.round(y - Number.parseFloat(buttons[i]?.style.getPropertyValue('--stem') ?? '')))
}

test('pins never cover each other, nor lie under the buttons at the top', () => {
  expect(placePins(whole, [190, 300], [190, 300], [190, 290], [190, 290])).toEqual([300, 300, 264, 264])
  // Zoomed in, points are above the screen.
  expect(placePins(whole, [190, -112.74724676163852], [190, -112.74724676163852], [190, -113])).toEqual([-113, -113, -149])
  // Those on the left stay below the buttons, those on the right below the view cube.
  expect(placePins(whole, [190, 130], [190, 130], [190, 125], [190, 125], [190, 60])).toEqual([130, 132, 94, 166, 168])
})

test.each([276, 217])('many pins find room above a large panel, which hides the view cube and leaves %i pixels', height => {
  const points = Array.from({ length: 10 }, (_, n): [number, number] => [190, 90 + 12 * n])
  const bottoms = placePins({ height, cube: 0 }, ...points)
  expect(Math.min(...bottoms)).toBeGreaterThanOrEqual(36)
  // The round corners of the panel lie over the lowest pixels.
  expect(Math.max(...bottoms)).toBeLessThanOrEqual(height - 20)
})
