"""The band that plays the music. An instrument makes a sound of (Hz, seconds, chance): a list of numbers for the middle,
or a list of pairs when it is wide. Chance makes no two recordings of a note or a drum quite alike."""
import functools

import numpy as np
from scipy import signal

RATE = 44100


def size(seconds):
    return max(2, round(seconds * RATE))


def times(seconds):
    return np.arange(size(seconds)) / RATE


# Sources. Their partials fall off by `bright`, a number below 1 for all the time or for each moment.


def phase(seconds, hz, vibrato=0.0, speed=5.3, start=0.0):
    t = times(seconds)
    result = 2 * np.pi * hz * t + start
    if vibrato:
        # It comes in late, as singers do it.
        result += vibrato * hz / speed * np.clip(t * 4 - 0.6, 0, 1) * (1 - np.cos(2 * np.pi * speed * t))
    return result


def wave(shape, seconds, hz, bright, *bend, **more):
    """No partial is heard above half the rate."""
    turned = phase(seconds, hz, *bend, **more)
    bright = np.minimum(bright, 0.0016 ** (2 * hz / RATE))
    if np.ndim(bright):
        return shape(bright * np.exp(1j * turned)).imag
    return one_turn(shape, round(float(bright), 2))[(turned * (TURN / 2 / np.pi)).astype(np.int64) % TURN]


TURN = 8192


@functools.cache
def one_turn(shape, bright):
    return shape(bright * np.exp(2j * np.pi * np.arange(TURN) / TURN)).imag


def all_partials(turned):
    return -np.log(1 - turned)


def saw(*arguments, **more):
    return wave(all_partials, *arguments, **more)


def reed(*arguments, **more):
    """Odd partials only: hollow."""
    return wave(np.arctanh, *arguments, **more)


def sine(seconds, hz, start=0.0):
    return np.sin(2 * np.pi * hz * times(seconds) + start)


def glide(seconds, start, end, speed):
    """A sine that falls from one pitch to another."""
    t = times(seconds)
    return np.sin(2 * np.pi * (end * t + (start - end) * (1 - np.exp(-speed * t)) / speed))


def struck(seconds, hz, ratio, depth, decay):
    """One sine bends another: bells, chimes and metal."""
    t = times(seconds)
    return np.sin(2 * np.pi * hz * t + depth * np.exp(-t / decay) * np.sin(2 * np.pi * hz * ratio * t))


def noise(seconds, chance):
    return chance.uniform(-1, 1, size(seconds))


def string(seconds, hz, chance, damping=0.996, softness=4):
    """A plucked string: a burst that runs round and loses its edge."""
    period = RATE / hz - 0.5
    whole = int(period)
    burst = chance.uniform(-1, 1, whole + 1)
    burst = np.convolve(np.concatenate([burst[-softness:], burst]), np.ones(softness) / softness, "valid")[: whole + 1]
    line = burst - burst.mean()
    rounds = [line]
    for _ in range(size(seconds) // whole + 1):
        line = damping * 0.5 * (line + np.roll(line, 1))
        rounds.append(line[:-1] if len(line) > whole else line)
    result = np.concatenate(rounds)
    # A whole number of samples would be out of tune.
    return np.interp(np.arange(size(seconds)) * whole / period, np.arange(len(result)), result)


# Shapes and colours.


def held(sound, seconds, attack, release):
    """Holds its level for the note's time, then falls silent."""
    t = np.arange(len(sound)) / RATE
    shape = np.clip(t / attack, 0, 1) * np.exp(-np.clip(t - seconds, 0, None) * 5 / release)
    return ended((sound.T * shape).T)


def dying(sound, seconds, attack=0.002):
    """Dies away to a thousandth in so many seconds."""
    t = np.arange(len(sound)) / RATE
    return ended(sound * np.clip(t / attack, 0, 1) * np.exp(-6.9 * t / seconds))


def ended(sound):
    last = min(len(sound), 300)
    sound[-last:] = (sound[-last:].T * np.linspace(1, 0, last)).T
    return sound


def passing(sound, low=None, high=None, order=2):
    kind, edge = ("bandpass", (low, high)) if low and high else ("highpass", low) if low else ("lowpass", high)
    edge = np.minimum(edge, RATE * 0.45)
    return signal.sosfilt(signal.butter(order, edge, kind, fs=RATE, output="sos"), sound, axis=0)


def wide(left, right):
    return np.stack([left, right], 1)


# Instruments that hold their notes.


def pad(hz, seconds, chance):
    total = seconds + 0.9

    def side(detune):
        return sum(saw(total, hz * d, 0.76, start=chance.uniform(0, 6)) for d in (1, detune, 2 - detune * 1.0007))

    return held(0.16 * wide(side(0.9962), side(1.0045)), seconds, 0.3, 0.9)


def strings(hz, seconds, chance):
    """Bows, close together."""
    total = seconds + 0.3

    def side(detune):
        return sum(
            saw(total, hz * d, 0.86, 0.004, 5 + d, start=chance.uniform(0, 6)) for d in (detune, 2 - detune, 1.0006)
        )

    return held(0.16 * wide(side(0.9975), side(1.0031)), seconds, 0.05, 0.3)


def choir(hz, seconds, chance):
    total = seconds + 0.5

    def side(detune):
        voices = sum(
            saw(total, hz * d, 0.9, 0.005, 4.2 + 300 * (d - 1), start=chance.uniform(0, 6))
            for d in (1, detune, 2 - detune)
        )
        return (
            passing(voices, 450, 900, 1) + 0.5 * passing(voices, 1000, 1500, 1) + 0.12 * passing(voices, 2400, 3200, 1)
        )

    return held(0.25 * wide(side(0.9965), side(1.0041)), seconds, 0.13, 0.5)


def organ(hz, seconds, chance):
    total = seconds + 0.12
    stops = ((1, 1), (2, 0.7), (3, 0.4), (4, 0.35), (6, 0.2), (8, 0.15))
    pipes = [sum(gain * sine(total, hz * n * d) for n, gain in stops if hz * n < 9000) for d in (0.9995, 1.0006)]
    return held(0.28 * wide(*pipes), seconds, 0.01, 0.12)


def lead(hz, seconds, chance):
    """Two reeds that sing together."""
    total = seconds + 0.12
    t = times(total)
    bright = 0.80 + 0.12 * np.exp(-7 * t)
    voices = reed(total, hz, bright, 0.0045, 5.4) + 0.55 * saw(total, hz * 1.003, bright - 0.04, 0.0045, 5.4)
    return held(0.45 * voices, seconds, 0.008, 0.12)


def brass(hz, seconds, chance):
    """It opens as it is blown."""
    total = seconds + 0.14
    t = times(total)
    bright = 0.55 + 0.37 * (1 - np.exp(-28 * t)) * (0.72 + 0.28 * np.exp(-4 * t))
    sides = [
        saw(total, hz * d, bright, 0.004, 5.0) + saw(total, hz * (2 - d * 1.0005), bright) for d in (1.0016, 0.9982)
    ]
    return held(0.33 * wide(*sides), seconds, 0.02, 0.14)


def flute(hz, seconds, chance):
    total = seconds + 0.15
    t = times(total)
    breath = passing(noise(total, chance), hz * 1.6, hz * 2.6, 1)
    return held(reed(total, hz, 0.42 + 0.1 * np.exp(-9 * t), 0.006, 5) * 1.5 + 0.09 * breath, seconds, 0.04, 0.15)


def violin(hz, seconds, chance):
    total = seconds + 0.14
    body = saw(total, hz, 0.9, 0.006, 5.7)
    return held(0.5 * (passing(body, 300, 1200, 1) + 0.5 * passing(body, 2000, 4000, 1)), seconds, 0.035, 0.14)


def whistle(hz, seconds, chance):
    total = seconds + 0.1
    return held(0.8 * sine(total, hz) + 0.05 * passing(noise(total, chance), hz * 0.9, hz * 1.1, 1), seconds, 0.03, 0.1)


def chip(hz, seconds, _):
    total = seconds * 0.9 + 0.03
    return held(0.7 * reed(total, hz, 0.98), seconds * 0.9, 0.002, 0.03)


def accordion(hz, seconds, chance):
    total = seconds + 0.08
    sides = [
        sum(reed(total, hz * d, 0.9) + 0.5 * saw(total, hz * d, 0.85) for d in pair)
        for pair in ((1, 1.004), (1, 0.996))
    ]
    return held(0.27 * wide(*sides), seconds, 0.03, 0.08)


# Basses.


def bass(hz, seconds, _):
    total = seconds + 0.06
    t = times(total)
    return held(0.42 * saw(total, hz, 0.62 + 0.33 * np.exp(-9 * t)) + 0.35 * sine(total, hz), seconds, 0.004, 0.06)


def round_bass(hz, seconds, _):
    total = max(0.5, seconds * 1.6) + 0.2
    return dying(0.9 * sine(total, hz) + 0.2 * sine(total, hz * 2) + 0.07 * sine(total, hz * 3), total * 1.3, 0.006)


def pluck_bass(hz, seconds, chance):
    """A double bass: wood, string and a little finger."""
    total = max(0.6, seconds * 1.4)
    body = string(total, hz, chance, 0.997, 24) * 1.6 + 0.5 * sine(total, hz)
    finger = passing(noise(total, chance), 700, 2400, 1) * np.exp(-times(total) * 160)
    return dying(body + 0.5 * finger, total * 1.4, 0.003)


def growl(hz, seconds, _):
    total = seconds + 0.05
    t = times(total)
    bright = 0.9 + 0.06 * np.exp(-12 * t)
    body = np.tanh(
        2.2
        * (0.5 * saw(total, hz, bright) + 0.35 * saw(total, hz * 1.498, bright) + 0.3 * saw(total, hz * 2.003, bright))
    )
    return held(0.8 * passing(body, None, 2300), seconds, 0.004, 0.05)


# Strings that are plucked, and things that are struck.


def guitar(hz, seconds, chance):
    total = max(seconds * 2, 1.4)
    return dying(1.6 * string(total, hz, chance, 0.9975, 5), max(seconds * 5, 3.5), 0.001)


def harpsichord(hz, seconds, chance):
    total = max(seconds * 1.5, 0.7)
    return dying(passing(1.6 * string(total, hz, chance, 0.9985, 2), 250), 2.6, 0.001)


def harp(hz, seconds, chance):
    return dying(1.7 * string(1.6, hz, chance, 0.9975, 9), 2.2, 0.002)


def bell(hz, _, chance):
    return dying(struck(1.9, hz, 3.5 * (1 + chance.uniform(-0.001, 0.001)), 1.1, 0.4), 1.9)


def music_box(hz, _, chance):
    return dying(0.8 * struck(1.2, hz, 4, 0.6, 0.12) + 0.1 * sine(1.2, hz * 2.76) * np.exp(-9 * times(1.2)), 1.2, 0.001)


def marimba(hz, _, chance):
    return dying(0.9 * sine(0.5, hz) + 0.3 * sine(0.5, hz * 3.93) * np.exp(-45 * times(0.5)), 0.5)


def glass(hz, _, chance):
    """A wet finger's nail on a glass."""
    return dying(sine(1.0, hz) * 0.7 + 0.25 * sine(1.0, hz * 2.32) + 0.12 * sine(1.0, hz * 4.25), 0.9, 0.002)


def stab(hz, seconds, _):
    t = times(0.35)
    bright = 0.5 + 0.44 * np.exp(-11 * t)
    sides = [saw(0.35, hz * d, bright) for d in (0.998, 1.0025)]
    return (0.6 * wide(*sides).T * np.exp(-11 * t) * np.clip(t / 0.004, 0, 1)).T


def drop(hz, _, chance):
    """Falls into deep water."""
    return dying(0.5 * glide(0.14, hz * 0.8, hz, 60) + 0.2 * sine(0.14, hz * 1.5), 0.14, 0.0005)


# Drums. Each is recorded three times.


def kick(chance, low=48, high=150):
    click = passing(noise(0.3, chance), 1800, 4500, 1) * np.exp(-times(0.3) * 260)
    return dying(glide(0.3, high * chance.uniform(0.95, 1.05), low, 42), 0.34, 0.001) + 0.35 * click


def snare(chance):
    t = times(0.24)
    wires = passing(noise(0.24, chance), 900, 9000, 1) * np.exp(-t * chance.uniform(19, 24))
    return 0.75 * wires + 0.55 * glide(0.24, 250, 178 * chance.uniform(0.98, 1.02), 60) * np.exp(-t * 32)


def cymbal(seconds, edge, speed, gain):
    def sound(chance):
        t = times(seconds)
        metal = sum(
            np.sign(np.sin(2 * np.pi * hz * chance.uniform(0.99, 1.01) * t)) for hz in (317, 465, 543, 811, 1109, 1427)
        )
        both = passing(0.35 * noise(seconds, chance) + 0.11 * metal, edge)
        return gain * ended(both * np.exp(-t * speed) * np.clip(t / 0.0008, 0, 1))

    return sound


def tom(high, low):
    def sound(chance):
        tuned = chance.uniform(0.98, 1.02)
        skin = passing(noise(0.34, chance), 300, 1800, 1) * np.exp(-times(0.34) * 70)
        return dying(glide(0.34, high * tuned, low * tuned, 14), 0.36, 0.001) + 0.3 * skin

    return sound


def clap(chance):
    t = times(0.2)
    hands = sum(
        np.exp(-np.clip(t - at, 0, None) * 90) * (t >= at) for at in (0, 0.011 * chance.uniform(0.8, 1.2), 0.024)
    )
    return 0.55 * passing(noise(0.2, chance), 900, 3800, 1) * hands * np.exp(-t * 12)


def wood(chance):
    tuned = chance.uniform(0.985, 1.015)
    return dying(0.5 * sine(0.07, 1150 * tuned) + 0.3 * sine(0.07, 1730 * tuned), 0.06, 0.0007)


def shaker(chance):
    t = times(0.09)
    return 0.9 * passing(noise(0.09, chance), 4200, 9500, 1) * np.sin(np.pi * np.clip(t / 0.085, 0, 1)) ** 2


def pick(chance):
    """Iron on stone."""
    t, tuned = times(0.3), chance.uniform(0.97, 1.03)
    ring = 0.35 * sine(0.3, 2130 * tuned) + 0.2 * sine(0.3, 3290 * tuned) + 0.12 * sine(0.3, 4870 * tuned)
    return ended(0.7 * ring * np.exp(-t * 26) + 0.8 * passing(noise(0.3, chance), 2500, 6000, 1) * np.exp(-t * 130))


def hammer(chance):
    """Iron on an anvil, with the floor below."""
    t, tuned = times(0.5), chance.uniform(0.985, 1.015)
    ring = sum(g * sine(0.5, hz * tuned) for hz, g in ((587, 0.3), (1340, 0.3), (2215, 0.2), (3170, 0.12)))
    return ended(ring * np.exp(-t * 14) * 0.8 + 0.8 * glide(0.5, 190, 62, 30) * np.exp(-t * 16))


def timpani(chance):
    t = times(0.8)
    return ended(
        glide(0.8, 104 * chance.uniform(0.995, 1.005), 98, 20) * np.exp(-t * 5.5)
        + 0.3 * passing(noise(0.8, chance), 80, 700, 1) * np.exp(-t * 50)
    )


DRUMS = {
    "k": kick,
    "s": snare,
    "h": cymbal(0.07, 6500, 70, 0.8),
    "o": cymbal(0.3, 6000, 11, 0.6),
    "c": cymbal(1.8, 3800, 2.8, 0.75),
    "r": cymbal(0.5, 5200, 9, 0.42),
    "t": tom(165, 88),
    "u": tom(230, 125),
    "w": wood,
    "x": shaker,
    "p": pick,
    "m": hammer,
    "b": timpani,
    "l": clap,
}
# Where they stand on the stage, from left to right.
SIDES = {"h": 0.3, "o": 0.3, "r": -0.35, "c": 0.2, "t": -0.3, "u": 0.15, "w": -0.4, "x": 0.45, "p": 0.35, "m": -0.15}


def drums(name, _, chance):
    return 1.6 * DRUMS[name](chance)
