"""A boss that has had enough, half beaten: he bursts out, and what he is made of climbs, breaks and falls. And the blow that ends
him."""
import math

from blows import PITCHES
from effects import BLAST, BREATH, burst, click, crack, effect, explosion_big, hit_metal, hit_wood, knock, push, resounding, rubble, shards, thump, whoosh
from synth import RATE, bandpass, drive, fade, glide, length, level, lowpass, mix, noise, pulse, room, soft_end, tone
from tells import MATERIALS

CLIMB, BREAK, FALL = 0.3, 0.07, 0.85  # seconds
WHOLE = CLIMB + BREAK + FALL

VOICES = {}


def voice(function):
    """How it sounds at a course of pitches, where 1 is its middle."""
    VOICES[function.__name__] = function
    return function


def at(hz, course, tremble=0.0, speed=0.0):
    """The course around a pitch, which may tremble so many times a second."""
    step = 2 * math.pi * speed / RATE
    return [hz * value * (1 + tremble * math.sin(i * step)) for i, value in enumerate(course)]


def chord(hz, course, shape, *ratios):
    return mix(*[(tone(WHOLE, at(hz * ratio, course), shape), 1 / ratio**0.5) for ratio in ratios])


def air(chance, hz, course, resonance=0.7):
    return level(bandpass(bandpass(noise(WHOLE, chance.random()), at(hz, course), resonance), at(hz, course), 0.4))


def beaten(sound, course, times):
    """In strokes, the quicker the higher it climbs."""
    result, phase = [], 0.0
    for value, pitch in zip(sound, course):
        phase = (phase + times * pitch / RATE) % 1
        result.append(value * math.exp(-5 * phase))
    return result


@voice
def beast(chance, course):
    throat = mix((tone(WHOLE, at(92, course, 0.06, 27), "saw"), 1.0), (noise(WHOLE, chance.random(), 1600), 0.4))
    return mix((level(bandpass(throat, at(620, course), 0.7)), 1.0), (level(bandpass(throat, at(1500, course), 0.7)), 0.8))


@voice
def wax(chance, course):
    """A flame that is blown at: it flares up, and gutters far below."""
    flame = [pitch**1.9 for pitch in course]
    return mix((beaten(air(chance, 1500, flame), course, 24), 1.0), (chord(620, flame, "triangle", 1, 1.5), 0.25))


@voice
def metal(chance, course):
    """A sheet that is bent."""
    sheet = chord(310, course, "triangle", 1, 1.58, 2.76, 4.1)
    return mix((beaten(level(sheet), course, 17), 1.0), (level(drive(sheet, 3)), 0.35))


@voice
def bell(chance, course):
    """Rung like mad, until it cracks."""
    return mix((beaten(level(chord(520, [pitch**0.4 for pitch in course], "sine", 1, 1.2, 1.5, 2, 2.67)), course, 9), 1.0), (air(chance, 2100, course), 0.15))


@voice
def stove(chance, course):
    """All its steam, through a whistle."""
    return mix((level(chord(640, course, "reed", 1, 1.26)), 0.7), (air(chance, 1900, course, 0.4), 0.7))


@voice
def machine(chance, course):
    """A motor that runs away."""
    motor = level(lowpass(tone(WHOLE, at(75, [pitch**1.6 for pitch in course]), "square"), 1500))
    return mix((motor, 0.7), (level(tone(WHOLE, at(980, course), "triangle")), 0.4), (beaten(air(chance, 1500, course), course, 31), 0.6))


@voice
def wood(chance, course):
    """A beam that creaks, stroke by stroke."""
    grain = beaten(noise(WHOLE, chance.random()), course, 62)
    return mix(*[(level(bandpass(grain, at(hz, course), 0.85)), gain) for hz, gain in ((430, 0.9), (1010, 1.0), (1700, 0.5))])


@voice
def stone(chance, course):
    """Ground on itself."""
    grit = beaten(noise(WHOLE, chance.random(), 3000), course, 38)
    return mix((level(bandpass(grit, at(330, course), 0.6)), 1.0), (level(bandpass(grit, at(1100, course), 0.5)), 0.8))


@voice
def glass(chance, course):
    """Its rim sings."""
    return mix((level(tone(WHOLE, at(1150, course, 0.012, 9))), 0.8), (level(tone(WHOLE, at(1158 * 1.5, course))), 0.5), (air(chance, 2300, course), 0.2))


@voice
def bone(chance, course):
    """All its joints."""
    joints = beaten(noise(WHOLE, chance.random()), course, 21)
    return mix((level(bandpass(joints, at(1350, course), 0.85)), 1.0), (level(tone(WHOLE, at(340, course, 0.03, 11), "triangle")), 0.3))


@voice
def slime(chance, course):
    """It boils."""
    return mix((level(tone(WHOLE, at(330, course, 0.45, 14))), 1.0), (level(bandpass(noise(WHOLE, chance.random(), 900), at(800, course, 0.4, 14), 0.8)), 0.6))


@voice
def ghost(chance, course):
    return mix((level(tone(WHOLE, at(560, course, 0.05, 6.5), "triangle")), 0.8), (air(chance, 1130, course, 0.85), 0.7))


@voice
def cloth(chance, course):
    """Torn from one end to the other."""
    return mix((beaten(air(chance, 1700, course, 0.3), course, 83), 1.0), (air(chance, 600, course, 0.3), 0.5))


@voice
def feathers(chance, course):
    scream = tone(WHOLE, at(610, course, 0.07, 31), "saw")
    return mix((level(bandpass(scream, at(1900, course), 0.6)), 1.0), (air(chance, 1000, course, 0.2), 0.4))


@voice
def powder(chance, course):
    """A rocket that doesn't get away."""
    return mix((level(tone(WHOLE, at(1050, [pitch**1.3 for pitch in course], 0.02, 40))), 0.5), (air(chance, 2600, course, 0.2), 0.8), (beaten(air(chance, 700, course), course, 47), 0.6))


def throat(chance, course):
    """What all have in common: a rough cry, which no shot holds for so long. It beats 60 times a second, as screams do that nobody
    misses."""
    source = drive(mix((tone(WHOLE, at(128, course, 0.05, 23), "saw"), 1.0), (tone(WHOLE, at(193, course, 0.04, 31), "saw"), 0.6)), 2)
    source = pulse(mix((source, 1.0), (noise(WHOLE, chance.random()), 0.25)), 60, 0.65)
    return mix(*[(level(bandpass(source, at(hz, course), 0.75)), gain) for hz, gain in ((700, 1.0), (1550, 0.9), (2500, 0.45))])


def strength():
    """All of it at once; it is gone for a moment, comes again, and dies away."""
    for i in range(length(WHOLE)):
        seconds = i / RATE
        if seconds < CLIMB:
            yield 0.8 + 0.2 * seconds / CLIMB
        elif seconds < CLIMB + BREAK:
            yield 0.01
        else:
            yield min(1, math.exp(-3.6 * (seconds - CLIMB - BREAK - 0.2) / FALL))


def roar_made_of(name, function):
    def make(chance):
        pitch = (0.84, 1.16, 1.0)[chance.variant - 1] * chance.uniform(0.97, 1.03)
        course = glide(CLIMB, 0.85 * pitch, 1.45 * pitch) + glide(BREAK, 1.45 * pitch, 1.3 * pitch) + glide(FALL, 1.3 * pitch, 0.36 * pitch)
        course += [course[-1]] * 8
        voices = mix((level(function(chance, course)), 1.0), (level(throat(chance, course)), 0.55))
        cry = drive([value * gain for value, gain in zip(level(voices), strength())], 1.8)
        struck = level(MATERIALS[name](chance, PITCHES[name] * pitch**0.3))
        bursts = mix((level(crack(chance, 8000)), 0.6), (struck, 1.0), (level(burst(0.06, chance, 4200, 900, resonance=0.3)), 0.7), (thump(0.14, 430, 130), 0.4), (push(0.16), 0.25))
        breaks = mix((struck, 0.8), (level(burst(0.07, chance, 6000, 900)), 0.6))
        whole = mix((level(bursts), 1.0), (fade(cry, 0.02, WHOLE), 0.38, 0.008), (level(breaks), 0.7, CLIMB + BREAK))
        return room(resounding(whole, name), 1.2, 0.2, 0.35)

    make.__name__ = f"roar_{name}"
    effect(variants=3, peak=0.85, loud=-17, hard=BLAST)(make)


for material, cries in VOICES.items():
    roar_made_of(material, cries)


# The deadly blow: what holds him together gives way.


def groan(hz, shape, *ratios):
    """Goes down for good."""
    return level(mix(*[(fade(tone(1.5, glide(1.5, hz * ratio, 0.4 * hz * ratio), shape), 0.003), 1 / ratio**0.4) for ratio in ratios]))


GIVES_WAY = {
    "wax": lambda chance: mix((level(whoosh(0.9, chance, 2300, 500, 0.3)), 1.0), (groan(330, "triangle", 1, 1.5), 0.5)),
    "metal": lambda chance: mix((groan(420, "triangle", 1, 1.58, 2.76, 4.1), 1.0), (hit_metal(chance), 0.6), (hit_metal(chance), 0.5, 0.19)),
    "stone": lambda chance: mix((level(rubble(chance, 40, 1.1, 500, 2400)), 1.0), (level(burst(0.5, chance, 2600, 300, resonance=0.5)), 0.8)),
    "wood": lambda chance: mix(*[(hit_wood(chance), 1 - 0.05 * i, 0.9 * (i / 14) ** 1.6) for i in range(14)], (level(burst(0.3, chance, 3300, 500)), 0.5)),
    "beast": lambda chance: mix((level(bandpass(groan(190, "saw", 1, 1.03), glide(1.5, 1300, 350), 0.7)), 1.0), (click(chance, 1500, 0.04), 0.6)),
}


def deadly_blow(gives_way):
    def make(chance):
        """Even the music is silent for a moment."""
        hum = lowpass(tone(1.6, glide(1.6, 98, 49), "saw"), glide(1.6, 2500, 150))
        blow = drive(mix((knock(chance, 900), 0.4), (explosion_big(chance), 0.9), (fade(hum, 0.003), 0.2, BREATH)), 1.3)
        return room(mix((level(blow), 0.8), (level(gives_way(chance)), 0.42, 2 * BREATH)), 1.7, 0.3, 1.0)

    return make


for material, end in GIVES_WAY.items():
    blow = deadly_blow(end)
    blow.__name__ = f"boss_death_{material}"
    effect(hard=BLAST)(blow)
