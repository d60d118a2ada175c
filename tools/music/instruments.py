"""The band that plays the music. An instrument makes a sound of (Hz, seconds, chance): a list of numbers for the middle,
or a list of pairs when it is wide. Chance makes no two recordings of a note quite alike.

What people play has three things that a machine hasn't: the tone of a `hand`, which is never still and begins to vibrate
late; the noise of bow, breath or finger; and a body that rings `through` it. A section is several players."""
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
TRUMPET = (1150, 1.4, 8), (2300, 2, 5), (6000, 1, -6)
TROMBONE = (520, 1.5, 8), (1500, 2, 3), (4000, 1, -6)
HORN = (340, 1.3, 9), (750, 2, 2), (2500, 0.8, -10)
BASSOON = (470, 2.5, 13), (1150, 3, 7), (3000, 1, -8)
OBOE = (1050, 2.5, 12), (2900, 3, 8), (400, 1, -7)


def wide(left, right):
    return np.stack([left, right], 1)


def rosin(seconds, chance, strength):
    """What one hears of the bow, most of all when it grips the string."""
    t = times(seconds)
    return strength * passing(noise(seconds, chance), 2200, 11000, 1) * (0.25 + np.exp(-18 * t))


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


def strings(hz, seconds, chance):
    """Eight bows."""
    total = seconds + 0.35
    sides = [group(4, total, hz, chance, 0.9) + rosin(total, chance, 0.16) for _ in "lr"]
    return held(of_wood(0.3 * wide(*sides), VIOLIN), seconds, 0.06, 0.35)


def low_strings(hz, seconds, chance):
    """Cellos, and basses that double them."""
    total = seconds + 0.3
    sides = [group(3, total, hz, chance, 0.92, 8) + rosin(total, chance, 0.22) for _ in "lr"]
    return held(of_wood(0.3 * wide(*sides), CELLO), seconds, 0.035, 0.3)


def tremolo(hz, seconds, chance):
    """Bows that shiver."""
    total, t = seconds + 0.3, times(seconds + 0.3)

    def side():
        pace = 2 * np.pi * chance.uniform(6, 7) * t + 0.6 * np.sin(9 * t)
        strokes = 0.55 + 0.45 * np.sin(pace + chance.uniform(0, 6)) ** 2
        return (group(3, total, hz, chance, 0.9, 0) + rosin(total, chance, 0.4)) * strokes

    return held(through(0.3 * wide(side(), side()), VIOLIN), seconds, 0.05, 0.3)


def choir(hz, seconds, chance):
    """Eight singers on an ah that closes to an oh."""
    total = seconds + 0.5
    closed = 0.75 * np.clip((times(total) - 0.12) / max(0.3, 0.8 * seconds), 0, 1)

    def side():
        voices = group(4, total, hz, chance, 0.9, 22, 9, 40, 0.05) + 0.05 * noise(total, chance)
        ah = passing(voices, 560, 860, 1) + 0.6 * passing(voices, 1050, 1400, 1) + 0.2 * passing(voices, 2500, 3100, 1)
        oh = 1.2 * passing(voices, 360, 560, 1) + 0.5 * passing(voices, 760, 980, 1)
        return ah * (1 - closed) + oh * closed

    return held(0.3 * wide(side(), side()), seconds, 0.13, 0.5)


def monks(hz, seconds, chance):
    """Men who have sung this every night, on an oh."""
    total = seconds + 0.5

    def side():
        voices = group(4, total, hz, chance, 0.93, 9, 8, 25, 0.06)
        return passing(voices, 320, 520, 1) + 0.5 * passing(voices, 700, 900, 1) + 0.1 * passing(voices, 2200, 2800, 1)

    return held(0.35 * wide(side(), side()), seconds, 0.1, 0.5)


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


HIGH = 400  # Hz, above which a body would answer to the first partial alone, as if somebody whistled


def grown(body, hz):
    """A body that answers to the second partial of a high note, the third and so on."""
    if hz <= HIGH:
        return body
    partials = ((2 + i) * hz for i in range(len(body)))
    return tuple(
        (max(own, partial) if gain > 0 or own > hz else own, sharpness, gain)
        for partial, (own, sharpness, gain) in zip(partials, body)
    )


def blown(count, hz, seconds, chance, top, body, scoop=35, vibrato=7):
    """It opens as it is blown: high partials come last, and go first when the breath gives in."""
    total = seconds + 0.14
    t = times(total)

    def side():
        result = np.zeros(len(t))
        for _ in range(count):
            late = chance.uniform(0, 0.012)
            since = np.clip(t - late, 0, None)
            bright = 0.45 + (top - 0.45) * (1 - np.exp(-chance.uniform(20, 34) * since)) * (0.8 + 0.2 * np.exp(-4 * t))
            result += (t >= late) * tone(all_partials, hand(total, hz, chance, vibrato, 5, scoop), hz, bright)
        lips = 0.12 * passing(noise(total, chance), hz * 1.5, hz * 7, 1) * (0.15 + np.exp(-30 * t))
        return result / count**0.5 + lips

    sound = wide(side(), side()) if count > 1 else side()
    return held(through(0.4 * sound, grown(body, hz)), seconds, 0.02, 0.14)


def brass(hz, seconds, chance):
    """Four of them."""
    return blown(2, hz, seconds, chance, 0.92, TRUMPET[:1])


def trumpet(hz, seconds, chance):
    """One, who wants to be heard."""
    return blown(1, hz, seconds, chance, 0.94, TRUMPET, 45, 13)


def trombones(hz, seconds, chance):
    return blown(2, hz, seconds, chance, 0.93, TROMBONE, 50, 4)


def horn(hz, seconds, chance):
    return blown(2, hz, seconds, chance, 0.84, HORN, 30, 5)


def flute(hz, seconds, chance):
    """More breath than tone at first; its vibrato is one of strength."""
    total = seconds + 0.15
    t = times(total)
    breath = passing(noise(total, chance), hz * 0.95, hz * 1.05, 1) * 1.4 + 0.4 * passing(
        noise(total, chance), hz * 1.8, hz * 4, 1
    )
    swell = 1 + 0.16 * np.clip(t * 3 - 0.7, 0, 1) * np.sin(2 * np.pi * chance.uniform(4.7, 5.4) * t)
    pipe = tone(odd_partials, hand(total, hz, chance, 6, 3, 25), hz, 0.42) + 0.18 * np.sin(
        2 * hand(total, hz, chance, 0, 0)
    )
    return held(pipe * 1.5 * swell + breath * (0.1 + 0.35 * np.exp(-28 * t)), seconds, 0.035, 0.15)


def clarinet(hz, seconds, chance):
    total = seconds + 0.1
    t = times(total)
    bright = 0.8 - 0.25 * np.exp(-25 * t)
    air = 0.05 * passing(noise(total, chance), 1200, 5000, 1) * (0.3 + np.exp(-30 * t))
    return held(tone(odd_partials, hand(total, hz, chance, 3, 3, 15), hz, bright) + air, seconds, 0.025, 0.1)


def bassoon(hz, seconds, chance):
    total = seconds + 0.1
    voice = tone(all_partials, hand(total, hz, chance, 7, 4, 30), hz, 0.92)
    return held(through(0.3 * voice + rosin(total, chance, 0.03), BASSOON), seconds, 0.02, 0.1)


def shawm(hz, seconds, chance):
    """A reed for the open air, that slides into its notes."""
    total = seconds + 0.08
    voice = tone(all_partials, hand(total, hz, chance, 26, 4, 90), hz, 0.95)
    return held(through(0.3 * voice, grown(OBOE, hz)), seconds, 0.015, 0.08)


def violin(hz, seconds, chance):
    total = seconds + 0.16
    bright = 0.93 - 0.12 * np.exp(-16 * times(total))
    voice = tone(all_partials, hand(total, hz, chance, 17, 3, 22), hz, bright)
    return held(of_wood(0.4 * voice + rosin(total, chance, 0.14), VIOLIN), seconds, 0.04, 0.16)


def cello(hz, seconds, chance):
    """Alone, and close."""
    total = seconds + 0.2
    bright = 0.94 - 0.1 * np.exp(-12 * times(total))
    voice = tone(all_partials, hand(total, hz, chance, 15, 3, 30), hz, bright)
    return held(of_wood(0.4 * voice + rosin(total, chance, 0.22), CELLO), seconds, 0.05, 0.2)


def whistle(hz, seconds, chance):
    """A tin pipe."""
    total = seconds + 0.1
    t = times(total)
    turned = hand(total, hz, chance, 12, 4, 45)
    air = passing(noise(total, chance), hz * 0.9, hz * 1.15, 1) * (0.07 + 0.5 * np.exp(-40 * t))
    return held(0.8 * np.sin(turned) + 0.1 * np.sin(2 * turned) + 0.04 * np.sin(3 * turned) + air, seconds, 0.02, 0.1)


def blade(hz, seconds, chance):
    """A saw that is bent and bowed: it slides, and swings all the time."""
    total = seconds + 0.4
    turned = hand(total, hz, chance, 38, 5, 220)
    bow = 0.05 * passing(noise(total, chance), hz * 2, hz * 5, 1)
    return held(0.8 * np.sin(turned) + 0.05 * np.sin(2.76 * turned) + bow, seconds, 0.07, 0.4)


def pipes(hz, seconds, chance):
    """A bag under the arm: a reed that never stops, above two drones that nobody has asked for."""
    total = seconds + 0.05
    turned = hand(total, hz, chance, 5, 4)
    reed_ = tone(all_partials, turned, hz, 0.96) + 0.5 * tone(odd_partials, turned, hz, 0.9)
    cut = 1 + 0.8 * np.exp(-70 * times(total))  # a finger that is lifted before each note
    bore = (900, 2, 7), (1900, 2.5, 9), (3400, 3, 6), (300, 1, -6)
    return held(through(0.3 * reed_ * cut, bore), seconds, 0.004, 0.05)


def fifes(hz, seconds, chance):
    """Three boys in step, on wood."""
    total = seconds + 0.09
    t = times(total)

    def side():
        result = np.zeros(len(t))
        for _ in range(2):
            turned = hand(total, hz, chance, 5, 9, 50)
            late = int(chance.uniform(0, 0.014) * RATE)
            pipe = np.sin(turned) + 0.35 * np.sin(2 * turned) + 0.16 * np.sin(3 * turned)
            result[late:] += pipe[: len(t) - late]
        return 0.6 * result + passing(noise(total, chance), hz * 0.95, min(hz * 3, 12000), 1) * (0.12 + np.exp(-55 * t))

    return held(0.8 * wide(side(), side()), seconds, 0.012, 0.09)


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


def sax(hz, seconds, chance):
    """One who has played here for years: air first, then the tone, then a throat that growls a little."""
    total = seconds + 0.13
    t = times(total)
    bright = 0.93 - 0.2 * np.exp(-22 * t)
    turned = hand(total, hz, chance, 20, 5, 75)
    throat = 1 + 0.22 * np.exp(-5 * t) * np.sin(2 * np.pi * chance.uniform(26, 34) * t)
    voice = tone(all_partials, turned, hz, bright) + 0.7 * tone(odd_partials, turned, hz, bright - 0.05)
    air = 0.14 * passing(noise(total, chance), 1400, 7500, 1) * (0.35 + np.exp(-24 * t))
    body = (430, 2, 8), (820, 2.5, 7), (1450, 3, 6), (2700, 2, 5)
    return held(through(0.27 * voice * throat + air, body), seconds, 0.022, 0.13)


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


def tuba(hz, seconds, chance):
    """Two, who breathe whenever they can."""
    return blown(1, hz, seconds * 0.85, chance, 0.88, ((230, 1.5, 7), (1500, 1, -8)), 60, 0)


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
