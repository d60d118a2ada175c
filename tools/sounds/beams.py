"""What guns sound like that fire without a break: each is the thing that it is. All loops hold one level, so that nothing
but the thing itself swells."""
import math

from effects import burst, click, effect, push
from synth import bandpass, drive, fade, glide, highpass, length, loop, lowpass, mix, noise, note, pulse, room, tone, vibrato

OVER = 0.25  # seconds that the end lies over the beginning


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


@ray(1.6)
def water(chance, seconds):
    """A hose at full pressure."""
    jet = bandpass(noise(seconds, chance.random()), 2300, 0.1)
    drops = mix(*[(click(chance, chance.uniform(700, 2200), 0.03), 0.5, chance.uniform(0, seconds - 0.05)) for _ in range(50)])
    return mix((jet, 0.8), (lowpass(noise(seconds, chance.random()), 500), 0.8), (drops, 0.35))


@ray(1.2)
def fan(chance, seconds):
    """A small motor, and the hot air that it blows."""
    motor = mix((steady(seconds, 215, "saw"), 0.5), (steady(seconds, 430, "triangle"), 0.3))
    return mix((lowpass(pulse(motor, 25, 0.3), 4000), 0.5), (bandpass(noise(seconds, chance.random()), 1400, 0.2), 0.9))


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


@ray(1.5)
def thread(chance, seconds):
    """A string under the bow."""
    bowed = steady(seconds, 294, "saw", 0.008, 6)
    return mix((bandpass(bowed, 900, 0.3), 0.9), (lowpass(bowed, 700), 0.4), (bandpass(noise(seconds, chance.random()), 2600, 0.3), 0.1))


@effect(variants=3, loud=-20)
def gun_weight(chance):
    """What a heavy gun does to the room beside its own sound: a push, and what it sets trembling."""
    rumble = fade(lowpass(noise(0.7, chance.random()), glide(0.7, 420, 70)), 0.004)
    rattle = mix(*[(click(chance, chance.uniform(500, 1400), 0.02), 0.5 * math.exp(-4 * at), at) for at in [chance.uniform(0.1, 0.6) for _ in range(14)]])
    return room(mix((push(0.22), 1.3), (rumble, 1.1), (burst(0.05, chance, 2600, 500), 0.4), (rattle, 0.25)), 1.4, 0.3, 0.5)
