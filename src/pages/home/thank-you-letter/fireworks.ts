/**
 * Keeps one shared set of sparks, which `next` advances by a frame. A rocket climbs one unit a
 * frame, swaying, until it reaches its burst height; then it adds a hundred particles to the same
 * set and drops out. `move` changes the spark through `this`, so it has to be called on the spark
 * itself.
 */
const colors = ['#93c47d', '#a4c2f4', '#b4a7d6', '#c27ba0', '#f6b26b', '#ffd966']

/** Swings out to a random distance and back, a step at a time. */
function wobble(radius: number, step: number) {
  const draw = () => Math.round(Math.random() * 2 * radius - radius)
  let value = 0
  let target = draw()
  return () => {
    // `target` is the distance still to go: with step 0.5 and a target of 3, six calls return 0.5,
    // the seventh returns 0 and sets -3 for the way back. Steps of 0.25 and 0.5 add up exactly;
    // one like 0.1 could miss zero.
    const direction = Math.sign(target) * step
    value += direction
    if (target) target -= direction
    else target = value ? -value : draw()
    return direction
  }
}

interface Spark {
  x: number
  y: number
  size: number
  color: string
  /** Moves on by a frame; false when it has burnt out. */
  move(): boolean
}

function particle(x: number, y: number, color: string): Spark {
  const heading = Math.random() * 2 * Math.PI
  const turn = wobble(20, 0.25)
  let speed = 3 + 3 * Math.random()
  let fall = 0.25
  // Matches the loss of 0.1 speed a frame: a start at 4.5 lasts about 45 frames, until it hardly
  // moves.
  let life = speed / 0.1
  return {
    x,
    y,
    color,
    size: 3,
    move() {
      if (speed > 0) speed -= 0.1
      const direction = heading + turn()
      this.x += Math.cos(direction) * speed
      this.y += Math.sin(direction) * speed + fall
      fall += 0.05
      return --life >= 0
    },
  }
}

/** Fireworks in an area; each frame drops what has burnt out. */
export function createFireworks(width: number, height: number) {
  const sparks = new Set<Spark>()

  function launch(x: number, y: number) {
    const burstHeight = (Math.random() * height) / 2
    const color = colors[Math.floor(Math.random() * colors.length)]!
    const sway = wobble(10, 0.5)
    sparks.add({
      x,
      y,
      color,
      size: 1,
      move() {
        this.x += sway()
        if (this.y > burstHeight) {
          this.y--
          return true
        }
        for (let count = 0; count < 100; count++) sparks.add(particle(this.x, this.y, color))
        return false
      },
    })
  }
  for (let count = 0; count < 10; count++) launch(Math.random() * width, Math.random() * height)

  return {
    sparks,
    next() {
      // Loops over a copy, because a Set's own loop would also reach the particles just added by a
      // burst.
      for (const spark of [...sparks]) if (!spark.move()) sparks.delete(spark)
      if (Math.random() < 0.05) launch(Math.random() * width, height)
    },
  }
}
