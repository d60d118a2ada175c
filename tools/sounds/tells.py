"""What bosses are about to do. Each kind of attack is a gesture, by which one knows it, and each boss makes it with what he
is made of. All have their strength around 1.5 kHz: higher up, where ears are sharpest, what comes every two seconds hurts."""
import math

from effects import HARD, burst, click, effect, rubble, shards, shreds, thump, whoosh
from synth import RATE, bandpass, fade, glide, highpass, length, level, lowpass, mix, modulated, noise, pulse, room, soft_end, tone, vibrato

MIDDLE = 1500  # Hz
LONGEST = 0.62  # seconds; others are hushed meanwhile

MATERIALS = {}


def material(function):
    """How it sounds when somebody made of it beats himself, at a pitch (Hz)."""
    MATERIALS[function.__name__] = function
    return function


def rung(hz, seconds, *partials):
    """Tones that aren't in step, the higher the shorter: (ratio, strength)."""
    return mix(*[(fade(tone(seconds / ratio**0.7, hz * ratio), 0.001), strength) for ratio, strength in partials])


def breathed(chance, hz, seconds, attack=0.006):
    """Air around a pitch."""
    return fade(bandpass(bandpass(noise(seconds, chance.random()), hz, 0.75), hz, 0.6), attack)


@material
def metal(chance, hz):
    return mix(
        (rung(hz, 0.3, (0.36, 0.3), (1, 1.0), (1.58, 0.45), (2.76, 0.2)), 0.8), (click(chance, 3200, 0.012), 0.5)
    )


@material
def bell(chance, hz):
    return mix((rung(hz, 0.55, (0.5, 0.6), (1, 1.0), (1.2, 0.6), (1.5, 0.3), (2.0, 0.3)), 0.8), (click(chance, 2300, 0.01), 0.3))


@material
def stove(chance, hz):
    """A lid, and what was below it."""
    steam = breathed(chance, hz * 1.05, 0.15, 0.015)
    return mix((rung(hz, 0.16, (0.3, 0.5), (1, 1.0), (1.41, 0.5)), 0.9), (level(steam), 0.55, 0.012))


@material
def machine(chance, hz):
    """A pawl falls into its wheel, and a relay follows."""
    relay = fade(lowpass(tone(0.07, hz / 6, "square"), 2.2 * hz), 0.001)
    return mix(
        (level(bandpass(relay, hz, 0.7)), 0.8),
        (level(click(chance, hz, 0.02)), 0.8),
        (level(click(chance, hz * 1.3, 0.02)), 0.6, 0.028),
    )


@material
def wood(chance, hz):
    return mix((rung(hz, 0.09, (0.37, 0.5), (1, 1.0), (1.63, 0.3)), 0.8), (level(click(chance, hz * 0.9, 0.02)), 0.5))


@material
def stone(chance, hz):
    grit = mix((level(breathed(chance, hz, 0.07, 0.001)), 1.0), (rubble(chance, 6, 0.1, hz * 0.7, hz * 1.6), 0.5, 0.01))
    return mix((level(grit), 0.8), (rung(hz, 0.05, (0.2, 0.9), (1, 0.9), (1.27, 0.5)), 0.6))


@material
def glass(chance, hz):
    return mix((rung(hz, 0.34, (1, 1.0), (1.34, 0.5), (2.32, 0.25)), 0.8), (shards(chance, 4, 0.07, hz, hz * 2.2), 0.35))


@material
def bone(chance, hz):
    knuckle = rung(hz, 0.045, (0.5, 0.6), (1, 1.0), (1.31, 0.6))
    return mix((knuckle, 0.9), (knuckle, 0.6, 0.026), (level(click(chance, hz * 1.2, 0.01)), 0.3))


@material
def slime(chance, hz):
    """A bubble that comes up through much."""
    rise = fade(tone(0.1, glide(0.1, hz * 0.6, hz * 1.4)), 0.004, 0.05)
    return mix((rise, 1.0), (level(burst(0.05, chance, hz * 0.8, 400, resonance=0.6)), 0.5))


@material
def ghost(chance, hz):
    breath = level(fade(breathed(chance, hz, 0.24, 0.03), 0.03))
    return mix((breath, 0.9), (fade(tone(0.26, vibrato(0.26, hz, 0.025, 13), "triangle"), 0.025), 0.5))


@material
def beast(chance, hz):
    """Teeth, and a throat behind them."""
    throat = tone(0.13, glide(0.13, hz / 9, hz / 7, hz / 10), "saw")
    shout = mix((level(bandpass(bandpass(throat, hz, 0.8), hz, 0.6)), 1.0), (level(bandpass(throat, hz * 0.4, 0.7)), 0.5))
    return mix((fade(shout, 0.004, 0.04), 1.0), (level(click(chance, hz * 1.2, 0.012)), 0.4))


@material
def cloth(chance, hz):
    """Pulled tight at once."""
    snap = level(breathed(chance, hz, 0.06, 0.001))
    return mix((whoosh(0.1, chance, hz * 0.4, hz, 0.4), 0.8), (snap, 1.0, 0.03), (thump(0.05, 300, 180), 0.4, 0.03))


@material
def feathers(chance, hz):
    """A stroke of the wing, and a short cry."""
    cry = tone(0.09, glide(0.09, hz * 0.5, hz * 0.58, hz * 0.47), "saw")
    return mix((whoosh(0.13, chance, hz * 0.35, hz * 0.9, 0.3), 0.9), (level(fade(bandpass(cry, hz, 0.75), 0.006, 0.03)), 0.8, 0.015))


@material
def powder(chance, hz):
    """It spits sparks."""
    sparks = [(click(chance, hz * chance.uniform(0.8, 1.35), 0.012), chance.uniform(0.4, 1), 0.1 * chance.random() ** 1.4) for _ in range(12)]
    return mix((level(mix(*sparks)), 1.0), (level(fade(breathed(chance, hz * 1.1, 0.1), 0.002)), 0.5))


@material
def wax(chance, hz):
    """A flame ducks, and a drop falls."""
    flame = breathed(chance, hz * 0.9, 0.15, 0.008)
    flutter = [value * (0.6 + 0.4 * math.sin(2 * math.pi * 41 * i / RATE)) for i, value in enumerate(flame)]
    return mix((level(flutter), 0.8), (fade(tone(0.08, glide(0.08, hz * 0.8, hz * 1.1)), 0.003), 0.8))


# The gestures, each by how its beats follow each other: (pitch, strength, seconds from the start).


def beaten(beat, *beats):
    return mix(*[(beat(pitch), strength, at) for pitch, strength, at in beats])


# Bosses fire all the time. Volleys therefore have many figures, of which none comes twice running, each at a pitch of its own
# (semitones). All are quick and light.
VOLLEYS = (
    (-3.8, ((0.8, 0.6, 0), (0.95, 0.75, 0.085), (1.2, 1.0, 0.16))),  # three upwards
    (1.6, ((0.84, 0.75, 0), (1.12, 1.0, 0.14))),
    (-6.8, ((1.0, 0.5, 0), (1.0, 0.6, 0.042), (1.0, 0.7, 0.084), (1.0, 0.85, 0.126), (1.06, 1.0, 0.168))),  # a roll
    (2.4, ((1.2, 1.0, 0), (1.05, 0.85, 0.055), (0.92, 0.8, 0.11), (0.78, 0.9, 0.165))),  # down
    (0.4, ((1.0, 1.0, 0),)),
    (-6.8, ((0.8, 0.6, 0), (0.98, 0.7, 0.055), (1.2, 0.85, 0.11), (1.45, 1.0, 0.165))),  # up
)
# Who has just heard one is only reminded.
REMINDERS = (
    (0, ((1.0, 1.0, 0),)),
    (3, ((0.88, 0.7, 0), (1.08, 1.0, 0.06))),
    (-5, ((1.0, 1.0, 0),)),
    (-1.5, ((1.12, 0.9, 0), (0.88, 1.0, 0.07))),
    (5, ((1.0, 1.0, 0),)),
    (1.5, ((1.0, 0.6, 0), (1.0, 0.8, 0.04), (1.0, 1.0, 0.08))),
)
OTHERS = (0, 4, -3.5)  # semitones


def volley(chance, beat, hz):
    return beaten(beat, *VOLLEYS[chance.variant - 1][1])


def again(chance, beat, hz):
    return beaten(beat, *REMINDERS[chance.variant - 1][1])


def blow(chance, beat, hz):
    """Something heavy is lifted in two heaves, the second one deeper."""
    heaves = [mix((beat(pitch), 1.0), (thump(0.16, 360 * pitch, 170), 0.3)) for pitch in (1.2, 0.82)]
    return mix((heaves[0], 0.8), (heaves[1], 1.0, 0.21))


def rush(chance, beat, hz):
    """He stamps, and feet scrape faster and faster, and break off."""
    stamp = mix((beat(1.4), 1.0), (shreds(chance, 0.05, 5200, 1600), 0.9), (thump(0.12, 420, 170), 0.5))
    at, pause, parts = 0.07, 0.08, []
    for step in range(8):
        parts.append((0.78 + 0.06 * step, 0.35 + 0.09 * step, at))
        at, pause = at + pause, pause * 0.82
    return mix((level(stamp), 1.15), (level(beaten(beat, *parts)[: length(at + 0.05)]), 0.9))


def call(chance, beat, hz):
    """Two long notes of a horn, the second one a fifth higher: others are to come."""
    horn = mix(*[
        (fade(lowpass(tone(seconds, vibrato(seconds, hz / 3 * step, 0.01, 7), "reed"), 3300), 0.012, seconds * 0.7), 1.0, at)
        for step, seconds, at in ((1, 0.16, 0), (1.5, 0.34, 0.15))
    ])
    return mix((level(highpass(horn, 500)), 0.8), (beat(0.85), 0.7), (beat(1.2), 0.8, 0.15))


def tell(name, gesture, function, pitches, longest=LONGEST, loud=-19):
    def make(chance):
        middle = MIDDLE * 2 ** (pitches[chance.variant - 1] / 12) * chance.uniform(0.98, 1.02)
        beats = gesture(chance, lambda pitch: level(function(chance, middle * pitch * chance.uniform(0.98, 1.02))), middle)
        strong = level(bandpass(beats, middle, 0.45))
        whole = room(mix((level(beats), 0.55), (strong, 0.6)), 0.8, 0.12, 0.08)
        return soft_end(whole[: length(longest)], 0.12)

    make.__name__ = f"tell_{name}"
    effect(variants=len(pitches), loud=loud)(make)


for of_boss, struck in MATERIALS.items():
    tell(f"volley_{of_boss}", volley, struck, [pitch for pitch, _ in VOLLEYS])
    tell(f"volley_{of_boss}_again", again, struck, [pitch for pitch, _ in REMINDERS], 0.3, -20)
    for heavy in (blow, rush, call):
        tell(f"{heavy.__name__}_{of_boss}", heavy, struck, OTHERS)
