"""What all instruments are made of: tones, strings and noise, their shapes in time, and the bodies that they ring through."""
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


CENT = np.log(2) / 1200
TREMOR = 14  # times a second


def hand(seconds, hz, chance, vibrato=0, off=3, scoop=0):
    """The phase of a tone as a person plays it. All three are in cents: how far it swings, how far it may be out of tune,
    and from how far below it is reached."""
    t = times(seconds)
    cents = chance.normal(0, off) + 2.5 * np.sin(2 * np.pi * chance.uniform(0.3, 0.9) * t + chance.uniform(0, 6))
    count = int(seconds * TREMOR) + 3
    cents += np.interp(t * TREMOR, np.arange(count), chance.normal(0, 2.5, count))
    if vibrato:
        begin = chance.uniform(0.16, 0.3)
        swing = np.sin(2 * np.pi * chance.uniform(4.9, 6.0) * (t - begin))
        cents += vibrato * np.clip((t - begin) / 0.35, 0, 1) * swing
    if scoop:
        cents -= scoop * chance.uniform(0.5, 1.3) * np.exp(-t / 0.028)
    return np.cumsum(hz * (1 + CENT * cents)) * (2 * np.pi / RATE) + chance.uniform(0, 6)


def tone(shape, turned, hz, bright):
    """No partial is heard above half the rate."""
    bright = np.minimum(bright, 0.0016 ** (2 * hz / RATE))
    if np.ndim(bright):
        return shape(bright * np.exp(1j * turned)).imag
    return one_turn(shape, round(float(bright), 2))[(turned * (TURN / 2 / np.pi)).astype(np.int64) % TURN]


def wave(shape, seconds, hz, bright, *bend, **more):
    return tone(shape, phase(seconds, hz, *bend, **more), hz, bright)


TURN = 8192


@functools.cache
def one_turn(shape, bright):
    return shape(bright * np.exp(2j * np.pi * np.arange(TURN) / TURN)).imag


def all_partials(turned):
    return -np.log(1 - turned)


def saw(*arguments, **more):
    return wave(all_partials, *arguments, **more)


odd_partials = np.arctanh  # hollow


def reed(*arguments, **more):
    return wave(odd_partials, *arguments, **more)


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


def ringing(seconds, hz, chance, partials, beat=0.0012):
    """Partials of (ratio, strength, seconds until it is gone); each is two that beat against each other."""
    t, result = times(seconds), 0
    for ratio, strength, last in partials:
        if hz * ratio < RATE * 0.4:
            off = 1 + beat * chance.uniform(0.5, 1.5)
            both = sine(seconds, hz * ratio, chance.uniform(0, 6)) + 0.6 * sine(seconds, hz * ratio * off)
            result = result + strength * both * np.exp(-6.9 * t / last)
    return result


def noise(seconds, chance):
    return chance.uniform(-1, 1, size(seconds))


def plucked(count, chance):
    """A burst with the same partials each time, so that no high note sounds an octave above its own. It is plucked a seventh
    from its end, where the seventh partial has a knot."""
    partials = np.arange(count // 2 + 1)
    strengths = np.abs(np.sin(np.pi * partials / 7)) / np.maximum(1, partials)
    spectrum = strengths * np.exp(2j * np.pi * chance.uniform(size=len(partials)))
    burst = np.fft.irfft(spectrum, count)
    return burst / (np.abs(burst).max() + 1e-9)


def string(seconds, hz, chance, damping=0.996, softness=4):
    """A plucked string: a burst that runs round and loses its edge."""
    period = RATE / hz - 0.5
    whole = int(period)
    burst = plucked(whole + 1, chance)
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
    return ended((sound.T * (np.clip(t / attack, 0, 1) * np.exp(-6.9 * t / seconds))).T)


def ended(sound):
    last = min(len(sound), 300)
    sound[-last:] = (sound[-last:].T * np.linspace(1, 0, last)).T
    return sound


@functools.cache
def sections(order, edge, kind):
    return signal.butter(order, edge, kind, fs=RATE, output="sos")


def passing(sound, low=None, high=None, order=2):
    kind, edge = ("bandpass", (low, high)) if low and high else ("highpass", low) if low else ("lowpass", high)
    edge = np.minimum(edge, RATE * 0.45)
    return signal.sosfilt(sections(order, tuple(edge) if np.ndim(edge) else float(edge), kind), sound, axis=0)


@functools.cache
def resonances(body):
    rows = []
    for hz, sharpness, decibels in body:
        strength, turn = 10 ** (decibels / 40), 2 * np.pi * hz / RATE
        width, middle = np.sin(turn) / 2 / sharpness, -2 * np.cos(turn)
        low = 1 + width / strength
        row = [1 + width * strength, middle, 1 - width * strength, low, middle, 1 - width / strength]
        rows.append([value / low for value in row])
    return np.array(rows)


def through(sound, body):
    """Rings as a body does: (Hz, sharpness, dB) of each resonance."""
    return signal.sosfilt(resonances(body), sound, axis=0)


MOST_OF_WOOD = 1.6  # times as loud as a tone that no board answers


@functools.cache
def wood():
    """How a thin board answers: at hundreds of pitches, so that each partial of a tone that vibrates flickers by itself; at none
    so strongly that it whistles."""
    chance, t = np.random.default_rng(11), times(0.05)
    board = passing(chance.normal(size=len(t)), 500, 6500, 1) * np.exp(-t / 0.009)
    answer = np.fft.rfft(board / np.sqrt((board**2).sum()))
    return np.fft.irfft(answer / np.maximum(1, np.abs(answer) / MOST_OF_WOOD), len(board))


def of_wood(sound, body):
    sound = through(sound, body)
    board = wood() if sound.ndim == 1 else wood()[:, None]
    return 0.8 * sound + 0.6 * signal.oaconvolve(sound, board, axes=0)[: len(sound)]


VIOLIN = (275, 6, 8), (460, 7, 7), (545, 8, 7), (860, 5, -5), (1150, 4, 5), (1600, 4, -6), (2700, 1.6, 7), (6500, 1, -4)
CELLO = (102, 6, 6), (178, 7, 7), (225, 7, 5), (400, 4, 4), (700, 3, -4), (1900, 1.4, 5), (5000, 0.8, -7)
GUITAR = (102, 8, 8), (205, 7, 7), (390, 5, 4), (620, 4, -4), (2400, 1.5, 3)
HARP = (150, 4, 5), (310, 5, 4), (900, 2, -3)


def wide(left, right):
    return np.stack([left, right], 1)


def rosin(seconds, chance, strength):
    """What one hears of the bow, most of all when it grips the string."""
    t = times(seconds)
    return strength * passing(noise(seconds, chance), 2200, 11000, 1) * (0.25 + np.exp(-18 * t))
