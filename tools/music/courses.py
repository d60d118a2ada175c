"""What happens in a tune of a fight, from its first bar to its last: who plays when, how loudly, and who falls silent. It is
what a player would tell a friend: "the one where everything stops before the bell".

Each line of a course has 16 marks, four for each quarter of the tune. A mark is a bar, or two of a waltz; where a quarter has
fewer bars or more, its first and its last mark stay where they are. 9 is as loud as written, each number below it a little
softer, and "." is silence."""
import dataclasses
import itertools

import numpy as np

STEP = 1.5  # LU between two numbers
UPBEAT = 0.126  # bars, by which a tune may come before its bar
LEAST_AT_END = 7  # what nobody falls below in the full end of a fight
VOICES = "tune", "second", "reply", "above"


@dataclasses.dataclass(frozen=True)
class Course:
    band: str  # all that have no line of their own
    tune: str = None
    second: str = None
    reply: str = "." * 16  # whoever takes the tune out of the leader's mouth
    held: str = None
    chords: str = None
    bass: str = None
    drums: str = None
    colour: str = None
    pace: str = "=" * 16  # "/" for half as fast and "*" for twice as fast, by drums and bass

    def marks(self, who):
        if who == "above":  # with the tune, wherever all play
            is_full = (mark >= str(LEAST_AT_END) for mark in self.marks("band"))
            return "".join(mark if full else "." for mark, full in zip(self.marks("tune"), is_full))
        return "".join((getattr(self, who, None) or self.band).split())

    def by_bars(self, marks, bars):
        if len(marks) == bars:
            return marks
        if len(marks) != 16:
            raise ValueError(f"{marks} are {len(marks)} marks")
        result = ""
        for i, (start, end) in enumerate(itertools.pairwise(round(bars * part / 4) for part in range(5))):
            last = max(1, end - start - 1)
            result += "".join(marks[4 * i + round(3 * bar / last)] for bar in range(end - start))
        return result

    def played(self, who, notes, bars):
        """What is left of these notes. Whoever falls silent ends his note there."""
        marks = self.by_bars(self.marks(who), bars)
        upbeat = UPBEAT if who in VOICES else 0
        result = []
        for note in self.paced(who, notes, bars):
            place = int(note.start + upbeat + 1e-6) % bars
            if marks[place] != ".":
                silence = marks.find(".", place)
                end = silence if silence > 0 else bars + note.duration
                result.append(dataclasses.replace(note, duration=min(note.duration, max(0.05, end - note.start))))
        return result

    def paced(self, who, notes, bars):
        if who not in ("drums", "bass"):
            return notes
        marks, result = self.by_bars(self.marks("pace"), bars), []
        change = {"drums": {"/": slow_strokes, "*": quick_strokes}, "bass": {"/": slow_steps, "*": quick_steps}}[who]
        for note in notes:
            mark = marks[int(note.start + 1e-6) % bars]
            result += change[mark](note) if mark in change else [note]
        return result

    def levels(self, who, bars, count):
        """In LU, for each of so many moments."""
        levels, last = [], 0
        for mark in self.by_bars(self.marks(who), bars):
            last = last if mark == "." else (int(mark) - 9) * STEP
            levels.append(last)
        return np.array(levels, np.float32)[np.linspace(0, bars, count, endpoint=False).astype(int)]

    def at_end(self):
        """With all that there is: only what silences everybody is left of its silences."""
        lines = {who: self.marks(who) for who in ("band", "tune", "second", "held", "chords", "bass", "drums")}
        stops = [all(line[i] == "." for line in lines.values()) for i in range(16)]

        def fuller(line):
            marks = (str(max(LEAST_AT_END, int("0" + mark.strip(".")))) for mark in line)
            return "".join("." if is_stop else mark for is_stop, mark in zip(stops, marks))

        return dataclasses.replace(self, **{who: fuller(line) for who, line in lines.items()})


def at(note, start, share):
    return dataclasses.replace(note, start=start, duration=note.duration * share)


def slow_strokes(note):
    """A bar's strokes take two."""
    bar, place = divmod(note.start + 1e-6, 1)
    return [] if bar % 2 else [at(note, bar + 2 * place, 2)]


def quick_strokes(note):
    """Those on the eighths, twice a bar."""
    bar, place = divmod(note.start + 1e-6, 1)
    is_between = all(abs(place * steps - round(place * steps)) > 0.01 for steps in (8, 10))
    return [] if is_between else [at(note, bar + place / 2, 0.5), at(note, bar + place / 2 + 0.5, 0.5)]


def slow_steps(note):
    """One for each bar."""
    bar, place = divmod(note.start + 1e-6, 1)
    return [] if place > 0.01 else [dataclasses.replace(note, duration=0.95)]


def quick_steps(note):
    if note.duration < 0.12:
        return [note]
    return [at(note, note.start, 0.5), at(note, note.start + note.duration / 2, 0.5)]


# He strikes, makes room, gathers, and has all that there is.
STRIKES = Course("9999 4444 6666 9999", tune="9999 6777 8888 9999")
# The whole band breaks off, and leaves him alone with his tune.
BREAKS_OFF = Course(
    "999. .... 999. 9999",
    tune="9997 7777 9997 9999",
    held="999. 4444 999. 9999",
    bass="999. .555 999. 9999",
)
# Over a held bass, with a voice more each time.
CREEPS = Course(
    "5555 6666 7777 9999",
    tune="6666 7777 8888 9999",
    second=".... .... .... 9999",
    held=".... 6666 7777 9999",
    chords=".... .... 7777 9999",
    bass="7777 7777 8888 9999",
    drums="4444 5555 7777 9999",
    pace="//// ==== ==== ====",
)
# One half of the band asks, and the other one answers.
ASKS = Course(
    "9999 9999 9999 9999",
    tune="99.. 99.. 99.. 9999",
    reply="..77 ..77 ..88 ....",
    second="99.. 99.. 99.. 9999",
    held="..66 ..66 ..88 9999",
    chords="..66 ..66 ..88 9999",
    bass="9933 9933 9944 9999",
    drums="99.. 99.. 99.4 9999",
)
# The beat halves, as if he grew heavier; then it doubles.
HALVES = Course(
    "9999 5555 7777 9999",
    tune="9999 7777 8888 9999",
    bass="9999 8888 7777 9999",
    drums="9999 8888 7777 9999",
    chords="9999 .... 7777 9999",
    pace="==== //// ==== ****",
)
# Everything stops for a bar before the tune comes back: first he goes on alone, then one deep note does.
STOPS = Course(
    "9999 568. 9999 689.",
    tune="9999 7899 9999 899.",
    bass="9999 568. 9999 6899",
    colour="7777 7779 7777 7779",
    pace="==== ==== ==== ===/",
)
# One voice after the other goes home, until hardly anybody is left; and then all are back.
FADES = Course(
    "9999 .... .... .999",
    tune="9999 8888 7776 9999",
    held="9999 7777 4444 .999",
    bass="9999 7777 .... .999",
    drums="9999 5555 .... .999",
)
# The same, twice as quickly, and once more.
FADES_TWICE = Course(
    "999. .... 999. .999",
    tune="9998 8877 9998 7999",
    held="9999 7744 9997 .999",
    bass="9999 77.. 9997 .999",
    drums="9995 5... 9995 .999",
)
# He sings a line alone, and all fall in.
CALLS = Course(
    "..99 ..99 ..99 9999",
    tune="7799 7799 7799 9999",
    held="2299 2299 2299 9999",
    bass="5599 5599 5599 9999",
    drums="3399 3399 3399 9999",
)
# From a slow beat to one that can't be followed, and then nothing.
HURRIES = Course(
    "5555 6677 7889 999.",
    tune="7777 7888 8889 999.",
    chords=".... 6677 7889 999.",
    pace="//// ==== ==** ****",
    colour="7777 7777 8889 9999",
)
# It swells and sinks, as something that breathes.
SWELLS = Course("2468 2468 2468 9999", tune="6789 6789 6789 9999", bass="5678 5678 5678 9999")

# Of parts that have another plan than their tune.
# From voice to voice and key to key, with more of the band each time.
TRAVELS = Course(
    "6666 7777 8888 9999", tune="8888 .... 9999 9999", reply=".... 8888 .... ....", drums="5555 7777 8888 9999"
)
# Nobody is left but one, whom the drums don't answer until he has ended; then all do.
ALONE = Course(
    ".... .... .... 9999",
    tune="5555 6666 .... ....",
    reply=".... .... .... 9999",
    drums=".... .... 7788 9999",
    colour=".... .... 9999 9999",
)
# As heavy as it can walk.
BROADENS = Course("7777 7777 8888 9999", tune="9999 9999 9999 9999", pace="//// //// //// ////")
# Now and then everybody for a bar.
DRUMS = Course("9... 9... 9... ....", drums="7999 7999 7999 9999")
