"""The band that plays the music. An instrument makes a sound of (Hz, seconds, chance): a list of numbers for the middle,
or a list of pairs when it is wide. Chance makes no two recordings of a note quite alike. Those who sing play whole lines
instead, see soloists.py.

What people play has three things that a machine hasn't: the tone of a `hand`, which is never still and begins to vibrate
late; the noise of bow, breath or finger; and a body that rings `through` it."""
from dataclasses import replace

import numpy as np

from soloists import Soloist
from waves import (
    CELLO,
    CENT,
    GUITAR,
    HARP,
    RATE,
    VIOLIN,
    all_partials,
    dying,
    ended,
    glide,
    hand,
    held,
    noise,
    odd_partials,
    of_wood,
    passing,
    reed,
    ringing,
    rosin,
    saw,
    sine,
    size,
    string,
    through,
    times,
    tone,
    wide,
)

# Bows.

violin = Soloist(
    "violin",
    soft=2200,
    hard=9000,
    body=VIOLIN,
    is_wooden=True,
    attack=0.05,
    release=0.16,
    scoop=14,
    slide=0.035,
    binds=0.35,
    vibrato=20,
    rough=0.04,
    bite=0.35,
)
cello = Soloist(
    "cello",
    soft=1100,
    hard=6000,
    falls=0.95,
    body=CELLO,
    is_wooden=True,
    attack=0.065,
    release=0.2,
    scoop=18,
    slide=0.05,
    binds=0.4,
    vibrato=17,
    rough=0.05,
    grip=0.06,
    bite=0.45,
    hiss=(1400, 8000),
)

strings = replace(violin, name="strings", count=8, attack=0.09, release=0.3, scoop=12, slide=0.06, binds=0.6, vibrato=14)
low_strings = replace(cello, name="low_strings", count=4, attack=0.045, release=0.25, binds=0.3, vibrato=8)

# A saw that is bent and bowed: it slides, and swings all the time.
blade = Soloist(
    "blade",
    soft=500,
    hard=1300,
    falls=2.2,
    steep=4,
    attack=0.09,
    release=0.4,
    scoop=70,
    slide=0.16,
    dip=0.5,
    binds=0.9,
    vibrato=36,
    throb=1.5,
    grip=0.03,
    bite=0.12,
    hiss=(1500, 6000),
)

# Voices, which close to an oh when they are soft.

choir = Soloist(
    "choir",
    soft=1300,
    hard=5000,
    falls=0.8,
    formants=((430, 0.35, 16), (820, 0.2, 12), (2700, 0.2, 10)),
    opened=((690, 0.4, 16), (1150, 0.22, 13), (2850, 0.25, 14)),
    count=8,
    attack=0.13,
    release=0.45,
    scoop=40,
    slide=0.09,
    dip=1,
    binds=0.8,
    vibrato=24,
    throb=0.8,
    grip=0.03,
    bite=0.08,
    hiss=(1500, 7000),
)
monks = replace(
    choir, name="monks", opened=((480, 0.35, 16), (900, 0.2, 12), (2500, 0.2, 12)), count=6, attack=0.1, vibrato=9, scoop=25
)

# Lips.

trumpet = Soloist(
    "trumpet",
    soft=1100,
    hard=5000,
    falls=0.35,
    steep=3.5,
    bell=1000,
    formants=((1300, 0.5, 3),),
    attack=0.025,
    release=0.09,
    scoop=30,
    lips=18,
    slide=0.014,
    dip=3.5,
    binds=0.15,
    tongue=0.025,
    vibrato=11,
    throb=0.6,
    grip=0.015,
    bite=0.15,
    hiss=(900, 6000),
)
brass = replace(trumpet, name="brass", soft=1000, hard=4500, bell=900, count=3, scoop=35, vibrato=6, throb=0, binds=0.1)
trombones = replace(
    trumpet,
    name="trombones",
    soft=420,
    hard=3300,
    steep=3,
    bell=420,
    formants=(),
    count=2,
    attack=0.035,
    scoop=40,
    lips=22,
    slide=0.05,
    dip=5,
    vibrato=5,
    throb=0,
    bite=0.2,
    hiss=(500, 3500),
)
horn = replace(
    trombones,
    name="horn",
    soft=450,
    hard=1900,
    bell=300,
    attack=0.05,
    release=0.14,
    scoop=30,
    slide=0.03,
    dip=3,
    binds=0.25,
    bite=0.12,
    hiss=(400, 2500),
)
tuba = replace(horn, name="tuba", soft=260, hard=1200, bell=130, count=1, attack=0.04, release=0.1, binds=0, vibrato=0)

# Breath and reeds.

flute = Soloist(
    "flute",
    soft=700,
    hard=2600,
    falls=0.8,
    steep=3.5,
    attack=0.05,
    release=0.11,
    scoop=25,
    slide=0.012,
    dip=1.5,
    binds=0.4,
    tongue=0.015,
    vibrato=8,
    throb=1.6,
    rough=0.08,
    grip=0.06,
    bite=0.4,
    hiss=(1800, 6500),
)
whistle = replace(flute, name="whistle", hard=1600, falls=1.5, attack=0.02, scoop=45, vibrato=12, throb=0.6, grip=0.04)
fifes = replace(flute, name="fifes", hard=3500, count=3, attack=0.014, release=0.08, scoop=45, vibrato=4, throb=0, binds=0.1)
clarinet = Soloist(
    "clarinet",
    soft=1100,
    hard=3800,
    falls=0.7,
    evens=0.08,
    attack=0.035,
    release=0.1,
    scoop=15,
    slide=0.01,
    dip=1,
    binds=0.5,
    tongue=0.015,
    vibrato=3,
    rough=0.02,
    grip=0.02,
    bite=0.12,
    hiss=(1500, 5500),
)
bassoon = replace(
    clarinet,
    name="bassoon",
    soft=900,
    hard=3000,
    evens=1,
    formants=((470, 0.45, 12), (1150, 0.35, 6)),
    attack=0.03,
    scoop=25,
    binds=0.25,
    vibrato=8,
    rough=0.05,
)
shawm = replace(
    bassoon,
    name="shawm",
    soft=2500,
    hard=7000,
    falls=0.6,
    formants=((1050, 0.4, 11), (2900, 0.35, 9)),
    attack=0.02,
    release=0.08,
    scoop=60,
    slide=0.03,
    vibrato=24,
    throb=0.8,
    bite=0.2,
    hiss=(2500, 8000),
)
sax = replace(
    shawm,
    name="sax",
    soft=1300,
    hard=6000,
    formants=((480, 0.6, 6), (1450, 0.4, 5), (2700, 0.4, 4)),
    attack=0.035,
    release=0.13,
    scoop=75,
    slide=0.045,
    lips=15,
    vibrato=20,
    rough=0.08,
    grip=0.05,
    bite=0.4,
    hiss=(1400, 7500),
)


def group(count, seconds, hz, chance, bright, vibrato=11, off=7, scoop=12, latest=0.022):
    """Nobody is quite in tune with the others, nor in time."""
    result = np.zeros(size(seconds))
    for _ in range(count):
        late = int(chance.uniform(0, latest) * RATE)
        voice = tone(all_partials, hand(seconds, hz, chance, vibrato, off, scoop), hz, bright)
        result[late:] += voice[: len(result) - late]
    return result / count**0.5


# Instruments that hold their notes.


def pad(hz, seconds, chance):
    total = seconds + 0.9

    t = times(total)

    def side(detune):
        dark = sum(saw(total, hz * d, 0.76, start=chance.uniform(0, 6)) for d in (1, detune, 2 - detune * 1.0007))
        sweep = 0.5 - 0.5 * np.cos(2 * np.pi * (chance.uniform(0.15, 0.35) * t + chance.uniform(0, 0.3)))
        return dark + 1.6 * sweep * passing(dark, 700, 3500, 1)

    return held(0.14 * wide(side(0.9962), side(1.0045)), seconds, 0.3, 0.9)


def tremolo(hz, seconds, chance):
    """Bows that shiver."""
    total, t = seconds + 0.3, times(seconds + 0.3)

    def side():
        pace = 2 * np.pi * chance.uniform(6, 7) * t + 0.6 * np.sin(9 * t)
        strokes = 0.55 + 0.45 * np.sin(pace + chance.uniform(0, 6)) ** 2
        return (group(3, total, hz, chance, 0.9, 0) + rosin(total, chance, 0.4)) * strokes

    return held(through(0.3 * wide(side(), side()), VIOLIN), seconds, 0.05, 0.3)


def organ(hz, seconds, chance):
    """Pipes, which spit before they speak, on a wind that isn't quite steady."""
    total = seconds + 0.16
    t = times(total)
    stops = ((1, 1), (2, 0.7), (3, 0.4), (4, 0.35), (6, 0.2), (8, 0.15))
    wind = 1 + 0.035 * np.sin(2 * np.pi * 5.1 * t + chance.uniform(0, 6))
    spit = 0.35 * passing(noise(total, chance), min(hz * 2, 5000), min(hz * 6, 12000), 1) * np.exp(-45 * t)
    pipes = [sum(gain * sine(total, hz * n * d) for n, gain in stops if hz * n < 9000) for d in (0.9992, 1.0009)]
    return held(0.28 * wide(*(pipe * wind + spit for pipe in pipes)), seconds, 0.018, 0.16)


def calliope(hz, seconds, chance):
    """Steam, and whistles that nobody can tune."""
    total = seconds + 0.1
    t = times(total)
    turned = hand(total, hz, chance, 6, 14, 60)
    steam = 0.22 * passing(noise(total, chance), hz * 0.9, hz * 3.2, 1) * (0.4 + np.exp(-20 * t))
    return held(np.sin(turned) + 0.28 * np.sin(2 * turned) + 0.1 * np.sin(3 * turned) + steam, seconds, 0.014, 0.1)


def lead(hz, seconds, chance):
    """Two reeds that sing together."""
    total = seconds + 0.12
    t = times(total)
    bright = 0.80 + 0.12 * np.exp(-7 * t)
    voices = tone(odd_partials, hand(total, hz, chance, 9), hz, bright)
    voices += 0.55 * tone(all_partials, hand(total, hz * 1.003, chance, 9), hz, bright - 0.04)
    return held(0.45 * voices, seconds, 0.008, 0.12)


def pipes(hz, seconds, chance):
    """A bag under the arm: a reed that never stops, above two drones that nobody has asked for."""
    total = seconds + 0.05
    turned = hand(total, hz, chance, 5, 4)
    reed_ = tone(all_partials, turned, hz, 0.96) + 0.5 * tone(odd_partials, turned, hz, 0.9)
    cut = 1 + 0.8 * np.exp(-70 * times(total))  # a finger that is lifted before each note
    bore = (900, 2, 7), (1900, 2.5, 9), (3400, 3, 6), (300, 1, -6)
    return held(through(0.3 * reed_ * cut, bore), seconds, 0.004, 0.05)


def gurdy(hz, seconds, chance):
    """A wheel for a bow, and a loose bridge that rattles when the hand hurries."""
    total = seconds + 0.07
    t = times(total)
    crank = 1 + 0.22 * np.sin(2 * np.pi * 6.3 * t + chance.uniform(0, 6))
    voice = tone(all_partials, hand(total, hz, chance, 4, 3, 12), hz, 0.95)
    voice += 0.6 * tone(all_partials, hand(total, hz / 2, chance, 0, 3), hz / 2, 0.94)
    buzz = np.tanh(6 * voice) * passing(noise(total, chance), 1500, 6000, 1) * (0.15 + 0.9 * np.exp(-22 * t))
    box = (420, 3, 8), (980, 3, 7), (2300, 2, 4)
    return held(of_wood(0.3 * voice * crank + 0.5 * buzz, box), seconds, 0.012, 0.07)


def mute(hz, seconds, chance):
    """A trumpet behind a hand, which opens for each note and closes again."""
    total = seconds + 0.1
    t = times(total)
    voice = tone(all_partials, hand(total, hz, chance, 14, 5, 70), hz, 0.95)
    opened = np.sin(np.pi * np.clip(t / max(0.16, min(seconds, 0.5)), 0, 1)) ** 0.7
    closed, open_ = through(voice, ((780, 4, 12), (2600, 3, 5))), through(voice, ((1500, 3, 13), (3300, 2, 8)))
    return held(passing(0.45 * (closed * (1 - opened) + open_ * opened), 450), seconds, 0.015, 0.1)


VOWELS = ((300, 870, 2240), (730, 1090, 2440), (270, 2290, 3010), (570, 840, 2410))


def voder(hz, seconds, chance):
    """A machine that has been taught four vowels, and says one after the other."""
    total = seconds + 0.05
    voice = tone(all_partials, hand(total, hz, chance, 0, 1), hz, 0.97)
    first, second = (VOWELS[i] for i in chance.permutation(4)[:2])
    said = [sum(passing(voice, at * 0.93, at * 1.07, 1) for at in vowel) for vowel in (first, second)]
    share = np.clip(times(total) / max(0.12, 0.6 * seconds), 0, 1)
    both = [part / (part.std() + 0.02) for part in said]
    return held(0.3 * (both[0] * (1 - share) + both[1] * share), seconds, 0.006, 0.05)


def chip(hz, seconds, _):
    total = seconds * 0.9 + 0.03
    return held(0.7 * reed(total, hz, 0.98), seconds * 0.9, 0.002, 0.03)


def accordion(hz, seconds, chance):
    """Four reeds, of which one is too high on purpose, and bellows that breathe."""
    total = seconds + 0.09
    t = times(total)
    bellows = 1 + 0.06 * np.sin(2 * np.pi * chance.uniform(2, 3.4) * t + chance.uniform(0, 6))
    button = 0.25 * passing(noise(total, chance), 900, 3500, 1) * np.exp(-190 * t)
    sides = [
        bellows * sum(reed(total, hz * d, 0.9) + 0.5 * saw(total, hz * d, 0.88) for d in pair) + button
        for pair in ((1, 1.0052), (1.0004, 0.9957))
    ]
    return held(through(0.27 * wide(*sides), ((480, 2, 3), (1700, 1.5, 3))), seconds, 0.03, 0.09)


def harmonium(hz, seconds, chance):
    """Two ranks of reeds in a wooden box."""
    total = seconds + 0.15
    sides = [sum(saw(total, hz * n * d, 0.86) for n in (1, 2)) for d in (0.9985, 1.002)]
    return held(through(0.2 * wide(*sides), ((260, 2, 4), (720, 2, 5), (3500, 1, -9))), seconds, 0.05, 0.15)


def overdrive(hz, seconds, chance):
    """A guitar that has been plugged into something too small for it: root and fifth, and what they make together."""
    total = seconds + 0.08
    t = times(total)

    def side():
        strings_ = sum(tone(all_partials, hand(total, hz * up, chance, 8, 3, 20), hz * up, 0.93) for up in (1, 1.4983))
        return np.tanh(4.5 * (1 + np.exp(-9 * t)) * through(strings_, ((700, 1, 6),)) * 0.25)

    return held(
        through(passing(0.6 * wide(side(), side()), 90, 3600), ((110, 2, 5), (1900, 1.5, 4))),
        seconds,
        0.003,
        0.08,
    )


# Basses.


def bass(hz, seconds, chance):
    total = seconds + 0.06
    t = times(total)
    finger = 0.15 * passing(noise(total, chance), 900, 2600, 1) * np.exp(-150 * t)
    body = 0.42 * saw(total, hz, 0.62 + 0.33 * np.exp(-9 * t)) + 0.35 * sine(total, hz) + finger
    return held(body, seconds, 0.004, 0.06)


def round_bass(hz, seconds, _):
    total = max(0.5, seconds * 1.6) + 0.2
    return dying(0.9 * sine(total, hz) + 0.2 * sine(total, hz * 2) + 0.07 * sine(total, hz * 3), total * 1.3, 0.006)


def pluck_bass(hz, seconds, chance):
    """A double bass: wood, string and a little finger."""
    total = max(0.6, seconds * 1.4)
    body = string(total, hz, chance, 0.997, 24) * 1.6 + 0.5 * sine(total, hz)
    finger = passing(noise(total, chance), 700, 2400, 1) * np.exp(-times(total) * 160)
    return dying(through(body + 0.5 * finger, ((95, 4, 4), (190, 4, 4))), total * 1.4, 0.003)


def growl(hz, seconds, _):
    """Opens its mouth for each note, and closes it."""
    total = seconds + 0.05
    t = times(total)
    mouth = np.clip(t / 0.03, 0, 1) * np.exp(-4.5 * t)
    bright = 0.9 + 0.06 * np.exp(-12 * t)
    body = np.tanh(
        2.2
        * (0.5 * saw(total, hz, bright) + 0.35 * saw(total, hz * 1.498, bright) + 0.3 * saw(total, hz * 2.003, bright))
    )
    return held(0.6 * passing(body, None, 1300) + mouth * passing(body, 500, 2600, 1), seconds, 0.004, 0.05)


# Strings that are plucked, and things that are struck.


def guitar(hz, seconds, chance):
    """Nylon, wood, and a nail."""
    total = max(seconds * 2, 1.4)
    nail = 0.3 * passing(noise(total, chance), 1800, 5500, 1) * np.exp(-260 * times(total))
    return dying(of_wood(1.2 * string(total, hz, chance, 0.9975, 6) + nail, GUITAR), max(seconds * 5, 3.5), 0.001)


def pizzicato(hz, seconds, chance):
    """Six fingers that nearly agree."""

    def side():
        result = np.zeros(size(0.6))
        for _ in range(3):
            late = int(chance.uniform(0, 0.016) * RATE)
            result[late:] += string(0.6, hz * (1 + CENT * chance.normal(0, 6)), chance, 0.985, 9)[: len(result) - late]
        return result

    return dying(through(wide(side(), side()), VIOLIN[:5]), 0.55, 0.001)


def harpsichord(hz, seconds, chance):
    """Two strings and a quill, which is heard again when it falls back."""
    total = max(seconds * 1.5, 0.7)
    both = string(total, hz, chance, 0.9985, 2) + 0.5 * string(total, hz * 2.003, chance, 0.998, 2)
    t = times(total)
    quill = 0.5 * passing(noise(total, chance), 2500, 7000, 1)
    quill *= np.exp(-400 * t) + 0.3 * np.exp(-300 * abs(t - seconds))
    return dying(passing(through(both + quill, HARP), 230), 2.6, 0.001)


def harp(hz, seconds, chance):
    return dying(through(1.7 * string(1.8, hz, chance, 0.9978, 10) + 0.25 * sine(1.8, hz), HARP), 2.4, 0.002)


def piano(hz, seconds, chance):
    """An upright, which was tuned once: strings are stiff, so that their partials lie too high."""
    total = max(0.5, seconds + 0.25)
    t, result = times(total), 0
    for n in range(1, 15):
        at = hz * n * (1 + 0.0006 * n * n) ** 0.5
        if at < 9000:
            gain = abs(np.sin(np.pi * n / 8)) / n**0.85
            both = sine(total, at, chance.uniform(0, 6)) + sine(total, at * 1.0035, chance.uniform(0, 6))
            result = result + gain * both * (0.75 * np.exp(-(3 + 0.9 * n) * t) + 0.25 * np.exp(-(0.6 + 0.2 * n) * t))
    hammer = 0.4 * passing(noise(total, chance), 300, 1600, 1) * np.exp(-120 * t)
    return held(0.5 * result + hammer, seconds, 0.001, 0.25)


BELL = (
    (0.5, 0.35, 2.6),
    (1, 0.9, 1.8),
    (1.19, 0.5, 1.4),
    (1.5, 0.25, 1),
    (2, 0.7, 1.1),
    (2.66, 0.3, 0.6),
    (4.1, 0.2, 0.3),
)


def bell(hz, _, chance):
    """Cast: with a hum below it, and a minor third inside."""
    return dying(ringing(2.2, hz, chance, BELL), 4, 0.001)


def music_box(hz, _, chance):
    """Steel teeth on wood."""
    ring = ringing(1.4, hz, chance, ((1, 0.8, 1.5), (2.01, 0.12, 0.8), (6.27, 0.25, 0.16), (11.2, 0.08, 0.06)))
    tooth = 0.25 * passing(noise(1.4, chance), 1500, 6000, 1) * np.exp(-350 * times(1.4))
    return dying(ring + tooth, 3, 0.0008)


def marimba(hz, _, chance):
    mallet = 0.2 * passing(noise(0.7, chance), 250, 1400, 1) * np.exp(-130 * times(0.7))
    return dying(ringing(0.7, hz, chance, ((1, 0.9, 0.62), (3.93, 0.3, 0.12), (9.2, 0.1, 0.04)), 0) + mallet, 2, 0.001)


def xylophone(hz, _, chance):
    """Bones, by size."""
    stick = 0.4 * passing(noise(0.35, chance), 1500, 5200, 1) * np.exp(-240 * times(0.35))
    return dying(ringing(0.35, hz, chance, ((1, 0.8, 0.3), (3, 0.5, 0.14), (6.1, 0.3, 0.06)), 0) + stick, 1, 0.0006)


def rolled(strike, hz, seconds, chance, pace):
    """Long notes are struck again and again, by hands that take turns."""
    total = seconds + 0.4
    result = np.zeros(size(total))
    starts = np.arange(0, max(seconds - 0.6 / pace, 0.001), 1 / pace)
    for i, at in enumerate(starts):
        at = int((at + (i > 0) * chance.uniform(0, 0.1) / pace) * RATE)
        sound = strike() * (1 if i == 0 else chance.uniform(0.45, 0.65))
        result[at : at + len(sound)] += sound[: len(result) - at]
    return ended(result)


def mandolin(hz, seconds, chance):
    """Pairs of steel strings, and a plectrum that never rests."""

    def strike():
        both = string(0.5, hz, chance, 0.996, 2) + string(0.5, hz * 1.004, chance, 0.996, 2)
        pick = 0.5 * passing(noise(0.5, chance), 2500, 9000, 1) * np.exp(-330 * times(0.5))
        return dying(of_wood(both + pick, ((260, 4, 6), (560, 4, 6), (3200, 1.5, 5))), 0.9, 0.0008)

    return rolled(strike, hz, seconds, chance, 13)


def bones(hz, seconds, chance):
    """Two skeletons at one xylophone, an octave apart."""
    return rolled(lambda: xylophone(hz, 0, chance) + 0.6 * xylophone(hz / 2, 0, chance), hz, seconds, chance, 14)


def stones(hz, _, chance):
    """Slabs of slate on straw, each with its lower brother."""
    t = times(1.1)
    partials = (0.5, 0.5, 0.9), (1, 0.9, 0.8), (2.76, 0.5, 0.35), (5.4, 0.3, 0.16), (8.9, 0.15, 0.08)
    ring = ringing(1.1, hz, chance, partials, 0.003)
    grit = 0.7 * passing(noise(1.1, chance), 900, 5200, 1) * np.exp(-90 * t)
    return dying(ring + grit, 2.6, 0.0007)


def tubes(hz, _, chance):
    """Iron pipes, sorted by length, and a hammer."""
    partials = (1, 0.6, 0.7), (2.0, 0.5, 0.6), (2.76, 0.5, 0.4), (5.4, 0.4, 0.25), (8.93, 0.25, 0.12)
    ring = ringing(0.9, hz, chance, partials, 0.004)
    hit = 0.5 * passing(noise(0.9, chance), 2200, 9500, 1) * np.exp(-160 * times(0.9))
    return dying(np.tanh(1.3 * ring) + hit, 2.2, 0.0005)


def glass(hz, _, chance):
    """A nail on a glass."""
    return dying(ringing(1.2, hz, chance, ((1, 0.7, 1.1), (2.32, 0.25, 0.7), (4.25, 0.14, 0.4)), 0.002), 3, 0.0015)


def stab(hz, seconds, _):
    t = times(0.35)
    bright = 0.5 + 0.44 * np.exp(-11 * t)
    sides = [saw(0.35, hz * d, bright) for d in (0.998, 1.0025)]
    return (0.6 * wide(*sides).T * np.exp(-11 * t) * np.clip(t / 0.004, 0, 1)).T


def drop(hz, _, chance):
    """Falls into deep water."""
    return dying(0.5 * glide(0.14, hz * 0.8, hz, 60) + 0.2 * sine(0.14, hz * 1.5), 0.14, 0.0005)
