"""Reads music as it is written in this folder.

Each character of a line is a step of its bar, and | divides bars: "1--23---" has eight steps. "-" holds the note before
and "." is silence. What else stands there depends on who plays:

- A tune has degrees of its key: 1 to 7, A to G an octave lower and a to g an octave higher. A note that the bar's chord
  alters is altered: in D minor, 7 is c, but c sharp over A7. "^" before a note raises it and "_" lowers it.
- Chords have x for all of their notes, or 1 to 6 for one of them, from below.
- Basses have notes of the chord: 1 the lowest, 2 about a third above it, 3 about a fifth, 4 the octave, 0 as 3, but below;
  n is the step that leads to the next chord.
- Drums have letters, see DRUMS in drums.py.

A tune's notes are sung to the rhythms of its gait, see Gait.

Lines, and lists of chords, are repeated as often as needed. A chord stands for a bar, or some joined by commas share one.
"Dm/F" is D minor over an F in the bass.
"""
import collections
import dataclasses
import itertools
import math
import re

LETTERS = "cdefgab"
STEPS = (0, 2, 4, 5, 7, 9, 11)
CHORDS = {
    "": (0, 4, 7),
    "m": (0, 3, 7),
    "7": (0, 4, 7, 10),
    "m7": (0, 3, 7, 10),
    "maj7": (0, 4, 7, 11),
    "6": (0, 4, 7, 9),
    "m6": (0, 3, 7, 9),
    "sus": (0, 5, 7),
    "7sus": (0, 5, 7, 10),
    "dim": (0, 3, 6),
    "dim7": (0, 3, 6, 9),
    "m7b5": (0, 3, 6, 10),
    "aug": (0, 4, 8),
    "5": (0, 7),
}
# Which letters above the root they have, where these aren't thirds.
LETTERS_OF = {"sus": (0, 3, 4), "7sus": (0, 3, 4, 6), "5": (0, 4), "6": (0, 2, 4, 5), "m6": (0, 2, 4, 5)}
LONG = 0.26  # of a bar: what passes on a strong beat takes one at most
RUBBING = 0.13  # of a bar: nor does anybody hold a note for longer against a new chord that it rubs with
DWELLING = 0.34  # of a bar: nobody stays so long on what isn't his chord's
MODES = {
    "major": (0, 2, 4, 5, 7, 9, 11),
    "minor": (0, 2, 3, 5, 7, 8, 10),
    "dorian": (0, 2, 3, 5, 7, 9, 10),
    "phrygian": (0, 1, 3, 5, 7, 8, 10),
}


def hz(pitch):
    """Of a number of semitones, of which a4 is 69."""
    return 440 * 2 ** ((pitch - 69) / 12)


def read_name(name):
    """Letter's number and pitch of "f#", "bb" or "c"."""
    letter = LETTERS.index(name[0].lower())
    return letter, STEPS[letter] + name[1:].count("#") - name[1:].count("b")


class Chord:
    def __init__(self, name):
        self.name = name
        name, _, bass = name.partition("/")
        size = 2 if name[1:2] in ("#", "b") else 1
        self.letter, self.root = read_name(name[:size])
        self.bass = read_name(bass)[1] if bass else self.root
        self.kind = kind = name[size:]
        self.is_coloured = kind not in ("", "m") or self.bass != self.root
        self.notes = [(self.root + step) % 12 for step in CHORDS[kind]]
        letters = LETTERS_OF.get(kind, (0, 2, 4, 6))
        self.by_letter = {(self.letter + up) % 7: note for up, note in zip(letters, self.notes)}

    def on_root(self):
        return Chord(self.name.partition("/")[0])

    def above_bass(self, semitones):
        """How far up its note is that lies nearest to there."""
        return min(((note - self.bass) % 12 for note in self.notes), key=lambda way: abs(way - semitones))


class Key:
    """Such as "D minor". Its middle tonic lies between f4 and e5."""

    def __init__(self, name):
        tonic, mode = name.split()
        self.name = name
        self.mode = mode
        self.letter, self.root = read_name(tonic)
        self.steps = MODES[mode]

    def note(self, letter):
        return self.root + self.steps[(letter - self.letter) % 7]

    def pitch(self, degree, chord=None):
        """Degree 0 is the middle tonic, 7 the one above."""
        octave, step = divmod(degree, 7)
        middle = 60 + self.root % 12 + (12 if self.root % 12 < 5 else 0)
        plain = middle + self.steps[step]
        altered = chord.by_letter.get((self.letter + step) % 7, plain) if chord else plain
        return plain + (altered - plain + 6) % 12 - 6 + 12 * octave


@dataclasses.dataclass
class Note:
    start: float  # in bars, as is the duration
    duration: float
    pitches: list  # or a drum's letter
    degree: int = None  # in a tune
    chord: Chord = None
    is_strong: bool = False
    bar_chords: list = None  # all of its bar
    growth: float = 0  # of a fill's strokes, in LU beside the beat


def in_other_mode(text, key, other):
    """The chords of the same degrees in a key on the same tonic, so that a tune in degrees fits both."""

    def change(text):
        chord, bass = Chord(text), text.partition("/")[2]
        root = name_of(chord.letter, other.note(chord.letter))
        changed = root + kind_in(other, chord)
        if not bass:
            return changed
        letter = read_name(bass)[0]
        return f"{changed}/{name_of(letter, Chord(changed).by_letter.get(letter, other.note(letter)))}"

    return " ".join(",".join(map(change, bar.split(","))) for bar in text.split())


def kind_in(key, chord):
    """What a chord on its letter is in that key. The fifth always leads home."""
    degree = (chord.letter - key.letter) % 7
    if "sus" in chord.kind or degree == 4 and chord.kind in ("", "7"):
        return chord.kind
    steps = tuple(key.pitch(degree + up) - key.pitch(degree) for up in (0, 2, 4, 6)[: len(chord.notes)])
    return next(kind for kind, notes in CHORDS.items() if notes == steps)


def name_of(letter, note):
    raised = (note - STEPS[letter] + 6) % 12 - 6
    return LETTERS[letter].upper() + "#" * raised + "b" * -raised


def read_chords(text, bars):
    """For each bar one chord, or a pair."""
    names = text.split()
    return [[Chord(name) for name in names[bar % len(names)].split(",")] for bar in range(bars)]


def steps(line, bars):
    """(bar, place in it, length of a step, character) for each step."""
    written = ["".join(bar.split()) for bar in line.strip("| \n").split("|")]
    for bar in range(bars):
        marks, waiting = [], ""
        for mark in written[bar % len(written)]:
            if mark in "^_":
                waiting = mark
            else:
                marks.append(waiting + mark)
                waiting = ""
        for i, mark in enumerate(marks):
            yield bar, i / len(marks), 1 / len(marks), mark


def read(line, bars, chords, pitches, beats=4, restrikes=True):
    """pitches(mark, chord, next chord) tells the notes of a mark. Notes that are held begin anew when the chord changes,
    unless they are a tune's."""
    notes, last, last_mark = [], None, None
    for bar, place, length, mark in steps(line, bars):
        pair = chords[bar % len(chords)]
        chord = pair[int(place * len(pair) + 1e-6)]
        if mark == ".":
            last = None
        elif mark == "-":
            if last is None:
                continue
            if restrikes and last.chord.name != chord.name:
                last = dataclasses.replace(last, start=bar + place, duration=length, chord=chord)
                last.pitches = pitches(last_mark, chord, chord)
                notes.append(last)
            else:
                last.duration += length
        else:
            last_mark = mark
            following = pair[-1] if chord is not pair[-1] else chords[(bar + 1) % len(chords)][0]
            found = pitches(mark, chord, following)
            last = Note(bar + place, length, found, chord=chord, bar_chords=pair)
            last.is_strong = abs(place * 2 - round(place * 2)) < 1e-6 if beats % 2 == 0 else place == 0
            notes.append(last)
    return notes


def degree_of(mark):
    mark = mark[-1]
    return int(mark) - 1 if mark.isdigit() else ord(mark) - ord("a") + 7 if mark.islower() else ord(mark) - ord("A") - 7


def read_tune(line, bars, chords, key, beats=4, octave=0):
    def pitches(mark, chord, _):
        change = {"^": 1, "_": -1}.get(mark[0], 0)
        return [key.pitch(degree_of(mark), None if change else chord) + change + 12 * octave]

    notes = read(line, bars, chords, pitches, beats, restrikes=False)
    marks = [mark for _, _, _, mark in steps(line, bars) if mark not in "-."]
    for note, mark in zip(notes, marks):
        note.degree = degree_of(mark)
    return notes


class Gait:
    """How a tune walks: rhythms for its bars, some for each number of notes that a bar has.

    In "x--r..x-" an x is the bar's next note and r the same note once more; "-" holds it and "." is silence. A rhythm
    that begins with "-" holds the last bar's note, as long as the chord allows it. What stands before ">" is sung before
    the bar begins. Bars with as many notes take turns with their rhythms, so that three make phrases of three bars; but a bar
    that comes back keeps the one it had, and none is taken that would dwell on a wrong note, if another doesn't."""

    def __init__(self, text):
        self.rhythms = collections.defaultdict(list)
        for rhythm in text.split():
            if len(rhythm.split(">")[-1]) not in (6, 7, 8, 10, 12, 14, 16, 20):
                raise ValueError(f"{rhythm} is no whole bar")
            self.rhythms[rhythm.count("x")].append(rhythm)

    def walk(self, notes, beats):
        bars = [list(own) for _, own in itertools.groupby(notes, key=lambda note: int(note.start + 1e-6))]
        result, known = [], {}
        for own, following in itertools.zip_longest(bars, bars[1:]):
            bar, last = int(own[0].start + 1e-6), result[-1] if result else None
            way = tuple(note.degree for note in own)
            if rhythm := self.choose(own, bar, last, following and following[0], beats, known.get(way)):
                known.setdefault(way, rhythm)
                own = sung(own, rhythm, bar, last, beats)
                hold_over(last, rhythm, bar, own[0].chord)
            if last:
                last.duration = min(last.duration, own[0].start - last.start)
            result += own
        return result

    def choose(self, notes, bar, last, following, beats, known):
        choices = self.rhythms.get(len(notes))
        if not choices:
            return None
        turn = choices.index(known) if known else bar % 8 % len(choices)

        def faults(rhythm):
            walked = sung(notes, rhythm, bar, last, beats)
            return len(list(wrong_notes(walked, last, following))), sum(map(is_beside, walked))

        return min(choices[turn:] + choices[:turn], key=faults)


def is_in_chord(note):
    return note.pitches[0] % 12 in note.chord.notes


def is_beside(note):
    """Whether one hears for long that it isn't its chord's."""
    return note.duration > DWELLING and not is_in_chord(note)


def wrong_notes(notes, before=None, after=None):
    """What sounds on a strong beat belongs to the chord, or moves on by step to what does."""
    for before, note, after in zip([before, *notes], notes, [*notes[1:], after]):
        if not note.is_strong or is_in_chord(note):
            continue
        is_leaning = after and abs(after.pitches[0] - note.pitches[0]) <= 2 and is_in_chord(after)
        is_passing = before and after and all(0 < abs(n.pitches[0] - note.pitches[0]) <= 2 for n in (before, after))
        if note.duration > LONG or not (is_leaning or is_passing):
            yield note


def sung(notes, rhythm, bar, last, beats):
    """A bar's notes in a new rhythm, after the last one of the bar before."""
    before, _, within = rhythm.rpartition(">")
    step, waiting, result = 1 / len(within), iter(notes), []
    for stroke in re.finditer("[xr]-*", before + within):
        note = next(waiting) if stroke[0][0] == "x" else result[-1]
        start = bar + (stroke.start() - len(before)) * step
        result.append(dataclasses.replace(note, start=start, duration=len(stroke[0]) * step))
    first, end = result[0], result[-1].start + result[-1].duration
    if first.start < bar and (not last or last.start + step > first.start):  # No room before the bar.
        first.start, first.duration = bar, first.start + first.duration - bar
    if rhythm[-1] == "-":  # Silent bars may hold it on.
        result[-1].duration += max(0, notes[-1].start + notes[-1].duration - end)
    for note in result:
        note.is_strong = is_strong(note, beats)
        middle = min(max(0, note.start + note.duration / 2 - bar), 1 - 1e-6)
        note.chord = note.bar_chords[int(middle * len(note.bar_chords))]
    return result


def rubs(note, chords):
    """The moments at which a chord comes that it can't be held over, and how long it would be."""
    end = note.start + note.duration
    for bar in range(int(note.start), math.ceil(end - 1e-6)):
        pair = chords[bar % len(chords)]
        for i, chord in enumerate(pair):
            start, until = bar + i / len(pair), min(end, bar + (i + 1) / len(pair))
            if start > note.start + 1e-6 and until - start > RUBBING and not belongs(note, chord):
                yield start, chord


def belongs(note, chord):
    """Whether it is the chord's, or at least doesn't lie a semitone beside one of its notes or its bass."""
    return note.pitches[0] % 12 in chord.notes or all(
        (note.pitches[0] - other) % 12 not in (1, 11) for other in [chord.bass, *chord.notes]
    )


def resolved(notes, chords, key):
    """Whoever holds a note until it rubs against a new chord, steps to one that is the chord's."""
    result, waiting = [], notes[::-1]
    while waiting:
        note = waiting.pop()
        result.append(note)
        at, chord = next(rubs(note, chords), (None, None))
        if chord is None:
            continue
        octave = round((note.pitches[0] - key.pitch(note.degree, note.chord)) / 12) * 12
        steps = [
            (degree, key.pitch(degree, chord) + octave) for degree in (note.degree - 1, note.degree + 1, note.degree)
        ]
        degree, pitch = next(step for step in steps if step[1] % 12 in chord.notes)
        rest = note.start + note.duration - at
        note.duration = at - note.start
        waiting.append(dataclasses.replace(note, start=at, duration=rest, pitches=[pitch], degree=degree, chord=chord))
    return result


def hold_over(last, rhythm, bar, chord):
    """Ties the last bar's note to the beginning of this one."""
    held = len(rhythm) - len(rhythm.lstrip("-"))
    if held and last and last.start + last.duration > bar - 1e-6 and last.pitches[0] % 12 in chord.notes:
        last.duration = bar + held / len(rhythm) - last.start


def is_strong(note, beats):
    """Whether it sounds on the first beat or in the bar's middle, from there or from shortly before."""
    halves = 2 if beats % 2 == 0 else 1
    beat = math.ceil(note.start * halves - 1e-6) / halves
    return beat - note.start < 0.13 and beat < note.start + note.duration - 1e-6


def in_octave(notes, octave):
    """The same notes, so many octaves higher."""
    return [dataclasses.replace(note, pitches=[pitch + 12 * octave for pitch in note.pitches]) for note in notes]


def second_voice(tune, key, octave=0):
    """Sings along below: thirds, and sixths or fourths where the chord asks for them. Never fifths or octaves, which would
    sound like one voice."""
    result = []
    for note in tune:
        choices = [key.pitch(note.degree - down, note.chord) + 12 * octave for down in (2, 5, 3)]
        fitting = [pitch for pitch in choices if pitch % 12 in note.chord.notes]
        pitch = fitting[0] if fitting and (note.is_strong or note.duration >= 0.25) else choices[0]
        result.append(dataclasses.replace(note, pitches=[pitch]))
    return result


def backwards(line):
    """The same notes and lengths, from the end to the beginning."""
    written = line.strip("| \n").split("|")
    result = []
    for bar in reversed(written):
        words = []
        for mark in "".join(bar.split()):
            if mark == "-" and words:
                words[-1] += mark
            else:
                words.append(mark)
        result.append("".join(reversed(words)))
    return "|".join(result)


class Voicing:
    """Lays chords so that each hand moves as little as it can."""

    def __init__(self, centre=60):
        self.centre = centre
        self.last = [centre - 5, centre, centre + 5]

    def notes(self, chord):
        wanted = [chord.notes[0], *chord.notes[-2:]] if len(chord.notes) > 3 else chord.notes
        # Of four notes the fifth is missed least.
        if len(chord.notes) > 3:
            wanted = [chord.notes[0], chord.notes[1], chord.notes[3]]
        best = None
        for order in itertools.permutations(wanted):
            low = self.centre - 9 + (order[0] - (self.centre - 9)) % 12
            for bottom in (low, low + 12):
                laid = [bottom]
                for note in order[1:]:
                    laid.append(laid[-1] + 1 + (note - laid[-1] - 1) % 12)
                way = sum(abs(a - b) for a, b in zip(laid, self.last)) + 0.6 * abs(sum(laid) / len(laid) - self.centre)
                if laid[-1] - laid[0] < 16 and (best is None or way < best[0]):
                    best = way, laid
        self.last = best[1]
        return best[1]


def read_harmony(line, bars, chords, beats=4, octave=0):
    voicing, laid = Voicing(), {}

    def pitches(mark, chord, _):
        if chord.name not in laid:
            laid[chord.name] = voicing.notes(chord)
        notes = [pitch + 12 * octave for pitch in laid[chord.name]]
        if mark == "x":
            return notes
        up, index = divmod(int(mark) - 1, len(notes))
        return [notes[index] + 12 * up]

    return read(line, bars, chords, pitches, beats)


def read_bass(line, bars, chords, key, beats=4, octave=0):
    def low(note):
        """Between e2 and e flat 3."""
        return 40 + (note - 40) % 12 + 12 * octave

    def pitches(mark, chord, following):
        lowest = low(chord.bass)
        if mark == "n":
            scale = {(key.root + step) % 12 for step in key.steps}
            aim = low(following.bass)
            way = -1 if lowest < aim or (lowest == aim) else 1
            return [next(aim + way * size for size in (1, 2) if (aim + way * size) % 12 in scale or size == 2)]
        fifth = chord.above_bass(7)
        return [lowest + {"0": fifth - 12, "1": 0, "2": chord.above_bass(3.5), "3": fifth, "4": 12}[mark]]

    return read(line, bars, chords, pitches, beats)


def read_drums(line, bars, chords, beats=4):
    return read(line, bars, chords, lambda mark, *_: mark, beats, restrikes=False)
