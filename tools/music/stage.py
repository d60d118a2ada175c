"""How a fight's band is brought to the listener: wide, close, and with a bass that small loudspeakers carry.

All of it goes round as the piece does, so that no seam comes of it."""
import dataclasses

import numpy as np
from scipy import fft, ndimage, signal

import waves
from waves import RATE

# What comes back from the walls beside the stage: seconds, and its share of the middle. Both ears together don't hear
# it, so that a phone's one loudspeaker plays the band as it is written.
SIDES = (0.0113, 0.4), (0.0191, -0.28)
LOWEST_AT_SIDES = 280  # Hz; the bass stands in the middle

BASS = 170  # Hz, below which a phone plays nothing
OVERTONES = 230, 900  # in which one hears it all the same

# How strong a full band is in each octave, in dB of the whole. Between 2 and 4 kHz it leaves room for what enemies fire.
BALANCE = {45: -9, 90: -3, 180: -5.5, 350: -8.5, 700: -9, 1400: -11, 2800: -15, 5600: -17, 11000: -21}
SHARE, MOST = 0.65, 4  # of the way there, and dB
# All that bands play gathers around 1 kHz, where it sounds like a voice through the nose, and is thin below 200 Hz.
EVENED = {45: 3, 90: 1, 180: 2.5, 350: 0, 700: -3, 1400: -3, 2800: 1, 5600: 1.5, 11000: -1.5}
# What bands have then, on average, of the octaves that a phone plays. What sets one apart there is brought out, by so many dB
# at most.
USUAL, MOST_OWN = {350: -8, 700: -8, 1400: -10, 2800: -12, 5600: -16.5, 11000: -21.5}, 3
# No band sounds as if it stood behind a curtain: what an octave lacks to this, in dB of the whole, it gets nearly all of.
DARKEST, LIFT = {5600: -20, 11000: -24}, 0.8
# How sensitive ears are to each octave (dB), how much of it a phone plays, and by how much it may be softer there at most (LU).
EARS = np.array([-4, -1.2, -0.3, 0, 0.7, 2.3, 3.7, 4, 4])
ON_PHONE = np.array([0, 0, 0, 0.25, 1, 1, 1, 1, 1])
PHONE, MOST_LOST = 400, 3.1
# A band keeps its colour where few of it play: so much of the way back to it, and dB at most, within some seconds.
STEADY, MOST_STEADY, LISTENED = 0.5, 4, 1.5
SMEAR = 4096  # samples, by which that may reach backwards and forwards


@dataclasses.dataclass(frozen=True)
class Timbre:
    """A band that keeps a sound of its own: what it adds around 60, 180, 600, 2200 and 8000 Hz, in dB, how wide it stands,
    and how much of the way to the others' balance and evenness it goes."""

    deep: float = 0
    low: float = 0
    middle: float = 0
    high: float = 0
    air: float = 0
    width: float = 1
    share: float = 0.25
    ratio: float = 0.25
    own: float = 0.5  # how much of what sets it apart is brought out

    def at(self, hz):
        values = self.deep, self.low, self.middle, self.high, self.air
        return np.interp(np.log(hz), np.log((60, 180, 600, 2200, 8000)), values)


PLAIN = Timbre(share=SHARE, ratio=0.35, own=0)

# What is far away: how strong it is at most at the sides, beside the middle, and from which octaves on each may fall by
# how much.
WIDEST, FALL = -7, 6  # dB
AIR = 1400, 2800, 5600  # Hz
# How much of it lies above 8 kHz at least, in dB of the whole, where hardly any note has partials, and what moves it.
BREATH, HIGH, BREATHED, MOVING = -25, 8000, (6500, 13000), (500, 5000)

# What bow, breath, nail and stick add to all that is played: partials of what sounds between the first two, above the
# third, at least so strong beside the whole. Drums sizzle more than others.
GRIP, LIGHT = (1500, 6500), 5000  # Hz
SHINE, SIZZLE = -21, -15  # dB
MOST_SHINE = 30  # times as strong as they come

# What a small loudspeaker is to play of whoever sings: at least so much of him lies above that pitch, by his own partials.
SPOKEN, LEAST_SPOKEN = 450, -1.5  # Hz, dB
FORMANT, MOST_FORMANT = (550, 1900), 1.6

# So much of a bass and of drums that are played hard lies above that pitch at least, by partials of their own, and where: a
# growl, and the stick on the skin.
GRIT = {"bass": (-4.5, (450, 2000)), "drums": (-6, (600, 2600))}  # dB, Hz
DEEP, DRIVE, GRASP = 320, 2.5, 0.03  # Hz, strength, seconds

# Where one listens first: so much of whoever leads a fight lies there at least, by his own partials.
FRONT, LEAST_IN_FRONT, MOST_FRONT = (1000, 2600), -7, 1.8  # Hz, dB
# What accompanies him makes room while he sounds, and comes back within a breath: by so many dB.
GIVES_WAY = {"bass": 4, "held": 4, "chords": 2.5, "colour": 1, "drums": 2, "aside": 9}
BREATH_OF_BAND = 0.12  # seconds

# By how much those who sing are louder than all that accompanies them, in the octaves that one follows them by, and what
# they gain for that at most.
FOLLOWED, OVER_BAND, MOST_LIFT, LOOK = (400, 4000), 6.5, 7, 0.5  # Hz, dB, dB, seconds

BLOCK = 256  # samples
ATTACK, RELEASE = 0.012, 0.16  # seconds


def around(sound, kind, edge, order=2):
    """Filters without a beginning and an end, and without moving anything in time."""
    lead = min(len(sound), RATE // 2)
    longer = np.concatenate([sound[-lead:], sound, sound[:lead]])
    sections = signal.butter(order, edge, kind, fs=RATE, output="sos")
    return signal.sosfiltfilt(sections, longer, axis=0)[lead : lead + len(sound)].astype(np.float32)


def with_overtones(sound):
    """As strings have them that are played hard."""
    low = around(sound.mean(1), "lowpass", BASS)
    strength = np.sqrt(np.mean(low**2)) + 1e-9
    return sound + around(np.tanh(3 * low / strength + 0.5) * strength, "bandpass", OVERTONES)[:, None]


def octaves(hz, power):
    """In dB of the whole, for each octave of the balance."""
    bands = ((hz > middle / 2**0.5) & (hz <= middle * 2**0.5) for middle in BALANCE)
    return np.array([10 * np.log10((power[band].sum() + 1e-12) / (power.sum() + 1e-9)) for band in bands])


def gains_of(levels, timbre):
    """In dB for each octave of the balance."""
    gains = []
    for (middle, aim), level in zip(BALANCE.items(), levels):
        gain = np.clip(timbre.share * (aim - level), -MOST, MOST) + EVENED[middle] + timbre.at(middle)
        if middle in USUAL:
            gain += np.clip(timbre.own * (level + gain - USUAL[middle]), -MOST_OWN, MOST_OWN)
        gains.append(gain + LIFT * max(0, DARKEST.get(middle, level + gain) - level - gain))
    return for_phones(levels, np.array(gains))


def for_phones(levels, gains):
    """Holds the bass back until a phone plays enough of the whole."""
    is_low = np.array(list(BALANCE)) < PHONE
    while True:
        heard = 10 ** ((levels + gains + EARS) / 10)
        if 10 * np.log10(heard.sum() / (heard * ON_PHONE).sum()) < MOST_LOST:
            return gains
        gains = gains - 0.25 * is_low


def steadied(levels, usual):
    """What leads a moment's octaves back to the band's usual ones."""
    away = usual - levels
    return np.clip(STEADY * (away - np.median(away)), -MOST_STEADY, MOST_STEADY)


def balanced(sound, timbre):
    """Fills octaves that hardly anybody plays in, and holds back those where all are. Goes from moment to moment, each fading
    over to the next."""
    hz, powers = signal.welch(sound, RATE, nperseg=8192, axis=0)
    usual = octaves(hz, powers.sum(1))
    gains = gains_of(usual, timbre)
    count = round(len(sound) / LISTENED / RATE)
    starts = np.linspace(0, len(sound), count + 1).astype(int)
    ring = np.concatenate([sound, sound[: starts[1]]])
    result = np.zeros((len(ring) + 2 * SMEAR, 2), np.float32)
    for start, middle, end in zip(starts, starts[1:], [*starts[2:], len(ring)]):
        fades = np.linspace(0, 1, middle - start, False), np.linspace(1, 0, end - middle, False)
        heard = np.pad(ring[start:end] * np.concatenate(fades)[:, None], ((SMEAR, SMEAR), (0, 0)))
        size = fft.next_fast_len(len(heard), True)
        spectrum = fft.rfft(heard, size, axis=0)
        hz = fft.rfftfreq(size, 1 / RATE)
        own = gains + steadied(octaves(hz, (np.abs(spectrum) ** 2).sum(1)), usual)
        curve = 10 ** (np.interp(np.log(hz + 1), np.log(list(BALANCE)), own) / 20)
        result[start : start + len(heard)] += fft.irfft(spectrum * curve[:, None], size, axis=0)[: len(heard)]
    return folded(result, len(sound))


def folded(sound, size):
    """What lies before and behind a piece that goes round."""
    result = sound[SMEAR : SMEAR + size]
    result[-SMEAR:] += sound[:SMEAR]
    rest = sound[SMEAR + size :]
    result[: len(rest)] += rest
    return result


def wide(sound, share_of_walls):
    high = around(sound.mean(1), "highpass", LOWEST_AT_SIDES)
    side = sum(share * np.roll(high, round(seconds * RATE)) for seconds, share in SIDES)
    return sound + share_of_walls * np.stack([side, -side], 1)


def close(sound, ratio):
    """What is played softly comes nearer, by so much of what is above the middle level; and the beat pushes the rest aside for a moment: that is what drives."""
    starts = np.arange(0, len(sound), BLOCK)
    levels = 10 * np.log10(np.add.reduceat((sound**2).sum(1), starts) / BLOCK + 1e-7)
    heard = follow(np.concatenate([levels, levels]))[len(levels) :]
    gain = -ratio * np.clip(heard - np.median(heard) + 3, -2, 14)
    gain = ndimage.uniform_filter1d(gain, 3, mode="wrap")
    return sound * 10 ** (np.interp(np.arange(len(sound)), starts + BLOCK / 2, gain, period=len(sound)) / 20)[:, None]


def follow(levels):
    """Rises quickly and falls slowly."""
    up, down = (1 - np.exp(-BLOCK / RATE / seconds) for seconds in (ATTACK, RELEASE))
    result, last = np.empty_like(levels), levels[0]
    for i, level in enumerate(levels):
        last += (level - last) * (up if level > last else down)
        result[i] = last
    return result


def tinted(sound, timbre):
    """Goes round without a seam, as the sound does."""
    spectrum = fft.rfft(sound, axis=0)
    gains = timbre.at(fft.rfftfreq(len(sound), 1 / RATE) + 1)
    return fft.irfft(spectrum * 10 ** (gains / 20)[:, None], len(sound), axis=0).astype(np.float32)


def left_far(sound, timbre=PLAIN):
    """What is played softly and far away: with air above it, and so that one loudspeaker still plays all of it."""
    sound = with_breath(with_air(sound))
    if timbre != PLAIN:
        sound = tinted(sound, timbre)
    middle, side = sound.mean(1), (sound[:, 0] - sound[:, 1]) / 2
    side = around(side, "highpass", LOWEST_AT_SIDES / 2)
    side *= timbre.width * min(1, 10 ** (WIDEST / 20) * middle.std() / (side.std() + 1e-9))
    return np.stack([middle + side, middle - side], 1)


def with_air(sound):
    """Soft notes have hardly any partials up there: each octave gets some of the one below it."""
    for edge in AIR:
        below = around(sound, "bandpass", (edge / 2, edge))
        partials = around(np.abs(below), "highpass", edge)
        missing = below.var() * 10 ** (-FALL / 10) - around(sound, "highpass", edge).var()
        sound = sound + partials * np.sqrt(max(0, missing) / (partials.var() + 1e-12))
    return sound


def with_breath(sound):
    """Breath, bow, nails and sleeves, and the room that answers them: they come and go with the notes, most of all where one
    begins."""
    strength = np.abs(around(sound, "bandpass", MOVING)).max(1)
    strength = ndimage.uniform_filter1d(strength, round(0.02 * RATE), mode="wrap") ** 1.4
    chance = np.random.default_rng(7)
    breath = around(chance.normal(size=sound.shape), "bandpass", BREATHED, 1) * strength[:, None]
    missing = sound.var() * 10 ** (BREATH / 10) - around(sound, "highpass", HIGH).var()
    return sound + breath * np.sqrt(max(0, missing) / (around(breath, "highpass", HIGH).var() + 1e-12))


def with_shine(track, share):
    """A track whose player one hears, not only his instrument. Each by itself, so that his partials are in tune."""
    grip = waves.passing(track, *GRIP, 1)
    partials = waves.passing(np.abs(grip), LIGHT)
    missing = track.var() * 10 ** (share / 10) - waves.passing(track, LIGHT).var()
    return track + partials * min(MOST_SHINE, np.sqrt(max(0, missing) / (partials.var() + 1e-12)))


def with_words(track):
    """A low voice is understood by what it has above its pitch."""
    missing = track.var() * 10 ** (LEAST_SPOKEN / 10) - waves.passing(track, SPOKEN).var()
    if missing <= 0:
        return track
    formant = waves.passing(track, *FORMANT, 1)
    return track + formant * min(MOST_FORMANT, np.sqrt(missing / (formant.var() + 1e-12)))


def with_grit(track, least, band):
    """What is low growls, as strings, lips and skins do that have to be heard."""
    missing = track.var() * 10 ** (least / 10) - waves.passing(track, SPOKEN).var()
    if missing <= 0:
        return track
    low = waves.passing(track.mean(1), None, DEEP)
    power = np.clip(ndimage.uniform_filter1d(low**2, round(GRASP * RATE)), 0, None)
    strength = np.sqrt(power + power.max() / 10000 + 1e-12)
    growl = waves.passing(np.tanh(DRIVE * low / strength + 0.4) * strength, *band)[:, None]
    return track + growl * np.sqrt(missing / (waves.passing(growl, SPOKEN).var() + 1e-12))


def with_front(track):
    """Steps forward, and says where his notes begin."""
    front = waves.passing(track, *FRONT, 1)
    missing = track.var() * 10 ** (LEAST_IN_FRONT / 10) - waves.passing(track, *FRONT).var()
    return track + front * min(MOST_FRONT, np.sqrt(max(0, missing) / (front.var() + 1e-12)))


def presence(track):
    """For each moment how much of him sounds, from 0 to 1."""
    power = ndimage.uniform_filter1d((track**2).sum(1), round(BREATH_OF_BAND * RATE), mode="wrap")
    return np.clip(power / (np.median(power[power > power.max() / 300]) + 1e-12), 0, 1)


def bring_near(sound, timbre=PLAIN):
    near = close(wide(with_overtones(sound), timbre.width), timbre.ratio)
    return balanced(near, timbre)


def lift(sung, band):
    """How many times as loud what is sung has to become, less one, so that a band doesn't cover it."""
    starts = np.arange(0, len(sung), round(LOOK * RATE))
    voices, others = (np.add.reduceat(waves.passing(own.mean(1), *FOLLOWED) ** 2, starts) for own in (sung, band))
    is_heard = voices > voices.max() / 100
    over = np.median(10 * np.log10(voices[is_heard] / (others[is_heard] + 1e-9)))
    return 10 ** (np.clip(OVER_BAND - over, 0, MOST_LIFT) / 20) - 1
