"""What guns sound like: each shot strikes at once, has a weight of its own below, and then says what the gun is. Those of
things from the house are in gun_things.py, those that sing, cry and blow in gun_voices.py."""
from effects import GUN, MILD_GUN, burst, click, effect, roar_of, whoosh
from synth import bandpass, drive, fade, glide, highpass, length, level, lowpass, mix, modulated, noise, note, pulse, string, tone

SPEAKS = 0.04  # seconds, in which a shot strikes; then the thing speaks on, softer


def knock(chance, hz, seconds):
    """The weight of a shot, which falls and staggers, since it is no drum, and lasts longer than its crack."""
    wander = lowpass(noise(seconds, chance.random()), hz)
    strongest = max(map(abs, wander))
    pitch = [way * (1 + 0.5 * step / strongest) for way, step in zip(glide(seconds, 1.5 * hz, hz, 0.75 * hz), wander)]
    rumble = lowpass(lowpass(noise(seconds, chance.random()), 1.6 * hz), 1.6 * hz)
    return level(fade(mix((tone(seconds, pitch), 0.7), (level(rumble), 0.6)), 0.001, 0.4 * seconds), 1)


def spoken(thing, softer, duller):
    """Struck at once, and then so much softer and duller that the next shot is heard."""
    begun, settled = length(SPEAKS), length(1.8 * SPEAKS)
    brightness = glide(SPEAKS, 18000, 18000, duller)
    lower = lowpass(thing, brightness + [duller] * max(0, len(thing) - len(brightness)))
    return [
        value * (1 if i < begun else softer if i > settled else softer ** ((i - begun) / (settled - begun)))
        for i, value in enumerate(lower)
    ]


def shot(chance, thing, hz=170, lasts=0.16, weight=0.4, softer=0.3, duller=2400, walls=0.05):
    """A thing that is fired, of so much weight at so many Hz, with what the nearest walls give back."""
    answer = fade(lowpass(highpass(noise(0.35, chance.random()), 350), glide(0.35, 2000, 500)), 0.015)
    struck = spoken(level(thing), softer, duller)
    return mix((level(struck), 1.0), (knock(chance, hz, lasts), weight), (level(answer), walls, chance.uniform(0.028, 0.04)))


def gun(hard=MILD_GUN, loud=-20, **body):
    """The shot of a thing, which the function makes, with a body as in `shot`."""

    def register(function):
        def made(chance):
            return shot(chance, function(chance), **body)

        made.__name__, made.__doc__ = function.__name__, function.__doc__
        effect(variants=6, loud=loud, hard=hard)(made)
        return made

    return register


def ringing(chance, hz, partials, seconds, damping=0.5):
    """A thing that is struck, each time at another place: (ratio, strength) of its tones, of which the high ones die first."""
    hz *= chance.uniform(0.985, 1.015)
    return mix(*[(fade(tone(seconds / ratio**damping, hz * ratio), 0.0006), gain * chance.uniform(0.75, 1.25)) for ratio, gain in partials])


WOOD = ((1, 1.0), (2.57, 0.6), (4.9, 0.3))
IRON = ((1, 0.6), (1.47, 0.45), (2.09, 0.4), (2.76, 0.5), (5.4, 0.25))
EARTHEN = ((1, 0.8), (1.83, 0.6), (2.71, 0.5), (3.9, 0.3))
GLASS = ((1, 0.6), (2.32, 0.5), (4.25, 0.35))


# Guns that are guns.


@gun(hard=GUN, hz=190, lasts=0.15, weight=0.2, softer=0.22, walls=0.09)
def pistol(chance):
    """Dry and round."""
    return drive(mix((burst(0.1, chance, 3600, 500), 1.0), (fade(tone(0.09, glide(0.09, 820, 330), "triangle"), 0.001), 0.55)), 1.6)


@gun(hard=GUN, hz=250, lasts=0.1, weight=0.25, softer=0.3)
def rifle(chance):
    """A short crack in a long barrel, and the bolt that runs back and forth."""
    barrel = ringing(chance, 1180, ((1, 0.6), (2.02, 0.4)), 0.07)
    bolt = mix((click(chance, 2100, 0.012), 1.0), (click(chance, 1500, 0.02), 0.9, 0.032))
    return mix((level(burst(0.05, chance, 7500, 1700)), 1.0), (barrel, 0.3), (level(bolt), 0.8, 0.06))


@effect(hard=True)
def gatling(chance):
    return mix(*[(rifle(chance), 0.8, 0.065 * i) for i in range(30)])


@gun(hard=GUN, hz=115, lasts=0.2, weight=0.34, softer=0.25, walls=0.16)
def shotgun(chance):
    """Two barrels' breath, wide and dark."""
    spread = mix((burst(0.36, chance, 5200, 180), 1.0), (burst(0.2, chance, 1300, 200, resonance=0.4), 0.6, 0.012))
    return drive(level(spread), 2.2)


@gun(hz=95, lasts=0.2, weight=0.34, softer=0.24)
def rocket_launch(chance):
    """It is lit, and climbs away with its tail of fire."""
    tail = pulse(bandpass(noise(0.5, chance.random()), glide(0.5, 500, 2100), 0.35), 31, 0.5)
    return mix((burst(0.07, chance, 3600, 500), 1.0), (level(fade(tail, 0.002, 0.25)), 1.0))


@gun(hz=210, lasts=0.14, weight=0.4, softer=0.35, walls=0)
def laser(chance):
    """Light that has a pitch: it falls through three octaves."""
    start = 2300 * chance.uniform(0.95, 1.05)
    return lowpass(fade(tone(0.22, glide(0.22, start, start / 3, start / 8), "pulse"), 0.001, 0.1), glide(0.22, 7000, 1500))


@gun(hz=150, lasts=0.14, weight=0.16, softer=0.35)
def arrow(chance):
    """The string snaps forward and hums, and something thin is on its way."""
    hz = 294 * chance.uniform(0.98, 1.02)
    release = mix((fade(string(0.3, hz, chance.random()), 0.0005), 1.0), (fade(string(0.2, 2.01 * hz, chance.random()), 0.0005), 0.5))
    return mix((level(release), 1.0), (click(chance, 1300, 0.012), 0.5), (whoosh(0.16, chance, 900, 2600, 0.5), 0.9, 0.03))


@gun(hz=230, lasts=0.13, weight=0.28, softer=0.4, walls=0)
def magic_shot(chance):
    """A spark that bursts into a falling handful of small ones."""
    start = note("d6") * chance.uniform(0.98, 1.02)
    sparks = [
        (fade(modulated(0.12, start * 2 ** (-way / 12), 1.5, 1.2, 0.03), 0.001), 0.8 * 0.9**i, 0.028 * i)
        for i, way in enumerate((0, 5, 2, 10, 7, 14, 12, 19))
    ]
    return mix((level(mix(*sparks)), 1.0), (burst(0.03, chance, 4200, 900), 0.8))


@gun(hz=105, lasts=0.19, weight=0.28, softer=0.6)
def fireball(chance):
    """It leaves a hot oven with a roar that flutters."""
    fire = roar_of(chance, 0.5, 2600, 260, churn=34, hold=0.12)
    return mix((burst(0.05, chance, 2600, 500), 0.8), (level(fire), 1.0))


@gun(hz=240, lasts=0.12, weight=0.28, softer=0.7, walls=0)
def zap(chance):
    """A spark jumps, and hums like the mains."""
    buzz = mix((noise(0.22, chance.random(), 2600), 0.6), (tone(0.22, 100 * chance.uniform(0.95, 1.05), "saw"), 0.6))
    return highpass(fade(pulse(drive(buzz, 3), 50, 0.9), 0.001, 0.13), 350)


@gun(hz=260, lasts=0.16, weight=0.31, softer=0.75, walls=0)
def shot_zap(chance):
    """An eel in a jar: one great spark, and small ones after it, ever further apart."""
    sparks, at, pause = [], 0.03, 0.011
    while at < 0.3:
        sparks.append((burst(0.012, chance, 5200, 2000, resonance=0.5), chance.uniform(0.5, 0.9), at))
        at, pause = at + pause * chance.uniform(0.7, 1.3), pause * 1.25
    arc = highpass(drive(tone(0.09, glide(0.09, 420, 130), "saw"), 4), 700)
    return mix((level(fade(arc, 0.0005)), 1.0), *sparks)


@gun(hz=75, lasts=0.26, weight=0.48, softer=0.2, walls=0.2)
def shot_ram(chance):
    """An old cannon, which rolls back on its wheels."""
    boom = drive(level(burst(0.4, chance, 1500, 90, resonance=0.3)), 2.5)
    wheels = [(burst(0.03, chance, 900, 300, resonance=0.5), 0.8, at) for at in (0.2, 0.27, 0.36)]
    return mix((boom, 1.0), (burst(0.03, chance, 5200, 900), 0.7), *wheels)
