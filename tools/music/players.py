"""How people play what is written: louder and softer, early and late, slurred and struck."""
import dataclasses

import numpy as np

import waves
from waves import RATE

# They can begin a note without beginning anew.
BREATH_OR_BOW = "accordion calliope gurdy harmonium lead mute organ overdrive voder".split()


# Whose chords are strummed or rolled, and how many seconds lie between two of their notes. All others are nearly together.
ROLLED = {"harp": 0.026, "guitar": 0.013, "mandolin": 0.009, "harpsichord": 0.006, "piano": 0.005, "glass": 0.008}
TOGETHER = 0.002

BRIGHT = 2200  # Hz, above which one hears how hard a note is played
SLIDE = 0.6  # of the way between two slurred notes


@dataclasses.dataclass
class Touch:
    level: float  # in LU
    late: float  # in seconds
    length: float  # the share of the written one that sounds
    is_slurred: bool = False
    slide: float = 0  # semitones, from where it is reached

    edge: float = 0  # how much brighter than plain it is

    def of(self, take):
        """What is played harder is not only louder, but brighter. No two notes are struck quite alike."""
        sound, high = take
        return (sound + self.edge * high) * 10 ** (self.level / 20)


def touches(notes, beats, chance, swell, is_drums):
    """For each note. A phrase swells by so many LU towards its highest note, and dies away; whoever is late stays so for a
    while."""
    if is_drums:
        return drum_touches(notes, beats, chance)
    result, drift, is_slurred, last = [], 0.0, False, None
    for phrase in phrases(notes):
        top = highest(phrase)
        for i, note in enumerate(phrase):
            following = phrase[i + 1] if i + 1 < len(phrase) else None
            way = (i + 1) / (top + 1) if i < top else 1 - 0.8 * (i - top) / (len(phrase) - top)
            arch = np.sin(np.pi / 2 * way) - 0.7
            drift = 0.75 * drift + chance.normal(0, 0.0025)
            length = length_of(note, following)
            late = np.clip(drift + chance.normal(0, 0.0015), -0.012, 0.014)
            level = accent(note, beats) + swell * arch + chance.normal(0, 0.6)
            slide = SLIDE * (last - note.pitches[0]) if is_slurred else 0
            result.append(Touch(level, late, length, is_slurred, slide, edge_of(level, chance)))
            is_slurred, last = length > 1, note.pitches[0]
    return result


def edge_of(level, chance):
    return np.clip(0.16 * level + chance.normal(0, 0.1), -0.6, 0.7)


def highest(phrase):
    """The last of its highest notes, but for its end."""
    return max(range(max(1, len(phrase) - 1)), key=lambda i: (max(phrase[i].pitches), i))


def phrases(notes):
    """They end with a rest or a long note."""
    phrase = []
    for note in notes:
        if phrase:
            end = phrase[-1].start + phrase[-1].duration
            if note.start - end > 0.1 or phrase[-1].duration > 0.6 or len(phrase) > 24:
                yield phrase
                phrase = []
        phrase.append(note)
    if phrase:
        yield phrase


def length_of(note, following):
    """Steps are slurred, leaps are not, and what is struck again needs air before it."""
    if note.duration > 0.45:
        return 0.97
    if not following or following.start - note.start - note.duration > 1e-3:
        return 0.85
    way = abs(following.pitches[0] - note.pitches[0]) if len(note.pitches) == 1 else 0
    return 1.04 if 0 < way <= 2 else 0.85 if way else 0.62


def accent(note, beats):
    """Beats carry, what falls between them is light, but what anticipates a beat and is held over it is the strongest."""
    place = note.start * beats % 1
    if min(place, 1 - place) < 1e-3:
        return 1.3 if abs(note.start - round(note.start)) < 1e-3 else 0.3
    if note.duration * beats > 1 - place + 0.2:
        return 1.7
    return -0.9 if abs(place - 0.5) < 1e-3 else -1.6


def drum_touches(notes, beats, chance):
    """Strokes between the beats are ghosts of those on them, but for those of a fill, which grows."""
    result = []
    for note in notes:
        level = note.growth or 1.2 * accent(dataclasses.replace(note, duration=0), beats)
        level += chance.normal(0, 0.9)
        result.append(Touch(level, chance.normal(0, 0.003), 1, edge=edge_of(level, chance)))
    return result


def rolled(instrument, note, beats, chance):
    """Each of its pitches, and how much later it sounds: a hand falls from the lowest to the highest, and returns between beats."""
    is_return = 0.01 < note.start * beats % 1 < 0.99
    gap = ROLLED.get(instrument.__name__, TOGETHER) * chance.uniform(0.6, 1.5)
    return [(pitch, i * gap) for i, pitch in enumerate(sorted(note.pitches, reverse=is_return))]


def take(instrument, note, seconds, touch, chance):
    """A sound, and what of it is heard more when it is played harder."""
    result = instrument(note, seconds, chance)
    if instrument.__name__ in BREATH_OR_BOW:
        result = shaped(result, seconds, chance)
        if touch.is_slurred:
            result = without_beginning(slid(result, touch.slide))
        else:
            size = round((0.002 + chance.uniform(0, 0.014)) * RATE)
            result = np.concatenate([(result[:size].T * np.linspace(0, 1, size)).T, result[size:]])
    return result, waves.passing(result, BRIGHT, None, 1)


def shaped(sound, seconds, chance):
    """A breath or a bow leans on its note, lets go, and swells towards the next one; what is above 1.8 kHz does so twice."""
    if seconds < 0.2:
        return sound
    places = 0, min(0.14, 0.3 * seconds), chance.uniform(0.5, 0.75) * seconds, seconds
    sizes = 1 + chance.uniform(0, 0.2), chance.uniform(0.72, 0.88), chance.uniform(0.98, 1.2), chance.uniform(0.7, 0.85)
    shape = np.interp(np.arange(len(sound)) / RATE, places, sizes)
    return ((sound + (waves.passing(sound, 1800, None, 1).T * (shape - 1)).T).T * shape).T


def slid(sound, semitones):
    """A finger that comes from the last note is heard on its way."""
    size = round(0.12 * RATE)
    if not semitones or len(sound) < 2 * size:
        return sound
    places = np.cumsum(2 ** (semitones * np.exp(-np.arange(size) / RATE / 0.02) / 12))
    end = round(places[-1])
    places *= end / places[-1]
    start = [np.interp(places, np.arange(end + 1), channel[: end + 1]) for channel in np.atleast_2d(sound.T)]
    return np.concatenate([np.array(start).T if sound.ndim > 1 else start[0], sound[end + 1 :]])


def without_beginning(sound):
    size = min(len(sound), round(0.035 * RATE))
    return np.concatenate([(sound[:size].T * np.linspace(0.1, 1, size)).T, sound[size:]])
