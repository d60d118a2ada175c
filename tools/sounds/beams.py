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


@ray(2.0)
def rod(chance, seconds):
    """It sings as it seeks."""
    return mix(
        (steady(seconds, 392, "triangle", 0.06, 3), 0.8), (steady(seconds, 787, "sine", 0.06, 3), 0.25)
    )


@ray(1.8)
def glass(chance, seconds):
    """Three rims that are rubbed, not quite in tune."""
    rims = [(steady(seconds, note(name) + i), 0.4) for i, name in enumerate(["g4", "d5", "a5"])]
    return pulse(mix(*rims, (bandpass(noise(seconds, chance.random()), 3800, 0.6), 0.08)), 5, 0.3)


@ray(1.6)
def straw(chance, seconds):
    """The rest at the bottom of the glass."""
    bubbles = [
        (fade(tone(0.06, glide(0.06, hz, hz * 1.8)), 0.003), 0.7, (seconds - 0.07) * (i + chance.random()) / 56)
        for i, hz in enumerate(chance.uniform(180, 620) for _ in range(56))
    ]
    return mix((mix(*bubbles), 0.9), (pulse(bandpass(noise(seconds, chance.random()), 900, 0.5), 15, 0.6), 0.7))


@ray(1.8)
def sun(chance, seconds):
    """What lies under the glass begins to hiss and crackle."""
    crackle = mix(*[(click(chance, chance.uniform(1500, 5000), 0.012), chance.uniform(0.3, 1), chance.uniform(0, seconds - 0.03)) for _ in range(60)])
    return mix((crackle, 0.5), (highpass(noise(seconds, chance.random()), 3200), 0.18), (chord(seconds, ["a3", "e4", "a4"], "triangle"), 0.5))


@ray(4.2)
def thread(chance, seconds):
    """A string under the bow, on which somebody slides about and cuts: up, down, up."""
    steps = (0, 0.3, 3, 3.2, 7, 5, 5.2, 2, 8, 3, 3.3, -2)
    bowed = wandering(seconds, 262, steps, "saw")
    strokes = pulse(mix((bandpass(bowed, 1100, 0.3), 0.9), (lowpass(bowed, 700), 0.25)), STROKES / (seconds - OVER), 0.55)
    return mix((strokes, 0.7), (pulse(bandpass(noise(seconds, chance.random()), 2700, 0.35), 2 * STROKES / (seconds - OVER), 0.7), 0.45))


@effect(variants=3, loud=-20)
def gun_weight(chance):
    """What a heavy gun does to the room beside its own sound: a push, and what it sets trembling."""
    rumble = fade(lowpass(noise(0.7, chance.random()), glide(0.7, 420, 70)), 0.004)
    rattle = mix(*[(click(chance, chance.uniform(500, 1400), 0.02), 0.5 * math.exp(-4 * at), at) for at in [chance.uniform(0.1, 0.6) for _ in range(14)]])
    return room(mix((push(0.22), 1.3), (rumble, 1.1), (burst(0.05, chance, 2600, 500), 0.4), (rattle, 0.25)), 1.4, 0.3, 0.5)
