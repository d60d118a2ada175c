"""What guns sound like that fire without a break: each is the thing that it is. All loops hold one level, so that nothing
but the thing itself swells."""
import math

from effects import burst, click, effect, push
from synth import RATE, bandpass, drive, fade, glide, highpass, length, level, loop, lowpass, mix, noise, note, pulse, room, tone, vibrato

OVER = 0.25  # seconds that the end lies over the beginning
STROKES = 9  # of a bow, while its loop goes round


def ray(seconds):
    """Of a gun: a loop of so many seconds, for which the function makes a little more."""

    def register(function):
        def made(chance):
            return loop(function(chance, seconds + OVER)[: length(seconds + OVER)], seconds)

        made.__name__, made.__doc__ = f"ray_{function.__name__}_loop", function.__doc__
        return effect(loud=-17)(made)

    return register


def steady(seconds, hz, shape="sine", depth=0.0, speed=5):
    """A tone, or one that trembles, whose end is where its beginning is when it goes round."""
    once = seconds - OVER
    hz, speed = round(hz * once) / once, round(speed * once) / once
    return tone(seconds, vibrato(seconds, hz, depth, speed) if depth else hz, shape)


def chord(seconds, names, shape="sine", depth=0.0, speed=5):
    return mix(*[(steady(seconds, note(name), shape, depth, speed), 1 / len(names)) for name in names])


def course_of(seconds, hz, steps):
    return glide(seconds - OVER, *[hz * 2 ** (step / 12) for step in (*steps, steps[0])])


def wandering(seconds, hz, steps, shape="sine"):
    """A tone that goes from one pitch to the next (semitones), and is where it began when it goes round."""
    course = course_of(seconds, hz, steps)
    turns = sum(course) / RATE
    course = [value * round(turns) / turns for value in course]
    return tone(seconds, (course + course)[: length(seconds)], shape)


def breath(chance, seconds, hz, steps, narrow):
    """Air that is blown from one pitch to the next (semitones)."""
    course = course_of(seconds, hz, steps)
    return level(bandpass(noise(seconds, chance.random()), (course + course)[: length(seconds)], narrow))


def grains(chance, seconds, count, pitches, long):
    """Small cracks, none like the one before."""
    return mix(*[(click(chance, chance.uniform(*pitches), long), chance.uniform(0.3, 1), chance.uniform(0, seconds - 2 * long)) for _ in range(count)])


@ray(1.6)
def water(chance, seconds):
    """A hose at full pressure."""
    jet = bandpass(noise(seconds, chance.random()), 2300, 0.1)
    drops = mix(*[(click(chance, chance.uniform(700, 2200), 0.03), 0.5, chance.uniform(0, seconds - 0.05)) for _ in range(50)])
    return mix((jet, 0.8), (lowpass(noise(seconds, chance.random()), 500), 0.8), (drops, 0.35))


@ray(4.2)
def fan(chance, seconds):
    """Hot air in gusts, and a small motor that strains: it never stays on one tone."""
    steps = (0, 4, -3, 2, 6, -1, 3, -5)
    motor = mix((wandering(seconds, 190, steps, "saw"), 0.5), (wandering(seconds, 383, steps, "triangle"), 0.2))
    gusts = course_of(seconds, 1500, (0, 7, -2, 9, 1, 5, -4))
    air = bandpass(noise(seconds, chance.random()), (gusts + gusts)[: length(seconds)], 0.25)
    spits = mix(*[(click(chance, chance.uniform(1800, 4200), 0.012), chance.uniform(0.3, 1), chance.uniform(0, seconds - 0.03)) for _ in range(26)])
    return mix((lowpass(pulse(motor, 25, 0.4), 2600), 0.24), (level(air), 0.9), (spits, 0.3))


@ray(1.5)
def steam(chance, seconds):
    """A locomotive's whistle of three pipes."""
    pipes = chord(seconds, ["f4", "a4", "d5"], "reed", 0.004, 6)
    return mix((lowpass(pipes, 3500), 0.9), (highpass(noise(seconds, chance.random()), 2500), 0.25))


@ray(2.0)
def beacon(chance, seconds):
    """A great light that turns: deep, broad, and slow."""
    deep = mix((chord(seconds, ["d2", "a2"], "saw"), 1.0), (chord(seconds, ["d3", "f#3"], "organ"), 0.4))
    return mix((lowpass(pulse(deep, 2, 0.2), 1100), 1.0), (lowpass(noise(seconds, chance.random()), 140), 0.8))


@ray(1.0)
def lamp(chance, seconds):
    """A lamp that is far too bright."""
    hum = mix((chord(seconds, ["a2", "e3"], "saw"), 0.7), (steady(seconds, 880), 0.15))
    return lowpass(drive(pulse(hum, 30, 0.4), 1.4), 2600)


@ray(1.6)
def mirrors(chance, seconds):
    """Light that dances: sixteen small bells a bar."""
    names = ["e5", "b5", "g#5", "e6", "c#6", "b5", "g#5", "e6"]
    bells = [(fade(tone(0.2, note(names[i % 8]), "triangle"), 0.002), 0.6, i * 0.1) for i in range(16)]
    bells += [(fade(tone(0.2, note(names[i]), "triangle"), 0.002), 0.6, 1.6 + i * 0.1) for i in range(2)]
    return mix((mix(*bells), 0.9), (chord(seconds, ["e4", "b4"], "triangle"), 0.25))


@ray(4.2)
def rod(chance, seconds):
    """It sings as it seeks: up and down, out of breath, and clicks when it has found a trace."""
    steps = (0, 5, 2, 9, 4, -3, 1, 7, -2)
    song = mix((wandering(seconds, 392, steps, "triangle"), 0.8), (wandering(seconds, 787, steps), 0.25))
    clicks = grains(chance, seconds, 34, (1200, 3200), 0.016)
    return mix((pulse(song, 6, 0.5), 0.3), (breath(chance, seconds, 980, steps, 0.45), 0.8), (clicks, 0.35))


@ray(4.2)
def glass(chance, seconds):
    """Three rims that are rubbed by wet fingers: each squeaks its own way, sticks and slips."""
    ways = [(392, (0, 3, -2, 5, 1, -4, 2)), (587, (0, -3, 4, 1, 6, -1, 3, -5)), (880, (0, 4, 2, -3, 5, -2))]
    rims = mix(*[(pulse(wandering(seconds, hz, steps), 5 + i, 0.6), 0.4) for i, (hz, steps) in enumerate(ways)])
    rubbed = mix(*[(breath(chance, seconds, 2 * hz, steps, 0.6), 0.5) for hz, steps in ways])
    slips = grains(chance, seconds, 90, (1800, 5200), 0.014)
    return mix((rims, 0.45), (pulse(rubbed, 11, 0.4), 0.8), (slips, 0.4))


@ray(1.6)
def straw(chance, seconds):
    """The rest at the bottom of the glass."""
    bubbles = [
        (fade(tone(0.06, glide(0.06, hz, hz * 1.8)), 0.003), 0.7, (seconds - 0.07) * (i + chance.random()) / 56)
        for i, hz in enumerate(chance.uniform(180, 620) for _ in range(56))
    ]
    return mix((mix(*bubbles), 0.9), (pulse(bandpass(noise(seconds, chance.random()), 900, 0.5), 15, 0.6), 0.7))


@ray(3.6)
def sun(chance, seconds):
    """What lies under the glass hisses, crackles and burns, in gusts."""
    flames = breath(chance, seconds, 520, (0, 6, -3, 8, 2, -5, 4), 0.2)
    hiss = breath(chance, seconds, 3600, (0, -4, 3, -2, 5), 0.1)
    glow = wandering(seconds, 220, (0, 2, -3, 4, -1, 5), "triangle")
    return mix((flames, 0.8), (hiss, 0.45), (grains(chance, seconds, 130, (1500, 5000), 0.012), 0.6), (glow, 0.12))


@ray(4.2)
def thread(chance, seconds):
    """A string under the bow, on which somebody slides about and cuts: up, down, up."""
    steps = (0, 0.3, 3, 3.2, 7, 5, 5.2, 2, 8, 3, 3.3, -2)
    bowed = wandering(seconds, 262, steps, "saw")
    strokes = pulse(mix((bandpass(bowed, 1100, 0.3), 0.9), (lowpass(bowed, 700), 0.25)), STROKES / (seconds - OVER), 0.55)
    return mix((strokes, 0.7), (pulse(bandpass(noise(seconds, chance.random()), 2700, 0.35), 2 * STROKES / (seconds - OVER), 0.7), 0.45))


@effect(peak=0.7)
def ray_loop(chance):
    """A great ray of an enemy, that burns its way."""
    seconds = 3.0
    steps = (0, 2, -3, 4, -1, 3)
    hum = mix((wandering(seconds + OVER, 82, steps, "saw"), 0.2), (wandering(seconds + OVER, 330, steps, "pulse"), 0.1))
    fire = mix((breath(chance, seconds + OVER, 1500, (0, 5, -4, 7, -2), 0.2), 0.9), (breath(chance, seconds + OVER, 420, steps, 0.2), 0.7))
    return loop(lowpass(drive(pulse(mix(hum, fire), 24, 0.4), 1.8), 3500), seconds)


@effect(variants=3, loud=-20)
def gun_weight(chance):
    """What a heavy gun does to the room beside its own sound: a push, and what it sets trembling."""
    rumble = fade(lowpass(noise(0.7, chance.random()), glide(0.7, 420, 70)), 0.004)
    rattle = mix(*[(click(chance, chance.uniform(500, 1400), 0.02), 0.5 * math.exp(-4 * at), at) for at in [chance.uniform(0.1, 0.6) for _ in range(14)]])
    return room(mix((push(0.22), 1.3), (rumble, 1.1), (burst(0.05, chance, 2600, 500), 0.4), (rattle, 0.25)), 1.4, 0.3, 0.5)
