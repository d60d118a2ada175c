#!/usr/bin/python3
"""tools/music/check.py: reads all tunes, and fails when one has wrong notes, can't be sung, or walks as others do.

As a module it also measures what was made, and tells what is wrong with it."""
import collections
import functools
import importlib
import itertools
import re
import sys

import packages  # before those that it installs
import numpy as np

import drums
import loudness
import melodies
import rhythms
import score
from forms import form, rise
from waves import RATE
from piece import BOSS, FIGHT, PIECES, Part, Piece

AFTER_BLOW, RINGING = 0.08, 1 << 16  # seconds, and samples to look at
LEAST_RINGING = 0.02  # of a stroke, after the blow
SPREAD = 1.5  # LU between the loudest and the quietest piece of a kind


MOST_SAME_WAY = 3  # fights that end their second tune alike, or climb back to the first one by the same chords

# Tunes to fight by are to be sung at once. Slow ones may take their time.
FIGHTS = FIGHT, BOSS


def intervals(notes):
    return [b.pitches[0] - a.pitches[0] for a, b in itertools.pairwise(notes)]


def share_of_steps(notes):
    ways = [abs(way) for way in intervals(notes) if way]
    return sum(way <= 2 for way in ways) / max(1, len(ways))


def duet_faults(duet):
    """Two voices neither rub against each other nor run side by side in fifths or octaves, which sounds like one."""
    ways = [(one.pitches[0] - other.pitches[0]) % 12 for one, other in duet]
    for i, (note, _) in enumerate(duet):
        if note.is_strong and ways[i] in (1, 2, 10, 11):
            yield note, "the voices rub"
        if i and ways[i] == ways[i - 1] and ways[i] in (0, 7) and note.pitches != duet[i - 1][0].pitches:
            yield note, "the voices run side by side"


def tune_faults(piece):
    for part in piece.parts:
        for duet in part.duets:
            for note, fault in duet_faults(duet):
                yield f"bar {part.start + int(note.start) + 1}: {fault}"
        for notes in part.tunes + part.lines:
            for note in score.wrong_notes(notes, notes[-1], notes[0]):
                yield f"bar {part.start + int(note.start) + 1}: {note.degree + 1} is not in {note.chord.name}"
            for note in notes if piece.kind in FIGHTS else ():
                for place, chord in score.rubs(note, part.chords):
                    yield f"bar {part.start + int(place) + 1}: {note.degree + 1} is held over {chord.name}"
        for notes in part.tunes:
            pitches = [note.pitches[0] for note in notes]
            if max(pitches) - min(pitches) > 19:
                yield f"from bar {part.start + 1}: nobody can sing {max(pitches) - min(pitches)} semitones"
            if any(abs(way) > 12 for way in intervals(notes)):
                yield f"from bar {part.start + 1}: a leap of more than an octave"
            if piece.kind in FIGHTS and part.bars > piece.phrase and share_of_steps(notes) < 0.25:
                yield f"from bar {part.start + 1}: hardly any steps"


def last_bar(theme):
    """The notes with which its second tune ends."""
    return re.sub("[^^_0-9a-zA-Z]", "", theme.other_tune.split("|")[-1])


def way_back(theme):
    """The chords of its rise, in any key."""
    root = score.Key(theme.key).root
    chords = next((chords for play, _, chords, _ in form(theme) if play is rise), "")
    names = chords.replace(",", " ").split()
    return tuple((note - root) % 12 for name in names for note in score.Chord(name).notes)


def sameness_faults(themes):
    for way, name in (last_bar, "end their second tunes alike"), (way_back, "have the same way back"):
        together = collections.defaultdict(list)
        for piece in themes:
            together[way(piece.theme)].append(piece.name)
        for way, names in together.items():
            if way and len(names) > MOST_SAME_WAY:
                yield f"{', '.join(names)} {name}"


@functools.cache
def is_beside(kit, stroke):
    """Whether it rings on after its blow at a pitch that isn't one of its notes."""
    sound = kit(stroke, None, np.random.default_rng(1))
    rest = sound[round(AFTER_BLOW * RATE) :]
    if (rest**2).sum() < LEAST_RINGING * (sound**2).sum():
        return False
    hz = np.fft.rfftfreq(RINGING, 1 / RATE)[1:]
    power = np.abs(np.fft.rfft(rest, RINGING)[1:]) ** 2
    highest = hz[power.argmax()]
    is_tone = power[np.abs(np.log2(hz / highest)) < 1 / 12].sum() > 0.5 * power.sum()
    pitch = 69 + 12 * np.log2(highest / 440)
    ways = [abs((note - pitch + 6) % 12 - 6) for note in stroke[1:]]
    return is_tone and highest < drums.HIGHEST and min(ways) > 0.4


def drum_faults(piece):
    letters = sorted({stroke[0] for stroke in piece.strokes if is_beside(piece.kit, stroke)})
    if letters:
        yield f"the drums {' '.join(letters)} ring beside their chords"


def seam_faults(sound):
    """Where it goes round, nothing may jump further than it does close by."""
    ring = np.concatenate([sound[-4000:], sound[:4000]])
    jumps = np.abs(np.diff(ring, 2, axis=0)).max(1)
    usual = np.sort(np.delete(jumps, slice(3990, 4010)))[-3]
    if jumps[3990:4010].max() > 1.5 * usual + 0.002:
        yield "it clicks where it goes round"


def sound_faults(sound):
    if np.abs(sound).max() >= 0.999:
        yield "it clips"
    yield from seam_faults(sound)


def course(piece, sound):
    """The loudness of each part."""
    starts = [round(part.start * piece.bar * RATE) for part in piece.parts] + [len(sound)]
    return [loudness.lufs(sound[a:b], RATE) for a, b in itertools.pairwise(starts)]


def read(name):
    """All of a piece but its sound."""
    strokes = set()

    def play(part, instrument, notes, *_, who="held", **__):
        if isinstance(instrument, drums.Kit):
            strokes.update(stroke for note in part.heard(instrument, notes, who) for stroke in note.pitches)

    Part.play = play
    Piece.finish = lambda self, *_, **__: self
    piece = PIECES[name]()
    piece.strokes = strokes
    return piece


def main():
    for pieces in ("bosses", "floors", "places"):
        importlib.import_module(pieces)
    pieces = [read(name) for name in PIECES]
    faults = [f"{piece.name}, {fault}" for piece in pieces for fault in [*tune_faults(piece), *drum_faults(piece)]]
    themes = [piece for piece in pieces if piece.kind in FIGHTS and any(part.tunes for part in piece.parts)]
    faults += melodies.report(themes)
    faults += sameness_faults([piece for piece in themes if piece.theme])
    faults += rhythms.report([rhythms.gait_of(piece) for piece in themes])
    print(*faults, sep="\n")
    sys.exit(bool(faults))


if __name__ == "__main__":
    main()
