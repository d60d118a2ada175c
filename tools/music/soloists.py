"""Those who sing: with one bow or one breath from the first note of a line to its last.

Nothing of a line is put together from single notes. It has a pitch, a strength and a hardness that go their way while it lasts,
and the tone follows them: what is played harder has more partials, and they come after the tone and go before it. So a note
that grows opens, one that is slurred is reached on the way, and none is a copy of another one."""
import dataclasses
import functools
import math

import numpy as np
from scipy import signal

from waves import RATE, ended, noise, of_wood, passing, through

FRAME = 32  # samples, for which pitch, strength and hardness are told
TURN = 8192  # places in one turn of a tone
HARDNESSES, CROWDS = 9, 3  # of which a turn is known, and of partials that flicker by themselves
HIGHEST = 13000  # Hz of a partial

REST = 0.3  # seconds, after which a new line begins
NO_REST = 0.13  # seconds, which nobody hears as a silence if the next note is another one
LONG = 0.6  # seconds: such notes are held on if the next chord has them, too
PLAIN, RANGE = 0.55, 20  # how hard a plain note is played, and how many dB lie between the softest and the hardest
OPENS = 0.018  # seconds, by which partials come late
LATEST = 0.02  # seconds, by which one of several is later than the first
SPREAD = 0.8  # how far from the middle the outer ones of several sit


@dataclasses.dataclass
class Stroke:
    start: float  # in seconds, as is its length
    seconds: float
    pitch: int
    level: float  # in dB
    is_slurred: bool

    @property
    def end(self):
        return self.start + self.seconds


@dataclasses.dataclass(frozen=True)
class Soloist:
    """Partials fall as n ** -falls, but those above a pitch much faster: soft is where they do when it's played softly, hard when
    it's played hard. What is below `bell` doesn't leave the instrument."""

    name: str
    soft: float
    hard: float
    falls: float = 1.0
    steep: float = 3.0
    bell: float = 0.0
    evens: float = 1.0  # how strong even partials are, as long as they lie low
    formants: tuple = ()  # (Hz, octaves, dB) of each
    opened: tuple = ()  # the same when it's played hard, if they move
    body: tuple = ()  # as `through` wants it
    is_wooden: bool = False
    count: int = 1  # of players

    attack: float = 0.04  # in seconds, as all times
    release: float = 0.12
    slide: float = 0.03  # from one slurred note to the next
    dip: float = 2.0  # dB, by which a slur is heard
    binds: float = 0.3  # the share of leaps that are slurred
    tongue: float = 0  # by which a note ends before the next one that isn't slurred
    scoop: float = 20  # cents, from below or above which a note is found
    lips: float = 0  # cents, by which it trembles until it is
    vibrato: float = 15  # cents
    throb: float = 0  # dB, by which strength vibrates along
    rough: float = 0.03  # how uneven the tone is
    grip: float = 0.05  # bow's or breath's noise beside the tone
    bite: float = 0.3  # the same where a note begins
    hiss: tuple = (2200, 9000)  # Hz

    @property
    def __name__(self):
        return self.name

    def play(self, lines, size, side, chance):
        """Each line, a list of strokes, by its share of the players, from left to right."""
        lines = [tied(line) for line in lines] if len(lines) > 1 else lines
        players = math.ceil(self.count / max(1, len(lines)))
        seats = [line for line in lines for _ in range(players)]
        angles = (np.clip(side + np.linspace(-SPREAD, SPREAD, len(seats)), -1, 1) + 1) * np.pi / 4
        is_alone = len(seats) == 1
        result = np.zeros((size, 1 if is_alone else 2), np.float32)
        for line, angle in zip(seats, angles):
            late = 0 if is_alone else chance.uniform(0, LATEST)
            for run in runs(line):
                start = round((run[0].start + late) * RATE)
                sound = self.sing(run, chance)[: size - start]
                result[start : start + len(sound)] += sound[:, None] * (1 if is_alone else (np.cos(angle), np.sin(angle)))
        result = of_wood(result, self.body) if self.is_wooden else through(result, self.body) if self.body else result
        angle = (side + 1) * np.pi / 4
        return result * (np.cos(angle), np.sin(angle)) if is_alone else result / players**0.5

    def sing(self, run, chance):
        run = self.bound(run, chance)
        pitch, strength, biting = self.way(run, chance)
        hardness = PLAIN + 20 * np.log10(strength + 1e-6) / RANGE
        hardness = signal.lfilter(*lagging(OPENS), np.clip(hardness, 0, 1)) + 0.15 * np.minimum(1, biting)
        place = turned(440 * 2 ** ((pitch - 69) / 12), chance.uniform())
        result = self.tone(run, place, np.clip(hardness, 0, 1), chance)
        strength = strength * (1 + self.rough * (1 + 3 * biting) * wander(len(strength), 70, chance))
        hiss = passing(noise(len(place) / RATE, chance)[: len(place)], *self.hiss, 1) * slips()[place]
        return ended(smooth(strength) * (result + smooth(self.grip + self.bite * biting) * hiss))

    def bound(self, run, chance):
        """Whoever goes on to another note doesn't stop before it, and doesn't always begin it anew."""
        result = [dataclasses.replace(note) for note in run]
        for note, following in zip(result, result[1:]):
            way = abs(following.pitch - note.pitch)
            if way and following.start - note.end < NO_REST:
                following.is_slurred |= way < 9 and chance.uniform() < self.binds ** (0.5 if way < 3 else 1)
                lost = 0 if following.is_slurred else self.tongue
                note.seconds = max(0.5 * note.seconds, following.start - note.start - lost)
        return result

    def way(self, run, chance):
        """The pitch, the strength, and how much the bow or the breath bites, for each frame."""
        count = frame(run[-1].end - run[0].start + self.release * 1.3) + 2
        pitch, strength, biting, swing = np.zeros((4, count))
        for i, note in enumerate(run):
            start = frame(note.start - run[0].start)
            end = frame(run[i + 1].start - run[0].start) if i + 1 < len(run) else count
            t = np.arange(end - start) * FRAME / RATE
            last = strength[start - 1] if start else 0
            leaning = 10 ** ((note.level + leant(note.seconds, t, chance)) / 20)
            pitch[start:end] = note.pitch + chance.normal(0, 0.03)
            if note.is_slurred and i:
                slide = self.slide * chance.uniform(0.7, 1.4) * (1 + 0.1 * abs(run[i - 1].pitch - note.pitch))
                rest = np.clip(1 - t / min(slide, 0.5 * note.seconds), 0, 1)
                pitch[start:end] += (run[i - 1].pitch - note.pitch) * rest * rest * (3 - 2 * rest)
                leaning *= 10 ** (-self.dip * np.exp(-(((t - slide / 2) / 0.02) ** 2)) / 20)
                leaning += (last - leaning[:1]) * np.exp(-t / 0.02)
                biting[start:end] = 0.15 * np.exp(-t / 0.03)
            else:
                lost = self.scoop * chance.normal(0.7, 0.5) * np.exp(-t / 0.03)
                lost = lost + self.lips * wander(len(t), 60, chance) * np.exp(-t / 0.045)
                pitch[start:end] -= lost / 100
                attack = self.attack * chance.uniform(0.8, 1.25) * 10 ** (-note.level / 40)
                leaning *= 1 - np.exp(-((t / attack) ** 1.5) * 2)
                leaning = np.maximum(leaning, last * np.exp(-t / 0.014))
                biting[start:end] = chance.uniform(0.7, 1.2) * np.exp(-t / 0.032)
            strength[start:end] = leaning * np.exp(-5 * np.clip(t - note.seconds, 0, None) / self.release)
            begin = chance.uniform(0.14, 0.3) * (0.4 if note.is_slurred else 1)
            swing[start:end] = chance.uniform(0.7, 1.2) * np.clip((t - begin) / 0.4, 0, 1) * min(1, 2 * note.seconds)
        swing = signal.lfilter(*lagging(0.04), swing) * np.sin(np.cumsum(self.pace(count, chance)))
        pitch += (self.vibrato * swing + 2.5 * wander(count, 0.8, chance) + 2 * wander(count, 12, chance)) / 100
        return pitch, strength * 10 ** (self.throb * swing / 20), biting

    def pace(self, count, chance):
        """Of the vibrato, which is never even."""
        return (chance.uniform(5, 5.8) + 0.45 * wander(count, 1.5, chance)) * 2 * np.pi * FRAME / RATE

    def tone(self, run, place, hardness, chance):
        level = smooth(hardness) * (HARDNESSES - 1.001)
        below = level.astype(np.int32)
        share = (level - below).astype(np.float32)
        below = below * TURN + place
        flicker = [smooth(1 + 0.16 * wander(len(hardness), 9, chance)) for _ in range(CROWDS)]
        result = np.zeros(len(place), np.float32)
        starts = [frame(note.start - run[0].start) * FRAME for note in run] + [len(place)]
        fade = 20 * FRAME
        for i, (note, start, end) in enumerate(zip(run, starts, starts[1:])):
            result[start:end] = self.read(note.pitch, slice(start, end), below, share, flicker)
            if i:  # the last note's partials give way to these
                over = slice(start, min(end, start + fade))
                there = np.linspace(0, 1, over.stop - start, dtype=np.float32)
                before = self.read(run[i - 1].pitch, over, below, share, flicker)
                result[over] = before + there * (result[over] - before)
        return result

    def read(self, pitch, part, below, share, flicker):
        at, share = below[part], share[part]
        result = 0
        for turn, own in zip(self.turns(pitch), flicker):
            soft = turn[at]
            result = result + own[part] * (soft + share * (turn[at + TURN] - soft))
        return result

    @functools.cache
    def turns(self, pitch):
        """For each crowd of partials one turn, from the softest to the hardest."""
        hz = 440 * 2 ** ((pitch - 69) / 12)
        numbers = np.arange(1, max(2, min(TURN // 8, int(HIGHEST / hz) + 1)))
        heard = numbers * hz
        strengths = numbers**-self.falls / np.sqrt(1 + (self.bell / heard) ** 2)
        strengths *= np.where(numbers % 2, 1, self.evens + (1 - self.evens) * np.clip(heard / 3000, 0, 1))
        closed, opened = (coloured(heard, formants) for formants in (self.formants, self.opened or self.formants))
        result = np.zeros((CROWDS, HARDNESSES, TURN), np.float32)
        for i, hardness in enumerate(np.linspace(0, 1, HARDNESSES)):
            edge = self.soft * (self.hard / self.soft) ** hardness
            own = strengths / (1 + (heard / max(edge, 0.8 * hz)) ** self.steep)
            own *= closed + hardness * (opened - closed)
            own /= np.sqrt((own**2).sum())
            for crowd in range(CROWDS):
                spectrum = np.zeros(TURN // 2 + 1, complex)
                spectrum[numbers] = -0.5j * TURN * own * (numbers % CROWDS == crowd)
                result[crowd, i] = np.fft.irfft(spectrum)
        return result.reshape(CROWDS, -1)


def coloured(hz, formants):
    return 10 ** (sum((gain * np.exp(-((np.log2(hz / at) / octaves) ** 2)) for at, octaves, gain in formants), 0 * hz) / 20)


def tied(line):
    """Whoever has the same note in the next chord holds it."""
    result = []
    for note in line:
        last = result[-1] if result else None
        if last and last.pitch == note.pitch and last.seconds > LONG and note.start - last.end < 0.1:
            last.seconds = note.end - last.start
        else:
            result.append(note)
    return result


def runs(line):
    run = []
    for note in line:
        if run and note.start - run[-1].end > REST:
            yield run
            run = []
        run.append(note)
    if run:
        yield run


def frame(seconds):
    return round(seconds * RATE / FRAME)


def leant(seconds, t, chance):
    """In dB: one leans on a note, lets go and swells towards the next one, the more the longer it lasts."""
    if seconds < 0.2:
        return -3 * t / 0.2
    places = 0, min(0.14, 0.3 * seconds), chance.uniform(0.5, 0.75) * seconds, seconds
    levels = chance.uniform(0, 1.5), chance.uniform(-3, -1.5), chance.uniform(0.5, 2.5), chance.uniform(-4, -1.5)
    return np.interp(t, places, levels) * min(1.5, 0.5 + seconds)


def wander(count, hz, chance):
    """Goes about, so many times a second."""
    steps = np.arange(count) * FRAME / RATE * hz
    return np.interp(steps, np.arange(int(count * FRAME / RATE * hz) + 2), chance.normal(size=int(count * FRAME / RATE * hz) + 2))


def lagging(seconds):
    keeps = math.exp(-FRAME / RATE / seconds)
    return [1 - keeps], [1, -keeps]


RAMP = np.arange(FRAME, dtype=np.float32) / FRAME


def smooth(frames):
    """From frames to samples."""
    frames = frames.astype(np.float32)
    return (frames[:-1, None] + np.diff(frames)[:, None] * RAMP).ravel()


def turned(hz, start):
    """The place in its turn that a tone of so many Hz has reached at each sample. Whole turns are lost on the way."""
    steps = (smooth(hz) * np.float32(2**32 / RATE)).astype(np.uint32)
    steps[0] = start * 2**32
    return (np.cumsum(steps, dtype=np.uint32) // np.uint32(2**32 // TURN)).astype(np.int32)


@functools.cache
def slips():
    """A string slips once in each turn, and a reed opens once: most of the noise is heard there."""
    return (0.3 + 1.4 * (0.5 + 0.5 * np.cos(2 * np.pi * np.arange(TURN) / TURN)) ** 3).astype(np.float32)
