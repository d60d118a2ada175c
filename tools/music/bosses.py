"""The bosses. Each has a theme and a band of his own, from the one who leads to the drums, so that one knows him by a bar of
either. His tune strikes with him. A fight is to breathe: in the middle hardly anybody plays, and half beaten he gets all
that there is."""
import collections
from dataclasses import replace

import drums
from courses import ASKS, BREAKS_OFF, CALLS, CREEPS, FADES_TWICE, HALVES, HURRIES, STOPS, STRIKES, SWELLS, Course
from forms import Band, Round, Solo, Theme, fight
from instruments import (
    accordion,
    bass,
    bassoon,
    bell,
    blade,
    bones,
    brass,
    calliope,
    cello,
    chip,
    choir,
    clarinet,
    fifes,
    flute,
    glass,
    growl,
    guitar,
    gurdy,
    harmonium,
    harp,
    harpsichord,
    horn,
    lead,
    low_strings,
    mandolin,
    marimba,
    monks,
    music_box,
    mute,
    organ,
    overdrive,
    pad,
    piano,
    pipes,
    pizzicato,
    pluck_bass,
    round_bass,
    sax,
    shawm,
    stab,
    stones,
    strings,
    tremolo,
    trombones,
    trumpet,
    tuba,
    tubes,
    violin,
    voder,
    whistle,
    xylophone,
)
from piece import BOSS, piece
from stage import Timbre


LED_BY = {}  # whose tune each instrument leads: nobody else's
COURSES = collections.Counter()
MOST_OF_A_COURSE = 4  # bosses
AS_WRITTEN = " "  # the gait of tunes whose rhythms stand in their lines

# Who is met by the first bars of his tune must not begin it softly.
# All greet him; then he sings each line alone, and they fall in.
GREETS = replace(
    CALLS,
    band="9999 ..99 ..99 9999",
    tune="9999 7799 7799 9999",
    held="9999 2299 2299 9999",
    bass="9999 5599 5599 9999",
    drums="9999 3399 3399 9999",
)
# He leaps out, hides, and comes nearer again.
LURKS = replace(
    CREEPS,
    band="9955 6666 7777 9999",
    tune="9966 7777 8888 9999",
    held="99.. 6666 7777 9999",
    chords="99.. .... 7777 9999",
    bass="9977 7777 8888 9999",
    drums="9944 5555 7777 9999",
    pace="==// ==== ==== ====",
)
# The whole band breaks off, and he goes on as loudly as before.
DEFIES = replace(
    BREAKS_OFF, tune="9999 9999 9998 9999", held="999. 6666 999. 9999", bass="999. 7777 999. 9999"
)
# All at once he is awake; then he breathes.
WAKES = replace(
    SWELLS, band="9975 2468 2468 9999", tune="9987 6789 6789 9999", bass="9976 5678 5678 9999"
)
# He gives his orders with all, then with nobody but his drummers.
DRILLS = Course(
    "9999 6... 7777 9999",
    tune="9999 9999 8888 9999",
    held="9999 .... 8888 9999",
    bass="9999 66.. 7777 9999",
    drums="9999 7777 6666 9999",
)


def boss(name, *theme, **more):
    """Begins where his whole band plays, so that one gets to know him: with his full end, or in the middle of a tune."""
    music = Theme(*theme, **{"form": "oA-BE", "opens": "abE", "breath": 1.5} | more)
    if LED_BY.setdefault(music.band.lead, name) != name:
        raise ValueError(f"{name} and {LED_BY[music.band.lead]} are led by the same instrument")
    COURSES[music.course] += 1
    if COURSES[music.course] > MOST_OF_A_COURSE:
        raise ValueError(f"What happens to {name} happens to {MOST_OF_A_COURSE} others")

    def play():
        return fight(music)

    play.__name__ = name
    piece(BOSS)(play)
    return music


# --- The castle ---

# The candle king: a trumpet and kettledrums, as for a crown, and a march with a train that nobody carries. Where his tune has
# fallen twice, it leaps the third time, over a chord that isn't his.
boss(
    "boss_king",
    "C minor",
    138,
    "Cm Abmaj7 Fm/Ab G7 Abmaj7 Fm7 Fm,Dm7b5 Bb7/D Eb Bb/D Ab/C Gsus,G Cm/Eb Db/F Cm/G,G7 Cm",
    "1------15-------|6--5--4-3-------|4------46-------|5--4--3-2-------|"
    "1------15-------|6--5--4-3-------|4--5--6-5--4--3-|2-------........|"
    "..3-4-5-7---5---|..2-3-4-7---4---|..1-2-3-6---5---|5---6---7-------|"
    "1------15-------|6--5--4-b-------|a--7--5-4--3--2-|1------51-------",
    "Eb Bb/D Cm7 Ab Fm7 Eb/G Dm7b5 Fm,Bb7 Eb Bb/D Cm7 C7/E Fm Ab Bb Cm",
    "767c-...|767b-...|545a-...|..6-a-cb|a7ad-...|767c-...|656a-...|..6-542-|"
    "767c-...|767b-...|a7ac-...|..c-b-a7|656a-...|a7ac-...|babd-cb7|a-5-a---",
    Band(
        trumpet,
        strings,
        horn,
        (harpsichord, "1.2.3.2.1.2.3.4.|3.2.1.2.3.4.3.2.", "1.232.1.1.234.3.|3.212.1.1.232.1.", "1-..2-..3-..2-..", -8),
        (
            low_strings,
            "1......11...3...|1......11...n...|1.....1.3...n...|1...3...4.3.2.1.|"
            "1......11...3...|1......13...n...|1...2...3...4...|1...1...1.2.3.4.",
            "1......11..13..n|1......13..3n..n|1..11...3..3n..n|1...3...4.3.2.1n|"
            "1......11..13..n|1......13..3n..n|1..12..23..34..4|1..11..11.2.3.4.",
            "1------13-------|1-----------n---|1------13-------|1---2---3---n---|"
            "1-------3-------|1-----------n---|1------13-------|1-------1---3---",
            -4,
        ),
        ("k......kk...s..s|k......kk.ssssss", "k..hs..kk..hs..s|k..hs..kk.ssssss", "k......ks......s", -2),
        counter=(
            horn,
            "........E-D-E---|........C-B-C---|........D-C-D---|........B-D-G---|"
            "E---------------|C---------------|D-------F-------|B-------D---....|"
            "G---------------|D-------B-------|C-------A-------|E-------G-------|"
            "........E-D-E---|........F-D-F---|E-------D-------|C-------E-------",
            ".....EDE|D-...DCD|E-...CBC|C---F---|D-...DCD|C-...EDE|D-...FEF|D---B---|"
            "C-...EDE|D-...DCD|E-...CBC|E-------|A-...DCD|C-...CBC|D---G---|E-C-E---",
            -10,
        ),
        bass_octave=-1,
        colour=("drums", "h..hh.h.|h..hhhh.", -8),
        kit=drums.COURT,
    ),
    other_gait=AS_WRITTEN,
    timbre=Timbre(-1.5, -2, 2.5, -2, 3, 0.4, ratio=0.12),
    course=DEFIES,
    breath=2.5,
    form="ABH-GD2",
    opens="AbG",
    is_hard=True,
    solo=Solo(
        harpsichord,
        "C G/B Am Em/G F C/E Dm7 G7",
        "1------15-------|5---4-^3-2-------|3------3a-------|7---^6-5-3-------|"
        "6------6a-------|5---4-3-1-------|4------46---4---|2---4---5---7---",
        "1-------3-------|1-------3-------|1-------3-------|1-------2-------|"
        "1-------3-------|1-------2-------|1-------2-------|1-------1---3---",
    ),
)

# Salt and Pepper: a high reed and a low one, over shakers and a mill. What one says, the other repeats an octave lower.
boss(
    "boss_brothers",
    "A minor",
    146,
    "Am Am/C Fmaj7 Am/E E7/G# E7/B E7 E7/G# Dm Dm/F Bbmaj7 Bbmaj7/D Am Fmaj7 Bm7b5,E7 Am",
    ".E^DE1-3-|3-21E---|.E^DE1-3-|3-21E---|.E^DE2-4-|4-32G---|.E^DE2-4-|4-32G---|"
    ".1^G14-3-|4-321---|.1^G14-6-|6-541---|.E^DE1-3-|3-21F---|4-2-G-2-|1---....",
    "F F/A Dm7 C F F/A B7/D# E E7/G# Am F/A C/G Dm7 G7 C C",
    "a-7-a---|1-G-1---|a-7-a---|5-4-5---|1-G-1---|a-7-a---|b-a-b---|2-G-2---|"
    "7-b-7---|5-6-5---|a-7-6---|5-6-7---|6-a-6---|4---b---|c-b-c---|3-2-3---",
    Band(
        clarinet,
        bassoon,
        bassoon,
        (
            pizzicato,
            "........x.x.x...|..........x.x.x.|........1.2.3...|..........4.3.2.",
            "....x...x.x.x...|....x.....x.x.x.|....x...1.2.3.4.|....x.....6.5.4.",
            "x...x...x.......|1.2.3...4.5.6...",
            -9,
        ),
        (
            pluck_bass,
            "1...0...1.1.3...|..1...0...1.1.n.|1...3...4...3.2.|1.......1.1.1.n.|"
            "1...0...1.1.3...|..1...0...1.1.n.|1...3...4.3.2.1.|1.1.1...3...n...",
            "1...0...1.1.3.1.|..1...0.1.1.1.n.|1.1.3...4.4.3.2.|1...1...1.1.1.n.|"
            "1...0...1.1.3.1.|..1...0.1.1.1.n.|1.2.3.4.4.3.2.1.|1.1.1...3.3.n.n.",
            "1.....1.3.......|1.....3.4.3.2...|1.....1.3.......|1.......3...2.n.",
            -3,
        ),
        ("k...h...s.s.s.h.|..k...h...s.s.s.", "k.x.h.x.s.s.s.x.|x.k.x.h.x.s.s.ss", "k...h...s.s.....", -3),
        colour=("drums", "x.xx..x.|..x..xx.", -7),
        warmth=harmonium,
        answer_octave=-1,
        second_octave=-1,
        counter=(
            violin,
            "........|5---....|a-------|5---....|........|7---....|b-------|7-------|"
            "........|a---....|d-------|a---....|5---a---|6---a---|6---7---|a---....",
            "a-------|a---cbc-|a-------|7---545-|6-------|a---cbc-|6-------|5---b7b-|"
            "4-------|5---abc-|a-------|c---7---|4---3---|7---6---|5-------|5---cbc-",
            -8,
        ),
        has_fills=False,
        bass_octave=-1,
        kit=drums.TABLE,
    ),
    other_gait="x----------- x-------x--- x---x---x--- x-x-x-------",
    timbre=Timbre(3, 2.5, 0, -2, 0.5, 0.9, ratio=0.12),
    room=0.8,
    breath=2.5,
    form="A-BE",
    opens="AbE",
    course=ASKS,
    is_hard=True,
    solo=Solo(
        clarinet,
        "Dm Dm Am/C Am/C Bb Bb E7 E7",
        "4-4-6---d---....|................|3-3-5---........|5-5-a---........|"
        "2---....4---....|6---....4---....|7.5.4.2.7.5.4.2.|7-------5---2---",
        "1---------------|1---------------|1---------------|1---------------|"
        "1...1...1...1...|1...1...1...1...|1.1.1.1.1.1.1.1.|1---------------",
        held=harmonium,
        against=(
            bassoon,
            "................|D-D-F---4---....|........C-C-E---|........E-E-1---|"
            "....B-......D-..|....F-......D-..|.G.E.D.B.G.E.D.B|G-------E---B---",
            -1,
        ),
    ),
)

# The knight who always comes second: a fanfare that he has paid for himself, and one note that he insists on, whatever the
# chords do below it.
boss(
    "boss_joust",
    "D major",
    138,
    "D A7/E D/F# A7 Bm7 Em7 C/E G,A7 Bm F#m/A Em7 A7 D A7/E Em7,A7 D",
    "1--1-15-----|4-34-32-----|1--1-15-----|4-34-25-----|1--1-15-----|4-34-32-----|7--7-7b-----|a-a7-65-----|"
    "..67-a6-----|..56-75-----|..45-64-----|..56-77-5---|1--1-15-----|4-34-32-----|2-34-57-----|a-----......",
    "Bm7 A/C# D7/C Am7 Bbmaj7 Am/C A7/G D/F# D/F# G E7/G# D/A Bb Bm7 Em7 A7",
    "5-55-55--5--|5-55-55-----|5-55-55--5--|5--6--5-----|5-55-55--5--|5-55-55-----|5--6--7--6--|5-----......|"
    "a-aa-aa--a--|a-aa-aa-----|a-aa-aa--a--|a--b--a-----|a-aa-aa--a--|a-aa-aa-----|a--b--d--b--|7--7-7b-----",
    Band(
        pipes,
        horn,
        trumpet,
        (
            brass,
            "x..x.xx..x.x|x..x.xx.....|x..x.xx..x.x|1..2.34..3.2",
            "x.xx.xx.xx.x|x.xx.xx..x..|x.xx.xx.xx.x|1.23.45.43.2",
            "1--2--3--2--|1--2--3-----|1--2--3--4--|5--4--3--2--",
            -8,
        ),
        (tuba, "1..3..1..3.n|1..1.13..3..|1..3..4..3.n|1.11.13..n..",
            "1.13..1.13.n|1.11.13.33..|1.13..4.43.n|1.11.13.nnn.",
            "1-----3--n--|1-----1-----|1-----3--n--|1--1-11-----", -4),
        ("k.ss..k.ss..|k.ss..k.ssss", "k.ssh.k.ssh.|k.ssh.ksssss", "k....ks.....", -3),
        warmth=horn,
        answer_octave=-1,
        counter=(
            trumpet,
            "......C-CE--|......D-DE--|......C-CE--|......D-DE--|......C-CE--|......D-DE--|......D-DG--|D-----E-----|"
            "F-----......|E-----......|D-----......|......G-GE--|......C-CE--|......D-DE--|D-----E-----|C-----......",
            "3-----4--3--|2-----......|1-----2--1--|2--1--G-----|1-----2--3--|2-----3--2--|2-----5--4--|3-----......|"
            "3--4--5-----|4--5--6-----|4--5--6-----|5--4--3-----|3--4--6-----|6--5--3-----|4-----2-----|2--3--4-----",
            -8,
        ),
        colour=("drums", "h.hh.hh.hh.h", -8),
        kit=drums.FIELD,
    ),
    other_gait=AS_WRITTEN,
    timbre=Timbre(2.5, 1, 1, 3, 0, 0.5, ratio=0.12),
    breath=3.5,
    form="AJ-BF",
    opens="AbF",
    course=ASKS,
    is_hard=True,
    solo=Solo(
        trumpet,
        "G G C/G D7 Bb F/A Em7b5 A7",
        "4--4-4a-----|a-----......|7--7-7d-----|c--b-a5-----|6--6-6c-----|c--b-a5-----|6-----d-----|b--a-75-----",
        "1-----------|1--1-11-----|1-----------|1--1-11-----",
        "............|s..s.ss.....",
        held=horn,
    ),
)

# --- The tomb ---

# Four paperweights, who land together or not at all: slabs of stone, and five beats, since the fifth is the dust.
boss(
    "boss_weights",
    "G minor",
    130,
    "Gm Gm/F Cm D7/F# Eb/G Ebmaj7 D7/F# D7 Cm7 Ab/C Eb/Bb D7/F# Gm Gm/F D7/F# Gm",
    "1-1-1--1--|a--765----|4-4-4--4--|5--432----|1-1-1--1--|a--765----|2-2-2--2--|2-2-------|"
    "6-6-6--6--|b--a-b----|a-a-a--a--|5--425----|1-1-1--1--|a--765----|2-2-2--2--|1-----....",
    "Eb Bb/D Cm7 Bb Eb Bb/D Ab Gm/D Eb F Bb Ebmaj7 Cm Fm7 Cm Gm",
    "..6---a---|7--6--5---|..6-5-4---|5---------|..6---a---|c---b-7---|b--a--6---|5---------|"
    "67-a-c----|..b---7---|cb-7-5----|..c---a---|dc-a-6----|..b---6---|6---5-4---|1---3-----",
    Band(
        stones,
        organ,
        trombones,
        (piano, "x.x.x..x..|......1-2-", "x.x.x..x..|x...4-3-2-", "x-----x---", -9),
        (
            growl,
            "1-1-1--1--|1---3-4-n-|1-1-1--1--|1-----3-n-",
            "1-1-1--1-4|1-1-3-4-n-|1-1-1--1-4|1-1-1-3-n-",
            "1-----3---|1-----3-n-",
            -5,
        ),
        ("b.b.b..b..|b...b...s.", "b.b.b..b.s|b.b.b.s.ss", "b.....s...|b...b.s...", -2),
        warmth=monks,
        counter=(
            horn,
            "..........|......1-3-|..........|......2-4-|..........|......1-3-|..........|....4-5-7-|"
            "3---------|6-----4---|3---------|5-----4---|..........|......1-3-|4---------|3-----....",
            "3---------|7-----5-3-|3-----4---|7-6-5-4-3-|3-----6---|5-----7---|6-----4---|4-3-2-3-4-|"
            "a-----6---|7-----4---|5-----7---|a-----6---|6-----a---|6-----4---|a-----6---|5-4-3-2-1-",
            -8,
        ),
        octave=-1,
        answer_octave=-1,
        chords_octave=-1,
        has_fills=False,
        kit=drums.STONE,
    ),
    beats=5,
    timbre=Timbre(-2, -3, -2, 3, 3.5, 0.6, ratio=0.12),
    room=1.8,
    course=replace(STOPS, held=".... 5689 .... 6899"),
    breath=3,
    form="A-BFR",
    opens="AbF",
    round=Round(
        "Gm Eb Cm D7",
        (
            "1-1-1--1--|3-3-3--3--|4-4-4--4--|2-2-2--2--",
            "5-----4-3-|6-----5---|6---5-4---|5---------",
            "3-2-3-4-5-|a---7-6---|a-7-6-5-4-|7-5-4-2---",
        ),
        "1-1-1--1--|1-1-1-3-n-",
    ),
    solo=Solo(
        trombones,
        "Eb Ab/Eb Eb Cb Gb/Bb Cm7b5 Gm/D D7",
        "6-----a-7-|b-----6---|a---------|a-----6---|5-----3---|4-----3---|3-2-1-----|2-----G---",
        "1---------",
        ".|.|b.b.b..b..|.|.|b.b.b..b..|.|b.b.b..bbb",
        held=monks,
    ),
)

# The sleepless eye: a saw that is bent, so that it never rests on a note, in seven beats. It looks up, it looks down, it has
# seen everything.
boss(
    "boss_eye",
    "E minor",
    236,
    "Em Em/D Cmaj7 C/B G/B Em/D Am7 B7 Am7 Am7/G F#m7b5 B7 Em Em/D Fmaj7 Em",
    "5-6-5--|..3-4-5|3-4-3--|..1-2-3|5-6-5--|..3-4-5|6-7-6--|..4-3-2|"
    "1-23456|..a----|a-76543|..2-G--|5-6-5--|..3-4-5|a-b-a--|..5----",
    "Cmaj7 Bm7 Am7 G/B Cmaj7 Bm7 Am7 B7/D# Cmaj7 D/F# G Em7 Am7 D7 Gmaj7 Gmaj7",
    "3---a--|7------|4---a--|7------|3---c--|b------|a---c--|b-a-7--|"
    "6---c--|d---b--|c--b-7-|a------|4---a--|4---b--|7--a-b-|c--b-7-",
    Band(
        blade,
        violin,
        flute,
        (harp, "1.3.2..|1.3.4..", "1232321|1234321", "1-3-2--|4-3-2--", -8),
        (round_bass, "1---3--|1---n--", "1-1-3--|1-1-3-n", "1---3--|1---4-n", -5),
        ("k.h.h..|k.h.s.h", "k.hhs.h|k.hhshs", "k...s..|k.h.s.h", -3),
        colour=(glass, ".....3.|...1...", -9),
        warmth=tremolo,
        counter=(
            cello,
            "C------|1------|E------|F------|C------|E------|D------|D------|"
            ".......|1-FDF--|.......|D------|C------|1------|D------|E------",
            "CE1-E--|BDG-D--|CF1-F--|CEG-E--|CE1-E--|BDG-D--|DF1-F--|BDF-D--|"
            "CE1-E--|BDG-D--|CEG-E--|CE1-E--|DF1-F--|DG2-G--|CE2-E--|E-G-2-G",
            -8,
        ),
        has_fills=False,
        kit=drums.GLASS,
    ),
    beats=7,
    timbre=Timbre(-1.5, -2.5, -1.5, -2, 3.5, 2, ratio=0.12),
    room=2.2,
    course=WAKES,
    breath=2.5,
    form="A-BFM",
    opens="AbF",
    solo=Solo(
        flute,
        "C E Ab C E Ab B7 B7",
        "3---6--|5------|6---4--|3------|3---5--|a------|7---4--|2-3-2--",
        "1------",
        ".......|..h.h..",
        held=tremolo,
    ),
)

# The great blob: a waltz for a bassoon and a tuba. It would dance if it could get up.
boss(
    "boss_blob",
    "F major",
    126,
    "F F/A C7/G C7 F F/A C7/E F Bb/D Bbm/Db F/C C7 Gm Gm/F C7/E C7 Am Dm/F Dm7 F/A Bbm/Db C7 F/C F",
    "1-3-5-|a---5-|7-6-5-|2-----|1-3-5-|a---6-|4-3-4-|3-----|"
    "6-5-4-|6-5-4-|5-4-3-|2-----|2-3-4-|6-----|2-3-4-|7---5-|"
    "5-6-7-|a-----|1-3-5-|a---5-|d---6-|5-67b-|c-b-a-|a-----",
    "A7 A7 D7 D7 G7 G7 C7 C7 F F/A G7/B C7 A7 A7 D7 D7 Gm Gm/Bb Bb Bbm F/C D7 C7 F",
    "7^67-b-|ba7-5-|a7a-c-|c---6-|6^56-b-|ba6-4-|767-b-|d---7-|"
    "cbc-e-|edc-a-|bab-d-|e-----|7^67-b-|cb7-5-|a7a-c-|e---6-|"
    "bab-d-|dcb-6-|dcd-f-|f---a-|cbc-e-|eca-6-|b-d-7-|a---5-",
    Band(
        bassoon,
        calliope,
        bassoon,
        (
            calliope,
            "..x.x.|..x.x.|..x.x.|..x.x.|..x.x.|1-2-3-",
            "..x.x.|..x.xx|..x.x.|..x.xx|..x.x.|4-3-2-",
            "x-....|..x.x.",
            -8,
        ),
        (
            tuba,
            "1-....|3-....|1-....|3-....|1-..3.|4-3-n-",
            "1-....|3-..n.|1-....|3-..2.|1-3-4-|4-3-n-",
            "1-....|3-....|1-....|3-..n.|1-...3|1-3-n-",
            -4,
        ),
        ("k..x..|k.x.x.", "k.hs.h|k.hsxs", "k.....|..x.x.", -4),
        quiet="k...x.|k.....",
        warmth=accordion,
        octave=-1,
        counter=(
            clarinet,
            "......|..5-a-|b-----|7-b-7-|c-----|..5-a-|b-----|c-a-5-|"
            "d-----|d-a-6-|c---5-|7-b-d-|b-----|d-b-6-|b-----|b-d-b-|"
            "7---5-|a-6-a-|c-----|..5-a-|d-----|b-d-b-|c-a-5-|c-a-5-",
            "E---G-|2-----|3---1-|3---5-|2---1-|F---2-|G-----|G---4-|"
            "3---1-|E---1-|F-----|2-4-2-|E-----|G-2-G-|F-----|1-3-5-|"
            "4---2-|2-4-2-|1-----|1---4-|1-----|3-5-3-|4---2-|3-1-E-",
            -8,
        ),
        kit=drums.BELLY,
    ),
    gait="..x--- x----- x-..r- "
    "x---x- ..x-x- ..x--x "
    "x-xx-- x-..xx ..xxx-",
    other_gait="x-----",
    beats=3,
    period=12,
    timbre=Timbre(2.5, -1, -2.5, 3, 0, 0.4, ratio=0.12),
    room=1.0,
    breath=2.5,
    form="AH-E",
    opens="AE",
    course=WAKES,
    is_hard=True,
    solo=Solo(
        trombones,
        "Db Db Ab7 Ab7 Ab7 Db Db7 Gb Gbm Db/Ab C7 C7",
        "F---1-|3-----|2---5-|3-2-G-|E-----|F---1-|3---5-|4-----|4---2-|1---F-|5---4-|2-----",
        "1-....|3-....",
    ),
)

# Mother Larder: she calls to supper, as all mothers do, with a mandolin from the shelf, pots, spoons and jars that ring.
boss(
    "boss_larder",
    "D major",
    156,
    "D G/B A7/C# Bm7 Em7 Em7,A7 Bm Em7 G,A7 D Gm/Bb A7,D",
    "..5-5-6-5---3---|..6-6-7-6---4---|5-4-3-2-G-2-5---|..5-5-6-5---3---|"
    "..6-6-7-6---4---|5-4-3-2-5-------|..a-a-b-a---6---|..a-a-7-6---4---|"
    "6-5-4-3-2---5---|..5-5-6-5---3---|..a-a-b-d---a---|7-6-5-4-3-2-1---",
    "Bm Bm/A E7/G# A D/F# G E7 A7 D G F#7 Bm",
    "6-5-6---|a------.|b-a-b---|7---5---|a-7-a---|d------.|d-b-d---|b---7---|a-b-c---|d-cba---|7-5-7---|6------.",
    Band(
        mandolin,
        accordion,
        violin,
        (
            guitar,
            "..x...x...x...x.|..x...x...x.1.2.|..x...x.4.3.2.1.",
            "..xx..x...xx..x.|..xx..x...x.3.2.|..xx..x.4.5.4.3.",
            "....x.......x...|....x.......x.x.",
            -11,
        ),
        (
            pluck_bass,
            "1...3...1...3...|1...3...1.2.3.n.|1...3...4.3.2.n.",
            "1.1.3...1.1.3.n.|1.1.3...1.2.3.4.|1.1.3.3.4.3.2.n.",
            "1.....113.......|1.....113...n...|1...3...4...3.n.",
            -4,
        ),
        ("khhhshsskhhhshhh|khhhshsskhsshhhh", "k.hhs.hhk.hhs.hh|k.hhs.hhk.ssssss", "k.h.h.kks.h.h.h.", -5),
        colour=(glass, "..3...1.|..2...3.", -11),
        warmth=accordion,
        counter=(
            violin,
            "C---E---|D---F---|E---B---|C---E---|"
            "D---F---|D---E---|F---1---|D---F---|"
            "D---E---|C---E---|D---F---|G---1---",
            "F---1---|1-EF1---|2---F---|2-GE2---|"
            "1---C---|D-EF1---|F---D---|B-D-G---|"
            "E---C---|1---F---|E---C---|F-G-1-3-",
            -12,
        ),
        bass_octave=-1,
        kit=drums.KITCHEN,
    ),
    other_gait="x--------------- --x------------- x-----------x--- --x-------x----- --x---x-x------- --x-x-----x-----",
    timbre=Timbre(1.5, 2, -2.5, -1.5, 0.5, 0.4, ratio=0.12),
    room=0.9,
    course=GREETS,
    breath=4.5,
    form="AB-GA2D4",
    opens="AbG",
    period=6,
    is_hard=True,
    solo=Solo(
        xylophone,
        "G D/F# Em C G/B A7",
        "4.6.a.6.4.6.a---|5.3.1.3.5-------|4.6.b.6.4.6.b---|7.b.d.b.7.b.d---|a.6.4.6.a-------|5.7.b.d.c.b.a.7.",
        "1-......1-......|1-......3-......",
        held=accordion,
    ),
)

# The floating bomb: it ticks, and it counts: five notes, four, three, two, one.
boss(
    "boss_fuse",
    "Bb minor",
    184,
    "Bbm Ab Gb Db/F Ebm Bbm/Db Ab/C Gb/Bb Ebm/Gb Ab Cb/Eb Bbm/Db F7/C Bbm F7/A Gb Ab Bbm F7/C Bbm",
    "aaaaa---|7777----|666-----|55------|"
    "4------.|ccccc---|bbbb----|aaa-----|"
    "66------|7------.|ddddd---|cccc----|"
    "bbb-----|aa------|7------.|66666---|"
    "7777----|aaa-----|bb------|a------.",
    "Db Dbaug Gbmaj7/Db Db7 Gb Gb Ebm7 Cm7b5 F7sus F7 Bbm7/Db Dbaug Gbmaj7/Db Db7 Gb Ebm Bbm/F F7 Gb Gb",
    ".357----|.357----|.35a----|.35b----|"
    "c-ba6-a-|c-b-a---|6-7-a-b-|b---6---|"
    "a-b-a---|b-a-7---|.567----|.567----|"
    ".67a----|.7ac-b--|c-ba6-a-|d-cba-6-|"
    "c-ba5---|7-b-7---|c-ba6-a-|c---a---",
    Band(
        lead,
        overdrive,
        lead,
        (stab, "x.....x...x.x...", "x.....x...x.x.xx", "x.......x.......", -9),
        (
            bass,
            "1-----------1.1.|1.......1...1.1.|1.....1.....1...|1...1...1...1...|1..1..1..1..1.11",
            "1.1.1.1.1.1.1111",
            "1-----1---3-1-1-|1-----1---4-3-n-",
            -5,
        ),
        ("k.....k...s.k...|k.....k...s.k.kk", "k.h.h.k.h.s.k.hh|k.h.h.k.hhs.ssss", "k.....h...s.h.hh", -2),
        colour=("drums", "w.wwwwwww.wwwwww", -6),
        quiet="w.w.w.w.|w.w.wwww",
        warmth=pad,
        answer_octave=-1,
        counter=(
            brass,
            "C-------E-------|D-------2-------|1-------3-------|3-------G-------|"
            "F-----G-1-------|1-------E-------|D-------G-------|3-------F-------|"
            "F-------D-------|D-------G-------|F-------D-------|E-------1-------|"
            "D-------G-------|C---E---1-------|2-------4-------|3-------1-------|"
            "2-------4-------|3-------5-------|5-------2-------|3-------1-------",
            "......5-----3---|......5-----3---|......5-----3---|......5-----7---|"
            "6-------a-------|......6-----3---|......a-----6---|......4-----6---|"
            "......4-----5---|......4-----5---|5-----7-----5---|5-----3-----5---|"
            "5-----a-----5---|5-----7-----5---|6-----a-----6---|a-----6-----4---|"
            "5-------a-------|b-------7-------|a---6---a---c---|c---a---6---3---",
            -8,
        ),
        bass_octave=-1,
        kit=drums.CLOCK,
    ),
    gait="x---------...... x-----..r-r-rr.. "
    "x-----x--------- ....x---x------- "
    "x---x---x------- --x---x-x------- "
    "x--x--x-x------- x-x-x---x------- "
    "x-x-x-x-x-------",
    other_gait="x---------------",
    timbre=Timbre(-0.5, 2.5, 2, 1, 0, 0.4, ratio=0.12),
    room=0.6,
    breath=2.2,
    form="AB-FJ",
    opens="AbF",
    journey=(1, 2, 3, 0),
    period=10,
    course=replace(
        HURRIES,
        band="9955 6677 7889 999.",
        tune="9977 7888 8889 999.",
        chords="99.. 6677 7889 999.",
        pace="==// ==== ==** ****",
    ),
    is_hard=True,
    solo=Solo(
        overdrive,
        "Gb Gb Ebm Ebm Cm7b5 Cm7b5 F7 F7 F7 F7",
        "a.7.6.3.1-------|a.6.3.1---------|6.4.1-----------|4.F-------------|4---------------|"
        "................|2---------------|2---4-----------|2-4-7-----------|2.4.7.b.7.b.d.b.",
        "1---------------|1---------------|1---------------|1---------------|1---------------|"
        "................|1---------------|1---1-----------|1-1-1-----------|1.1.1.1.1.1.1.1.",
        "w...w...w...w...|w...w...w...w...|w...w...w...w...|w...w...w...w...|w.......w.......|"
        "w...............|w...............|w...w...........|w.w.w...........|w.w.w.w.wwwwwwww",
        held=pad,
    ),
)

# The door: please knock first, as the tune and the drums do. It will go after you, it insists, on a polite harpsichord.
boss(
    "boss_door",
    "F major",
    116,
    "F C7/E F/A Bb F/C Gm/Bb C7sus,C7 Dm7 Gm7 Am7 Bb Db/F C7 F",
    ".5.5a-c-|d--cb-7-|.3.35-6-|6--54---|c--ba-5-|b--a6-4-|b--a7-5-|"
    ".5.5a-c-|d--cb-7-|.3.35-6-|6--54---|.6.6c-f-|e--db-7-|a---....",
    "Dm Gm7 C7 Fmaj7 Bbmaj7 Em7b5 A7 D7/F# Gm C7/E F Bb Gm,A7 D,C7",
    "..6-c---|d--cb---|..7-b---|c------.|..6-d---|b-ab-d--|c-b7--5-|"
    "..a-c---|d--cb---|..b-d---|e--c----|f-ed--a-|b---7---|a---7---",
    Band(
        harpsichord,
        bassoon,
        harpsichord,
        (
            harpsichord,
            "x-------........|........1.2.3---",
            "1...3...2...3...|1...3...2...4...",
            "1---3---2---3---|4---3---2---3---",
            -11,
        ),
        (
            pluck_bass,
            "1-----..........|1-----..3.3.3-..|1-----..........|1---..3.3.3---n-",
            "1-----....3.3.3-|1-----3---2---n-|1-----....3.3.3-|1---3---4.3.2.n.",
            "1---2---3---n---|1---3---2---n---|1---2---3---4---|3---2---1---n---",
            -3,
        ),
        ("k.......s.......|k.....w.w.w.....", "k...h...s...h...|k..hh.w.w.w.h.ss", "k.........w.w.w.", -4),
        colour=("drums", "h...h...|h...h...|h...h...|h.w.w.w.", -8),
        quiet="........|..w.w.w.",
        warmth=harmonium,
        answer_octave=-1,
        counter=(
            violin,
            "....EDC-|G-------|....CE1-|F---D-F1|1---E---|D-------|E---2---|"
            "....EDC-|D-------|....CE1-|F---D-F1|F---C---|E---G---|1---....",
            "a---c---|6---b---|d---7---|abcec---|a---6---|6-------|7---b---|"
            "6---5---|6---b---|5---7---|a---5---|d---6---|d---5---|c-a-b---",
            -10,
        ),
        has_fills=False,
        bass_octave=-1,
        kit=drums.KNOCK,
    ),
    other_gait="x---------------",
    timbre=Timbre(2, -3, -3, 3, 3, 0.4, ratio=0.12),
    room=0.7,
    breath=2.5,
    form="AB-FPG",
    opens="AbF",
    period=7,
    course=STOPS,
    is_hard=True,
    solo=Solo(
        violin,
        "Bb F/A Gm7 F Db Ab/C C7",
        "6-a-d-----------|c---a-----......|b-6-4-----------|5---a-----......|6-a-c-----------|7---5-----......|"
        "b---7-----......",
        "1---------......",
        "................|..........w.w.w.",
        held=harmonium,
    ),
)

# --- The mines ---

# The great gull: a shanty for an accordion and boots on planks, by somebody who would rather steal chips than pull ropes.
boss(
    "boss_gull",
    "E dorian",
    132,
    "Em Em/G D/F# D A7/E Em/G D Bm G G/B C D C#m7b5 Em/G D Em",
    "1-3-6-53|.5-31-23|2-4-5-4-|.4-32-12|1-3-6-53|.a765-35|7-6-4-2-|2---2.2-|"
    "7-675-35|..5-7-a-|c---a---|..2-4---|1-3-6-53|.a765-35|7-6-4-2-|1---1.1-",
    "G D/F# A/E Em G D/F# A A G D/F# A/E Bm C D A7 D",
    "34567---|7-a74---|45676---|5-653---|34567-a-|b-ab7---|aba76-4-|4-----..|"
    "a-765---|7-a74---|a7654---|5-675---|3456a---|4567b---|c-b-a-6-|7-----..",
    Band(
        accordion,
        whistle,
        violin,
        (
            guitar,
            "....x.......x.x.|....x.......x.x.|....x.......x.x.|....x...1.2.3.2.",
            "....x.x.....x.x.|....x.x...4.3.2.",
            "x-------x-------|x-------3-4-3-2-",
            -9,
        ),
        (
            bass,
            "1-----..3-..1-..|1---1-..3-..1-n-|1-----..3-..4-3-|1---3---1-..1-n-",
            "1---1-..3-..1-n.|1---1-..3-4-3-n.|1---1-..3-..1-n.|1-3-4-3-1-..1-n.",
            "1---..3---..1-..|1---..3---4-3-n-|1---..3---..1-..|1---3---4---3-n-",
            -4,
        ),
        ("k.......s.k.....|k.......s.k.s.s.", "k...h.h.s.k.h.h.|k...h.h.s.k.s.ss", "k.....h.s.....h.", -3),
        warmth=harmonium,
        octave=-1,
        counter=(
            violin,
            "5---------------|3-------5-7-5---|4---------------|4---242-|"
            "3---------------|5-------3-2-3---|4---....|2-5-7-5-2-------|"
            "7---------------|5-------7-5-3---|3---------------|7---674-|"
            "3---------------|5-------3-2-3---|4---....|3-5-a-5-3-------",
            "E----CDC|B----DCB|A----BCD|C----A-C|E-------|D----DCB|D-------|F1-F----|"
            "E----CDC|B----DCB|A----BCD|B----E-B|C----CDC|B----DED|1-------|DB-D----",
            -8,
        ),
        colour=("drums", "..h...hh", -8),
        kit=drums.DECK,
    ),
    other_gait=AS_WRITTEN,
    swing=0.33,
    timbre=Timbre(-3, 1.5, 0, 4.5, 4, 1.2, ratio=0.12),
    room=0.9,
    breath=2.5,
    form="AB-RF",
    opens="AbF",
    round=Round(
        "Em D G A",
        (
            "5---5-6-|7---4---|5---3---|6---4---",
            "3-2-1-3-|2-4-2---|3-4-5-3-|4-2-1-2-",
            "1-..1-..|G-..G-..|G-..G-..|1-..1-..",
        ),
        "1-----..3-..1-..|1---1-..3-..1-n-",
    ),
    course=GREETS,
    solo=Solo(
        whistle,
        "A E/G# F#m D A/E C D Bm",
        "a-----6-4-------|5-------a-------|b-----a-6-------|4-------7-------|"
        "6-----5-4-------|6-----a-c-------|b---7---4-------|7-----6-5-------",
        "1-------3-------",
        "k.......s.......",
    ),
)

# The tank: three boys with fifes and a drum, then the tracks. It has been told to hold the line, and its canary sings along.
boss(
    "boss_march",
    "G minor",
    132,
    "Gm Gm/Bb F7/A D7/F# Ebmaj7 Cm7 Cm,D7 D7 Gm/Bb F/A Ab/C Gm/D,D7 Gm Gm/Bb Cm,D7 Gm",
    "1--11-2-3-1-5---|..5-4-3-2---1---|2--22-3-4-2-6---|..6-5-4-3---2---|"
    "1--11-2-3-1-5---|..5-4-3-2---1---|4--44-5-6-5-4-2-|..2-2-2-2---....|"
    "..3-3-3-5---3---|..2-2-2-4---2---|..6-6-6-b---6---|5---3---2-------|"
    "1--11-2-3-1-5---|..5-4-3-2---1---|4--44-5-6-5-4-2-|..1-1-1-1---....",
    "Bb,F/A Eb,Bb/D Cm,F Bb Bb,F/A Gm,Eb A7/C# D Gm,F/A Eb,Bb/D Cm7,F7 Gm Eb Cm F7 Bb",
    "3-33G-12|3-6-5---|4-44G-12|3-----..|3-33G-12|3-5-6---|a-7-6-4-|5-----..|"
    "5-557-ab|c-a-7---|4-447-ab|c-a-5---|6-663-45|6-4-1---|7-77G-12|3-G-3---",
    Band(
        fifes,
        brass,
        fifes,
        (
            trombones,
            "....x.......x.xx|....x.......x.xx|....x.......x.xx|1-..1-2-3-..3...",
            "....x.xx....x.xx|....x.xx....x.xx|....x.xx....x.xx|4-3-2-3-1-..x.xx",
            "x-------x-------",
            -11,
        ),
        (
            tuba,
            "1.111.111.111.1.|1.111.111.113.n.|1.111.113.333.1.|1.111.111.1.2.3.",
            "1.111.111.113.4n|1.111.111.4.3.2.|1.111.113.333.4n|1.111.111.3.2.n.",
            "1.11....3.33....|1.11....3.3.4.n.",
            -6,
        ),
        ("ksshks.hksshks.h|ksshks.hksssssss", "ksshks.sksshks.s|ksshks.sksssssss", "k.ss....k.ss....", -2),
        colour=(flute, "........|....3132|3-......|........", -8),
        warmth=horn,
        octave=1,
        answer_octave=-1,
        counter=(
            horn,
            "E-----EEA-------|E-------C-------|D-----DDB-------|D-------E-------|"
            "E-----EEA-------|F-------C-------|F-------D-------|E-------D-------|"
            "E-------C-------|D-------B-------|F-------D-------|E-------D-------|"
            "E-----EEA-------|E-------C-------|F-------D-------|E-------A-------",
            "7-------|3-------|4-------|..3-33G-|7-------|a-------|2-------|..5-552-|"
            "5-------|6---5---|6-------|....5-55|3-------|a---6---|6-------|5-------",
            -10,
        ),
        kit=drums.WAR,
    ),
    other_gait=AS_WRITTEN,
    timbre=Timbre(-1.5, -1, 3, -2, 0, 0.4, ratio=0.12),
    room=1.0,
    breath=2.5,
    course=replace(
        STRIKES,
        held=".... .... 6666 9999",
        chords=".... .... 6666 9999",
        bass="..99 6666 7777 9999",
        drums="9999 6666 7777 9999",
    ),
    form="A-HFG",
    opens="AF",
    is_hard=True,
    solo=Solo(
        flute,
        "Eb Bb/D Cm7 F7 Gb Db/F D7 D7",
        "cdcdc---a---6---|7---..7-c-------|dedcd---a---6---|b---..b-d-------|"
        "cdcdc---a---5---|7---..7-b-------|b-a-b-d-b---7---|5-----------....",
        "1---------------",
        "k.ss....k.ss....",
    ),
)

# The skull in its cloud of powder: what the miners dug up plays on its own bones, and picks keep the time.
boss(
    "boss_deep",
    "A minor",
    140,
    "Am Am/G Bb/D Am/E,E7 Fmaj7 Am/E Bb/D Am/E,E7 Dm Am/C Bb Am/E,E7 Am Am/G Bb/D Am",
    "abcb5-a-|.c.ba5--|bcdc6-b-|.d.cb7--|abcb5-a-|.c.ba5--|bcdc6-b-|.d.cb5--|"
    "6-6-4---|5-5-3---|4-4-6---|5-5-b-7-|abcb5-a-|.c.ba5--|bcdfd-b-|a-------",
    "Fmaj7 Am/E Dm7 Dm Bb Bb Bb/D,Am/E E7 Am7 Am/G Fmaj7 D7 Dm Am/C Bb Bb",
    "1-15--..|..5-4-3.|1-16--..|..6-5-4.|4-4b--..|..c-b-a.|4-46--5.|5.......|"
    "5-5c--..|..c-b-a.|6-6c--..|..d-c-a.|a-ad--..|..c-b-a.|4-4b--..|..b-6-4.",
    Band(
        bones,
        monks,
        choir,
        (
            stones,
            "x.....x.....x...|..x.....x.....x.|....x.....x.....|x.....x.....x...|"
            "..x.....x.....x.|....x.....x.....|x.....x.....x...|..x.....x.....x.",
            "x.....x.....x...|..x.....x.....x.|....x.....x.....|x.....x.....x...|"
            "..x.....x.....x.|....x.....x.....|x.....x.....x...|..x.....x.x.x.xx",
            "x-------x-------",
            -10,
        ),
        (
            bass,
            "1.....1.....3...|..4.....3.....1.|....1.....3.....|1.....1.....3...|"
            "..4.....3.....1.|....1.....1.....|1.....3.....4...|..3.....2.....n.",
            "1..1..1..1..1..1|..1..1..1..1..1.|.1..1..1..1..1..|1..1..1..1..1..1|"
            "..1..1..1..1..1.|.1..1..1..1..1..|1..1..1..1..1..1|..1..1..1..1.n.n",
            "1-----------1---|--1-----------1-|----1-----------|1-----------1---|"
            "--1-----------1-|----1-----------|1-----------1---|--1-----------1-",
            -4,
        ),
        (
            "k.....k.s...k...|..k.....s.....k.|....k...s.k.....|k.....k.s...k...|"
            "..k.....s.....k.|....k...s.k.....|k.....k.s...k...|..k.....s...k.st",
            "k.h.h.k.s.h.k.h.|h.k.h.h.s.h.h.k.|h.h.k.h.s.k.h.h.|k.h.h.k.s.h.k.h.|"
            "h.k.h.h.s.h.h.k.|h.h.k.h.s.k.h.h.|k.h.h.k.s.h.k.h.|h.k.h.h.s.h.ksst",
            "k.....h.....k...|..h.....k.....h.|....k.....h.....|k.....h.....k...|"
            "..h.....k.....h.|....k.....h.....|k.....h.....k...|..h.....k.....h.",
            -2,
        ),
        colour=("drums", "..p...p.", -7),
        warmth=tremolo,
        answer_octave=-1,
        counter=(
            choir,
            "C-------|....1GEC|D-------|....EGE-|C-------|....1GEC|D-------|E---G---|"
            "F---1---|E---1---|D---F---|E---G---|C-------|....1GEC|D-------|C---E---",
            "......33|3-......|......33|3-......|......44|4-......|........|..E-EE2-|"
            "......33|3-......|......11|1-......|......11|1-......|......44|4-......",
            -8,
        ),
        bass_octave=-1,
        kit=drums.BONES,
    ),
    other_gait=AS_WRITTEN,
    timbre=Timbre(1, 2, -3, 2, 0, 0.6, ratio=0.12),
    room=2.4,
    course=LURKS,
    breath=2.5,
    form="A-BFJ",
    opens="AbF",
    journey=(3, 6, 9, 0),
    is_hard=True,
    solo=Solo(
        whistle,
        "Am Am F C/E Dm Am/C Bb E7",
        "1---3---5-------|5-6-5---3-------|1---3---6-------|5-----4-3-------|"
        "4---6---a-------|a-7-5---3-------|4-----3-2-------|G---2-----------",
        "1---------------",
        "p...............|......p.........",
    ),
)

# --- The catacombs ---

# The gorgon: a tango on a violin's lowest strings, with castanets. Nobody asks her for a dance.
boss(
    "boss_gorgon",
    "D minor",
    132,
    "Dm Dm/F A7/E A7/C# Bbmaj7 Gm/Bb A7/E A7/C# Gm Dm/F Eb/G Dm/A,A7 Dm Bb Em7b5,A7 Dm",
    "5-^4-5---3-------|....3-2-1-------|2-^1-2---5-------|....4-3-2-------|"
    "5-^4-5---3-------|....3-2-1-------|2-^1-2---5-------|....4-3-2-------|"
    "..4-6-a-b---a---|..5-a-b-c---b---|..a-b-c-d---c---|..b-c-d-b-------|"
    "5-^4-5---3-------|....3-2-1-------|4---3-2-5---2---|1-------........",
    "F C/E Dm A7/C# Gm F/A Em7b5 E7/G#,A7 Dm D7/F# Gm C7 Bb Gm A7 Dm",
    "5-6-7-c-|b---7---|a-5-4-3-|2---5---|4-5-6-a-|7---5---|6---4---|5------.|"
    "3-4-5-a-|c---a---|6-a-b-d-|b---7---|c-a-6---|a-6-4---|5-7-b---|c---a---",
    Band(
        violin,
        accordion,
        cello,
        (piano, "x.....x.x...x...", "x..x..x.x...x.x.", "x-------........", -10),
        (
            pluck_bass,
            "1-----0-1---3---|1-----0-1---3-n-|1-----0-1---3---|1-----3-4-3-1-n-|"
            "1-----0-1---3---|1-----0-1---2-3-|1-----0-1---3---|1---2---3---1-n-",
            "1-----0-1-1-3---|1-----0-1-1-3-n-|1-----0-1-1-3---|1-----3-4-3-1-n-|"
            "1-----0-1-1-3---|1-----0-1-1-2-3-|1-----0-1-1-3---|1-1-2-2-3-3-1-n-",
            "1-----0-3-------|1-----0-3---n---|1-----0-3-------|1-----0-1---3---|"
            "1-----0-3-------|1-----0-3---n---|1-----3-4-------|1-----0-1---3-n-",
            -3,
        ),
        ("k.....k.s...k...|k.....k.s..sssss", "k..h..k.s..hk.h.|k..h..k.s..sssss", "k.....k.s..s....", -3),
        octave=-1,
        answer_octave=-1,
        counter=(
            cello,
            "........A---C---|E-------........|........E---G---|B-------........|"
            "........A---C---|F-------........|........E---G---|G-------........|"
            "D-------F-------|E-------A-------|D-------F-------|E-------G-------|"
            "........A---C---|F-------........|D-------E-------|C-------A---....",
            "C-------E-F-E-C-|B-------D-E-D-B-|A-------E-F-E-C-|G-------E---G---|"
            "F-------D-E-F-D-|E-------C---E---|D-------F---1---|B-------G---E---|"
            "A-------E-F-E-C-|C-------E---1---|D-------F-1-F-D-|G-------F---D---|"
            "1---F---1-------|D-------F-1-F-D-|E---G---2-G-E---|C-----E-1-E-C---",
            -8,
        ),
        bass_octave=-1,
        colour=("drums", "h.hhh.h.", -7),
        kit=drums.HEELS,
    ),
    gait=AS_WRITTEN,
    other_gait="x--------------- x-----x--------- x---x-------x--- x-x-x-x--------- --x-x-x-x-------",
    timbre=Timbre(2.5, 3, 1, 2.5, 0, 0.4, ratio=0.12),
    room=0.9,
    breath=2.5,
    form="AB-FM",
    opens="AbF",
    course=DEFIES,
    is_hard=True,
    solo=Solo(
        cello,
        "Gm Gm/Bb D7/A D7 Ebmaj7 Cm6 A7 A7",
        "4-^34-6----------|..6-a-7-6-------|5-^45-3----------|..3-5-a---------|"
        "b-a-6---4-------|5-4-2---G-------|2-^12-4----------|..5-7---b-7-5---",
        "1-----0-1-------|1-----0-1-------|1-----0-1-------|1-----0-1-------|"
        "1---------------|1---------------|1-----0-1-------|1---1---1---1---",
        "k.....k.s...k...",
    ),
)

# The high priest: organ, monks and a small bell. Each line stands up and kneels again; also those who lie there do.
boss(
    "boss_mass",
    "C# minor",
    126,
    "C#m C#m/E F#m G#7 A/C# F#m7 F#m/A,G#7 G#7 C#m7/E B/D# A/C# G#sus,G# C#m C#m/E D/F# C#m",
    "1-2-3-1-6---5---|..4-3-2-3---1---|4-5-6-4-a---6---|..7-6-5-4---2---|"
    "1-2-3-1-6---5---|..4-3-2-3---1---|4-5-6-4-7---5---|5-------........|"
    "5---5-6-7---5---|4---4-5-4---2---|3---3-4-6---3---|2---5---7-------|"
    "1-2-3-1-6---5---|..4-3-2-3---1---|4-5-6-a-b---a---|a-------........",
    "E E/B Amaj7 G#m7 E C#m/G# Amaj7 G#7 C#m7 B/D# C#m7 G#m/B A F#m7 G#7 C#m",
    "3-4-5-55|5--5-5--|5-55-5-5|5--45---|..5-5-55|5--5-5--|5-5-6-53|2-----..|"
    "5-6-7-77|7--7-7--|7-77-7-7|7--67---|..a-a-aa|a--a-c-b|7---5-4-|3-5-----",
    Band(
        organ,
        monks,
        choir,
        (monks, "x-------x-------", "x---x---x---x---", "x---------------", -9),
        (
            organ,
            "1-------3-------|4-------3---2---|1-------3-------|1---3---4---n---",
            "1-1-1-1-3-3-4-3-|1-1-1-1-2-2-3-n-",
            "1-------1-1-1---|1-------3---n---",
            -6,
        ),
        ("k.b.b.b.b...s...", "k.k.k.k.k...s...|k.k.k.k.k...ssss", "k.......s.h.h...", -3),
        colour=("drums", "h...h...", -8),
        warmth=choir,
        octave=-1,
        answer_octave=-1,
        counter=(
            choir,
            "........|........|........|4---2---|6-------|6---3---|6---4---|2---5---|"
            "7-------|7---4---|6---3---|5---7---|a-------|5---3---|6---4---|3---....",
            "........|........|........|4---2---|........|........|........|..2-2-22|"
            "........|........|........|2-------|........|........|........|..5-5-55",
            -11,
        ),
        bass_octave=-1,
        kit=drums.ALTAR,
    ),
    other_gait=AS_WRITTEN,
    timbre=Timbre(1, 1, -1.5, 0, 2, 0.4, ratio=0.12),
    room=2.7,
    course=LURKS,
    breath=2.5,
    form="AB-FR",
    opens="AbF",
    round=Round(
        "C#m A F#m G#7",
        (
            "1---5---|6-5-3---|4---1---|G---2---",
            "3-2-3---|3---1---|6-5-6---|5---4---",
            "5-3-1-2-|1-G-F---|1-3-4---|2-4-5-7-",
        ),
        "1-------3-------|1-------3---n---",
    ),
    is_hard=True,
    solo=Solo(
        monks,
        "C#m C#m B B A A G#sus G#",
        "A-----B-C---B-A-|B-A-----........|D-----E-D---C-B-|B---------------|"
        "C-----D-F---E-C-|C-B-A-----------|A-----B-E-------|E-D-B-----------",
        "1---------------",
        "h...............|.",
        held=organ,
    ),
)

# The hearse: a hurdy-gurdy and four hooves, at a gallop. The funeral is late for the next one, and so is every other bar.
boss(
    "boss_cortege",
    "B minor",
    166,
    "Bm Bm/A Em/G Bm/F# Gmaj7 Em7 C#m7b5 F#7 Bm/D D C/G Bm/F# Bm Bm/A C#m7b5,F#7 Bm",
    "1-1-1321|.3-2-1--|4-4-4654|.5-4-3--|1-1-1321|.3-2-1--|4-4-4654|5---....|"
    "5-5-5765|.a-7-5--|6-6-d-ba|.a-5-3--|1-1-1321|.3-2-1--|4-2-5-7-|a---....",
    "B B/D# E B/F# E B/D# C#7/E# B/F#,F#7 B B7/A E/G# Em/G B/F# C#7/E# F#7 B",
    ".5--a-b-|c-----a-|d-^c-b-a-|a---5---|.6--a-b-|c-----a-|b---a-6-|5---7---|"
    ".a--5-a-|c---b-a-|d-----a-|6---7-a-|a------.|6---b---|7---b---|a------.",
    Band(
        gurdy,
        violin,
        violin,
        (
            harmonium,
            "..x...x...x...x.|..x...x...x.x.x.|..x...x...x...x.|..x.x.x.....x.x.",
            "..x...x...x.x.x.|..x...x...x...xx|..x...x...x.x.x.|..x.x.x.x.x.x.xx",
            "x-------x-------|x-------x---x---",
            -10,
        ),
        (
            low_strings,
            "1...3...1...3.n.|1...3...1.1.3.n.|1...2...3...3.n.|1...3...1.2.3.4.|"
            "1...3...1...3.n.|1...3...1.1.2.n.|1...3...1...1.3.|1...1...3.3.1.n.",
            "1.1.3.1.1.1.3.n.|1.1.3.1.1.2.3.n.|1.1.2.1.3.1.3.n.|1.1.3.1.1.2.3.4.|"
            "1.1.3.1.1.1.3.n.|1.1.3.1.1.3.2.n.|1.1.3.1.1.1.3.1.|1.1.1.1.3.3.1.n.",
            "1-....3-1-....3-|1-....3-1-..2-n-|1-....3-1-....3-|1-....3-4-..3-n-",
            -4,
        ),
        ("k.sssh.hk.sssh.h|k.sssh.hk.ssssss", "khssshkhkhssshkh|khssshkhkhssssss", "k.hh....s.hh....", -3),
        colour=(bell, "1.......|........", -8),
        warmth=horn,
        bass_octave=-1,
        kit=drums.HOOVES,
        counter=(
            horn,
            "E---------------|C-------E-E-E-1-|D-------F-------|E-------C-------|"
            "E---------------|C-------D-D-D-1-|D-------F-------|E---....B-D-E-G-|"
            "1-------E-------|G-------E-------|F-------D-------|E-------C-------|"
            "E---------------|C-------E-E-E-1-|D-------E-------|C-----------....",
            "....C-D-E-------|1-------E-------|....D-E-F---D---|E-------C-------|"
            "F-------1-------|1-------E-------|F-------D-------|1-------G-------|"
            "1---------------|....E-F-G---E---|F-------D-------|F-------1-------|"
            "1-------E-------|D-------F-------|E-------D-------|C-D-E-1---------",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    higher=2,
    timbre=Timbre(2.5, 2.5, 2.5, -2, 0, 0.4, ratio=0.12),
    rise="G Em G Em A F#7 A F#7",
    room=1.1,
    breath=2.5,
    form="H^A-FG",
    course=HALVES,
    is_hard=True,
    solo=Solo(
        clarinet,
        "D D7 G G#dim7 D/A B7 Em7,A7 F#7",
        "3-.3--5---7-5---|7-.7--5---4-3---|6-.6--a---6-5---|a-.a--c---a-6---|"
        "5-.c--a-7-5-3---|5---7---3---....|4-6-a-6-7---2---|7---5---4---2---",
        "1.....3.1...3...|1.....3.1...3.n.",
        "k.sss...k.sss...",
        held=harmonium,
    ),
    opens="AFG",
    swing=0.33,
)

# The great bell: it counts the hours, a stroke more at the end of each line, while chains keep the time.
boss(
    "boss_toll",
    "C minor",
    126,
    "Cm Fm/C G7/B Cm Abmaj7 Dbmaj7 Dm7b5,G7 G7 Ab Eb/G Fm G7 Cm Fm/C G7/B Cm",
    "5---3--45-------|6---4--56-------|7--6--5-4---2---|1---------------|"
    "5---3--45-------|6---4--6b-------|4--3--2-G---2---|5-------5-------|"
    "..1-1-2-3-------|..3-2-1-G-------|..F-F-G-1-------|G---G---G-------|"
    "5---3--45-------|6---4--56-------|7--6--5-4---2---|1---1---1---1---",
    "Eb Cm Ab Fm Dm7b5 G7 Cm7 Cm Ab Fm Db Ab/C Fm Ab/Eb Db Db",
    "c-b-a-7-|a-7-6-5-|6-7-a-7-|a-6-5-4-|4-5-4-2-|5-4-2-G-|1-2-3-5-|a------.|"
    "c-b-a-6-|a---6---|b-a-6-4-|6-5-3---|a-6-5-4-|6-5-3-1-|4-5-6-b-|b------.",
    Band(
        bell,
        horn,
        glass,
        (
            harp,
            "1...2...3...2...|1...2...3...4...|1...3...4...3...",
            "1.2.3.2.1.2.3.2.|1.2.3.4.3.2.1.2.|1.3.4.3.1.3.4.3.",
            "1---2---3---2---|1---2---3---4---|1---3---4---3---",
            -11,
        ),
        (
            low_strings,
            "1-----------1---|--------1-------|----1-----------|1-----------1---|"
            "--------1-------|----1-----------|1-----------1---|--------1-----n-",
            "1...1...1...1...|1...1...1...3.4.",
            "1-----------1---|--------1-------|----1-----------|1-----------1---|"
            "--------1-------|----1-----------|1-----------1---|--------1-------",
            -6,
        ),
        (
            "k...h...h...k...|h...h...k...h...|h...k...h...h...|k...h...h...k...|"
            "h...h...k...h...|h...k...h...h...|k...h...h...k...|h...h...k...h.st",
            "k..hs..hs..hk..h|s..hs..hk..hs..h|s..hk..hs..hs..h|k..hs..hs..hk..h|"
            "s..hs..hk..hs..h|s..hk..hs..hs..h|k..hs..hs..hk..h|s..hs..hk..hksst",
            "k...........h...|........k.......|....h...........|k...........h...|"
            "........k.......|....h...........|k...........h...|........k.......",
            -3,
        ),
        colour=(bell, "........|........|1.......", -5),
        warmth=monks,
        octave=-1,
        second_octave=1,
        answer_octave=-1,
        has_fills=False,
        bass_octave=-1,
        kit=drums.CHAINS,
        counter=(
            cello,
            "........E-------|........F---D---|D-------B-------|..C-D-E-1-------|"
            "........E-------|........F---D---|D-------B-------|................|"
            "C-------F-------|E-------C-------|D-------F-------|..D-E-F-G-------|"
            "........E-------|........F---D---|D-------B-------|................",
            "G---------------|E-------C-------|C-------F-------|F-------D-------|"
            "D-------F-------|G-------B-------|C-------E-------|E---C-E-1---G---|"
            "1-------C-------|D-------F-------|F-------D-------|C---------------|"
            "1---------------|C-------F-------|F-------D-------|....D-F-D---F---",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait="x-------------.. x-----------x--- x---x---x-x----- x---x---x-----x-",
    higher=2,
    timbre=Timbre(-0.5, -2.5, 3, 1.5, 2, 1, ratio=0.12),
    rise="Fm Fm Fm Fm G7 G7 G7 G7",
    room=2.8,
    course=replace(STOPS, chords=".... 568. .... 689."),
    breath=2.5,
    form="A-RE",
    opens="AE",
    is_hard=True,
    solo=Solo(
        monks,
        "Ab Eb/G Fm Cm/Eb Db Ab/C Bbm7 G7",
        "1-------G-1-----|G-------E-------|F-------E-F-----|E---------------|"
        "F-------2-------|1-------F-------|D-------F-------|G-------D---B---",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1---------------|1-------1-------",
        "h...............|........h.......|....h...........",
        held=choir,
    ),
    round=Round(
        "Cm Gm/Bb Ab G7",
        (
            "5---3---|5---2---|6---3---|2------.",
            "1-2-3-1-|2-1-G-2-|1-2-3-1-|G-2-4---",
            "a-7-5-3-|b-a-7-5-|c-b-a-6-|5-4-2-G-",
        ),
        "1-----------1---|1-----------1---|1-----------1---|1-------1-----n-",
    ),
)

# --- The forge ---

# The dragon: trombones as low as he is large, over hammers. He is slow to get up, and then not slow.
boss(
    "boss_dragon",
    "E phrygian",
    104,
    "Em Em/G Em F/A Em Em/G Dm/F F,Em Am Em/G Bb A Em Em/G F/A Em",
    "1-----1-2---1---|5-----4-3-2-1---|1-----1-2---1---|6-----5-4-------|"
    "1-----1-2---1---|5-----4-3-2-1---|4---5---6-7-----|6---4---5-------|"
    "6---6---7-a-----|--7---5-------6-|7---b-----------|a---4-----------|"
    "1-----1-2---1---|5-----4-3-2-1---|6-----5-4---2---|1-----------....",
    "Am7 G Fmaj7 E Am7 G Fmaj7 E Am7/C G/B Am F Dm G7 Am A",
    "6-7-a7676-5-6---|5-6-76565-4-5---|4-5-65454-3-4---|3-------5-3-1---|"
    "6-7-a7676-7-a---|7-a-ba7a7-6-7---|a-b-cbaba-7-6---|5-------3-4-5---|"
    "a---c-----b-a---|c---7-------a-b-|a-b-cbaba-7-6---|6-------4-------|"
    "4-5-65454-5-6---|5-6-76565-6-7---|a-------6-7-a---|4---3-4---------",
    Band(
        trombones,
        shawm,
        horn,
        (
            growl,
            "x.........x.x...|x...........x...|x.........x.x...|x...x...x.x.xx..",
            "x.....x...x.xxxx|x.....x...x.x...|x.....x...x.xxxx|x.x.x.x.x.xxxxxx",
            "x-------........|x-------....x-x-",
            -9,
        ),
        (
            low_strings,
            "1---------1-1---|1---1-1---1-1111|1---------1-1---|1---1-1---3-4-3-|"
            "1---------1-1---|1---1-1---1-3-4-|1---------3-1---|1---1-1---1-1111",
            "1-1---1---1-1---|1-1---1-1-1-1111|1-1---1---1-3---|1-1---3-3-4-4433|"
            "1-1---1---1-1---|1-1---1-1-3-3344|1-1---1---3-1---|1-1---1-1-1-1111",
            "1---------1-3---|1---------3-4---|1---------1-3---|1---3---4---3-1-|"
            "1---------1-3---|1---------3-4---|1---------3-1---|1---3---4---3-n-",
            -4,
        ),
        ("k.........k.s...|k.....k...s.tttt", "k..h..h..hk.s..h|k..h..k..hs.ttuu", "k.........k.s...", -2),
        colour=("drums", "m.......|....m...", -7),
        warmth=monks,
        octave=-2,
        above=horn,
        answer_octave=-1,
        kit=drums.SCALES,
        counter=(
            horn,
            "E---------------|C-------E-------|E-----------F-E-|F-------D-------|"
            "E---------------|1-------E-------|2-------D-------|F-------E-------|"
            "1-------F-------|E-------C-------|2-------G-------|1-------F-------|"
            "E---------------|C-------E-------|F-------D-------|E-----C-A-------",
            "D-------A-------|C---------------|B-------D-------|A---------------|"
            "D-------A-------|C---------------|D---------------|A-------C-B-A---|"
            "C-------A-------|C-------E---D---|D-------A-------|D-------B-C-D-F-|"
            "D-------B-------|C-------B-------|A-------D-------|D-------A---D---",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(4, -1, 1, 5, 0, 0.8),
    room=1.6,
    breath=2.5,
    course=HALVES,
    form="H-AE",
    is_hard=True,
    solo=Solo(
        harp,
        "E C#m A E/G# F#m C#m B7 B7",
        "5-----3-1-------|3-----5-6-------|a-----6-4-------|5-------3-------|"
        "6-----4-2-------|3-----5-6-------|7-----5-4-------|2---4---5---7---",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1---------------|1-------1-------",
        held=monks,
    ),
)

# The snake: a shawm and a goblet drum, as charmers have them. Its tune grows with it, until it has its full length.
boss(
    "boss_coils",
    "D phrygian",
    162,
    "Dm Dm/F Bb/D Eb,Dm Dm Dm/F Gm/Bb F/A Gm Gm/Bb Ab/C Gm Dm Dm/F Eb/G Dm",
    ".1235---|.12356-5|.6543---|2---1---|.1235---|.12356-7|.6546---|7---5---|"
    ".567a---|.567ab-a|b-------|a-7-6---|.1235---|.12356-5|.1234567|a---....",
    "D Eb/D D Eb/D Gm7 F/A Eb D Gm7/Bb F/A Gm Eb/G Cm7 D7 Gm Gm",
    "12345-------4-3-|4-------2---....|4567a-------7-6-|6-------4---....|"
    "67abc-------b-a-|7-------5---....|b-a-7-6-4---6---|5-------........|"
    "67abc-------d-c-|c-------7---....|4567a-------b-a-|b-------6---....|"
    "7abcd-------c-b-|c-b-a-7-5-------|d-------b-a-6---|4-------........",
    Band(
        shawm,
        violin,
        flute,
        (mandolin, "12..13..12..13..", "12..13..12..1313", "1---2---3---2---", -7),
        (round_bass, "11..11..11..3.2.|11..11..11..4.2.", "1111111111113322", "1--1--3--1--3-1-", -4),
        ("kx..xx..kx..sx..", "kxh.xxh.kxh.sxh.|kxh.xxh.kxh.sstu", "k..x..k..x..s.x.", -3),
        warmth=harmonium,
        colour=("drums", "x..xx.x.", -8),
        kit=drums.GOBLET,
        counter=(
            clarinet,
            "A---------------|C-------E-------|C-------F-------|B-------A-C-E-F-|"
            "A---------------|C-------E-------|D-------F-------|C-------E-F-G-E-|"
            "D-------F-------|1-------D-------|B-------E-------|D-------F-E-F-G-|"
            "A---------------|C-------E-------|D-------B-------|E-------F-E-D-C-",
            "E---------------|D-----------DEFG|1---------------|D-----------DEFG|1-------D-------|"
            "C-----------BCDE|F-------D-------|E-------ABCDE---|F-------1-------|G-----------DEFG|"
            "1-------F-------|D-----------EFG1|2-------G-------|C-------E-------|F-------D-------|"
            "D-------DEFG1---",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    rise="Gm Gm Bb Bb Cm Cm Eb Eb",
    breath=3,
    timbre=Timbre(3, 3, 5, 4, 2, 1.1),
    room=1.2,
    course=LURKS,
    form="A-BFD3",
    is_hard=True,
    solo=Solo(
        guitar,
        "D D Eb/D D D Gm/D Eb/D D",
        "1-----2-1-------|3-4-3-2-1-------|2-----3-4-------|3-----2-1-------|"
        "5-----6-5-4-3---|6---5-4---------|4-6-4-3-2-------|1---------......",
        "1---------------",
        "kx..xx..kx..sx..",
        held=harmonium,
    ),
    opens="abF",
)

# The pillbox: orders at a sickbed, from a small loudspeaker, always after the beat of a press that never stops.
boss(
    "boss_ward",
    "D minor",
    130,
    "Dm Dm/C Bb A7 Dm Dm/C Gm/Bb F/A F Gm/Bb Eb Dm/A,A7 Dm Dm/C Em7b5 Dm",
    "....1.115-------|....5.543-------|....1.116-------|....5.542-------|"
    "....1.115-------|....5.543-------|....1.11a-------|....7.765-------|"
    "5--6--7---------|6--7--a---------|b---------------|a-------7-------|"
    "....1.115-------|....5.543-------|....6.642-------|....1.111-------",
    "F Bb/D F/A Bb/D Gm7 Eb/G Bb,A7 A Dm Bbmaj7 F C/E Gm C7 F/C F",
    ".5345-1-|6-4-3---|5-345-a-|6---....|.6456-4-|4-6-b---|a-6-5-7-|5---....|"
    ".a567-a-|c-b-a---|c-abc-7-|b-7-4---|6-456-a-|b-a-7-6-|5-567-b-|c------.",
    Band(
        chip,
        overdrive,
        lead,
        (
            stab,
            "........x.x.....|..........x.x...|........x.x.....|....x.x.x.x.....",
            "....x...x.x...xx|....x...x.x.....|....x...x.x...xx|x.x.x.x.x.x.xxxx",
            "x-......x-......|x-......x-..x-..",
            -10,
        ),
        (
            growl,
            "1.1.....1.1...1.|1.1.....3.3...n.|1.1.....1.1...1.|1.1.....2.3...n.|"
            "1.1.....1.1...1.|1.1.....3.3...4.|1.1.....1.1...1.|1.1...3.1.3.4.n.",
            "1.1.1.1.1.1.1.13|1.1.1.1.3.3.3.n.|1.1.1.1.1.1.1.13|1.1.1.1.2.2.3.n.|"
            "1.1.1.1.1.1.1.13|1.1.1.1.3.3.4.4.|1.1.1.1.1.1.1.13|1.1.3.3.1.1.4.n.",
            "1.1.....3.......|1.1.....3...n...|1.1.....3.......|1.1...3.4...n...",
            -6,
        ),
        ("khkhh.shkhkhh.hh|khkhh.shkhkhssss", "khkhhhshkhkhhhsh|khkhhhshkhkhssss", "khkhh.h.s.hhh.h.", -2),
        colour=(stab, "1...1...", -12),
        warmth=pad,
        second_octave=-1,
        kit=drums.PRESS,
        counter=(
            lead,
            "E---------------|C-------A-------|C-------F-------|B-------D-------|"
            "E---------------|C-------A-------|F-------D-------|C-------E---G---|"
            "E-------C-------|D-------F-------|D---E---F---G---|C-------B-------|"
            "E---------------|C-------A-------|D-------F-------|E-------A-------",
            "E-------C-------|F-------C-------|E-------C-------|C---D---F---D---|"
            "D-------F-------|F-------D-------|F-------E-------|G---E---G---2---|"
            "1-------E-------|1-------C-------|G-------E-------|G-------D-------|"
            "F-------1-------|G-------D---F---|E-------G-------|E-D-E-F-G-------",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(-5, 1, 1, -1, 1, 0.5),
    rise="Dm Dm Edim Edim F F A7 A7",
    room=0.7,
    form="AB-FD3",
    course=DRILLS,
    solo=Solo(
        glass,
        "Bb F/A Gm Dm/F Eb Bb/D Em7b5 A7",
        "a---7---6-------|7---6---5-------|6---5---4-------|5---4---3-------|"
        "4-6-b-----------|a-------6-------|4---6---b-------|7-------5-------",
        "1---------------",
        "k.k.............",
        against=(
            harmonium,
            "F---------------|E-------C-------|D-------F-------|C-------A-------|"
            "D-------F-------|F-------1-------|D-------B---D---|E-------G-------",
            -3,
        ),
    ),
    opens="abF",
)

# The night light: a music box, which rocks in threes. It was meant to help children sleep.
boss(
    "boss_lullaby",
    "F major",
    104,
    "F Dm,C7 F/A Bb,F F7/Eb Bb/D,C7 Am/C Bb,C7 Dm Am/C Db C7 F Dm,C7 Bb,C7 F",
    "5--3--5--3--|6--5-32-----|5--3--5--3--|4--3-21-----|"
    "5--3--5--3--|6--5-32-----|5--3--5--3--|4--3-42-----|"
    "6--6-7a-----|5--5-67-----|a-----------|7--5--4--2--|"
    "5--3--5--3--|6--5-32-----|4--3--4--2--|1--------...",
    "Fm Bbm7/Db Bbm C Fm Bbm7/Db Eb7 Ab Db Ab/C Bbm Fm/Ab Bbm7 Eb7 Ab Bbm7,C7",
    "1---5---|6---a---|a-7-6---|5------.|1---5---|6---a---|b---d---|c------.|"
    "a---c---|c---7---|6-_7-a---|c-b-a---|a-7-6---|4---b---|c---5---|3---2---",
    Band(
        music_box,
        cello,
        choir,
        (
            harp,
            "1.2.3.1.2.3.|1.2.3.4.3.2.",
            "123123123123|123432123432",
            "1-----2-----|3-----2-----",
            -9,
        ),
        (
            round_bass,
            "1--1--3--1--|1--1--3--n--|1--1--3--1--|1--1--2--3--",
            "1--1.11--1.4|1--1.13--3.n|1--1.11--1.3|1--2.13--3.4",
            "1-----3-1---|1-----3-n---|1-----3-1---|1--3--4--3--",
            -7,
        ),
        ("b.....s.....|b.....s...x.", "b.hh.hs.hh.h|b.hh.hs.ssss", "b...x.s.x...", -3),
        warmth=choir,
        octave=1,
        answer_octave=-1,
        bass_octave=-1,
        kit=drums.NURSERY,
        counter=(
            clarinet,
            "A-----C-----|F-----G-----|E-----C-----|D-----C-----|"
            "C-----A-----|D-----E-----|C-----G-----|F-----E-----|"
            "F-----A-----|G-----E-----|F-----A-----|B-----D--E--|"
            "A-----C-----|F-----G-----|F-----E-----|C-----------",
            "5-----3-----|3-----1-----|4-----6-----|5--4--2--7--|"
            "a-----5-----|6-----3-----|2-----4-----|5--7--5--3--|"
            "3-----1-----|3-----5-----|4-----1-----|5-----3-----|"
            "1-----4-----|2--4--6--4--|5-----3-----|4--6--5--7--",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait="x----------- x-------x--- --x-----x--- --x-----x-x- x-------x-x-",
    breath=3,
    timbre=Timbre(1, -5, -3, 4, 5, 1.2),
    rise="Dm Dm Bb Bb Gm Gm Csus C7",
    room=2.0,
    course=FADES_TWICE,
    form="AM-E",
    is_hard=True,
    solo=Solo(
        marimba,
        "Db Ab/C Bbm Fm/Ab Gb Db/F Gm7b5 C7",
        "5--6--5--3--|5--6--5-----|6--a--6--3--|5-----3-----|"
        "4--5--6--4--|5--6--5--3--|4-----3-----|2--4--7-----",
        "1-----------",
        key="Db major",
        held=choir,
    ),
)

# --- The last boss: a waltz for the lamplighter on the game's own tune, a march for the giant, and what is left ---

# May I have this dance? The game's own tune, by all the strings of a ball.
boss(
    "dize_waltz",
    "F# minor",
    160,
    "F#m F#m A/E Dmaj7 Bm7 C#7/B F#m/A F#m F#m F#m/E A/C# G F#m/C# C#7 F#m F#m/E "
    "D D/F# A/E A Bm Bm/D C#7 C#7/E# F#m F#m A/E Dmaj7 Bm7 C#7/B F#m F#m",
    "5-----|a--abc|------|a-----|d--cb-|b--a7-|a-----|-.....|"
    "5-----|a--abc|------|f---d-|c--ba-|b--a7-|5-----|-.....|"
    "..6-6-|a-6---|..5-5-|7-5---|..4-4-|6-4---|..5-5-|7---b-|"
    "5-----|a--abc|------|a-----|d--cb-|b--a7-|a-----|-.....",
    "A A E/G# E F#m F#m/E D D Bm Bm A/C# A G#m7b5 G#7/B# C# F#m/E A A E/G# E F#m7 F#m7 B7/D# B7 Bm Bm A/C# A Bm7 E7 A A",
    "5-6-7-|c-----|b-a-b-|7-----|a-7-a-|c-----|6-a-c-|a-----|"
    "d-----|d-c-a-|c-----|c-b-7-|b-----|b-a-6-|7-----|5-----|"
    "5-6-7-|c-----|b-a-b-|d-----|c-b-c-|e-----|d-c-a-|6-----|"
    "a-6-a-|d-----|c---7-|5-----|4-6-a-|b---7-|c-----|-.....",
    Band(
        strings,
        horn,
        cello,
        (
            pizzicato,
            "..x.x.|..x.x.|..x.x.|..x...",
            "..x.x.|..x..x|..x.x.|..x.xx",
            "1-2-3-|4-3-2-|1-2-3-|4---3-",
            -9,
        ),
        (low_strings, "1--3--|1---3-", "1--3--|1-1-3n", "1--3--", -4),
        ("b..h..|b.h.h.", "b..hs.|b.hshs", "b..h..", -3),
        quiet="x...x.|x...xx",
        second_octave=-1,
        answer_octave=-1,
        bass_octave=-1,
        kit=drums.BALL,
        counter=(
            clarinet,
            "A-C-E-|E-----|C-E-G-|F-----|"
            "F---D-|D---E-|1-E-C-|A-C-E-|"
            "1-----|E---C-|E-----|F-----|"
            "E-----|E---G-|1-E-1-|E-C-A-|"
            "F-----|1-F-1-|E-----|G-E-G-|"
            "F-----|1-F-D-|E-G-2-|B-D-E-|"
            "A-C-E-|E-----|C-E-G-|F-----|"
            "F---D-|D---E-|A-C-E-|A-C-E-",
            "C-----|E-G-E-|D-----|B-D-G-|"
            "1-----|E-C-E-|F-----|1-F-C-|"
            "D-----|F-1-F-|E-----|G-E-C-|"
            "D-----|B-D-B-|E-----|E-D-C-|"
            "C-----|E-G-E-|D-----|G-D-B-|"
            "E-----|1-E-C-|D-----|F-1-F-|"
            "D-----|F-D-F-|E-----|G-E-G-|"
            "1-----|G---D-|E-----|G-E-C-",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait="x----- x>------ x----- --x--- x---x- x-x-x- x>x-x---",
    beats=3,
    timbre=Timbre(-4, 4, -5, 5, 0, 0.6),
    rise="Bm Bm C#m C#m D D E E Bm Bm Bm Bm C#7 C#7 C#7 C#7",
    room=2.0,
    form="AT-E",
    course=WAKES,
    is_hard=True,
    solo=Solo(
        piano,
        "D A/C# Bm D/A G D/F# Em A7 D A/C# Bm F#7 G G#m7b5 C#7 C#7",
        "a---c-|c-----|6-a-d-|c-----|"
        "b---d-|c---a-|b---7-|5-----|"
        "a---c-|e-----|d-c-a-|e---c-|"
        "d---b-|d---b-|5-7-b-|7-----",
        "1-----|3-----",
        "h.....|......",
        against=(
            harp,
            "3-----|5-6-7-|4-----|6-5-3-|4-----|3-----|4-----|3-4-5-|"
            "6-----|c-b-7-|6-----|7-----|6-----|6-----|4-----|4-2-5-",
            -4,
        ),
    ),
    breath=3,
)

# Something large has both hands on the edge: a choir and great drums, two heavy steps and a long one.
boss(
    "dize_march",
    "F# minor",
    126,
    "F#m D F#m/A E/G# F#m D/F# Bm C#7 D E G F#m/C#,C#7 F#m D Bm,C#7 F#m",
    "1----1----5-----|6----5----3-----|1----1----5-----|4----3--2-------|"
    "1----1----5-----|6----5----3-----|4----5----6-----|5---------------|"
    ".....c----a-----|.....b----7-----|.....b----d-----|c---------7-----|"
    "1----1----5-----|6----5----3-----|4----3----2-----|1---------------",
    "D E F# F# Bm7 E/G# F#m F#m/E Bm E/G# A D G G/B A/C# G",
    "a-5-a-6-a-7-a-6-|b-6-b-7-b-a-b-7-|c-b-a-7-c---a---|5---------......|"
    "c-a-c-b-c-d-c-b-|b-7-b-a-b-c-b-a-|a-c-e-c-a-5-3-5-|5---------......|"
    "d-a-d-b-d-c-d-b-|b-7-b-a-b-c-d-b-|c-e-c-b-a-7-5-7-|a---------......|"
    "b-a-b-d-b-a-b-d-|d-c-d-f-d-c-d-b-|7-b-d-b-7---4---|b-------------..",
    Band(
        choir,
        organ,
        trombones,
        (organ, "x....x....x.....", "x....x....x..x..", "x---------x-----", -9),
        (
            bass,
            "1----1----1-----|1----1----3--n--|1----1----1-----|1----3----4--3--|"
            "1----1----1-----|1----1----2--3--|1----1----1-----|1----1----1--3--",
            "1-11-1-11-1-1134|1-11-1-11-3-33n-|1-11-1-11-1-1134|1-11-3-33-4-4431|"
            "1-11-1-11-1-1134|1-11-1-11-2-2233|1-11-1-11-1-1134|1-11-1-11-1-1334",
            "1----1----3-----|1----3----4--n--|1----1----3-----|1----3----1--n--|"
            "1----1----3-----|1----3----4--n--|1----1----3-----|1----3----4--3--",
            -4,
        ),
        ("b....b....s.....|b....b....s.tttt", "b.h.hb.h.hs.h.h.|b.h.hb.h.hssssuu", "b....h....s.....", -1),
        colour=("drums", "h.h.h.hh", -7),
        warmth=monks,
        octave=-1,
        kit=drums.GIANT,
        counter=(
            horn,
            "3----3----3-----|3----3----1-----|5----5----3-----|2----4----4-----|"
            "3----3----3-----|3----3----1-----|1----1----4-----|2---4---5---7---|"
            "3----3----1-----|4----4----2-----|4----4----6-----|5---------7-----|"
            "3----3----3-----|3----3----1-----|1----4----7-----|a---5---3---1---",
            "6-------3-------|4-------2-------|1-------3-------|1-1-3-----5-5-a-|"
            "6-------3-------|7-------4-------|5-------3-------|1-1-3-----5-5-a-|"
            "4-------6-------|2-------7-------|3-------5-------|6-6-a-----c-a-6-|"
            "4-------6-------|2-------4-------|3-------7-------|4-4-6-----2-2-4-",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(5, -2, 5, -2, 0, 0.4),
    rise="D D F#m F#m A A C#7 C#7",
    room=2.0,
    course=HALVES,
    form="AH-GF",
    is_hard=True,
    solo=Solo(
        bell,
        "A E/G# F#m D A/C# Bm7 E7 C#7",
        "3-5-7-----5-3---|4-7-b-----7-4---|a-----c-a-5-----|6-a-c-----a-6---|"
        "7-c-e-----c-7---|d-----c-a-6-----|b-----a-7-4-----|5---7---b-------",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1---------------|1----1----1-----",
        "h.......h.......",
    ),
    opens="abF",
)

# All the lights there ever were.
boss(
    "dize_last",
    "F# minor",
    168,
    "F#m Dmaj7 A/C# C#7 F#m D/F# Bm7 Bm,C#7 D E/D F#m/C# G F#m Dmaj7 Bm7,C#7 F#m",
    "5--a--c-|.a7-6---|5--7--c-|.ba-7---|5--a--c-|c-ba-6--|4--6-7a-|.ab-7---|"
    ".6-a-bc-|.7-b-cd-|.a-c-de-|f---d---|5--a--c-|.a7-6---|d--b--7-|a---5---",
    "Dmaj7 E/G# C#m F#m D E A A/C# Bm C#m D E/G# Bm7 D/E C#7sus,C#7 F#",
    "a-c-bac-|b-7-4---|7-b-a7b-|a-5--3--|6-a-76a-|7-b-a7b-|c-e-dcba|c------.|"
    "d-cbd-a-|e-dce-b-|f-edf-c-|d--b7---|6-7-a-c-|d-c-a---|b---7---|a------.",
    Band(
        brass,
        violin,
        strings,
        (glass, "1..2..3..4..3.2.", "1.21.31.41.31.2.", "1---2---3---2---", -9),
        (
            bass,
            "1..1..1..1..1.1.|1..1..1..1..3.n.|1..1..1..3..1.3.|1..1..2..3..4.n.|"
            "1..1..1..1..1.1.|1..1..1..3..2.n.|1..1..3..4..3.1.|1..1..1.1..1.3.4",
            "1.11.11.11.113.4|1.11.11.33.33.n.|1.11.11.33.113.4|1.11.22.33.44.n.|"
            "1.11.11.11.113.4|1.11.11.33.32.n.|1.11.33.44.33.1.|1.11.11.11.13.34",
            "1--1--1---3-1---|1--1--1---3-n---|1--1--3---4-3---|1--3--4---3-n---|"
            "1--1--1---3-1---|1--1--2---3-n---|1--3--4---3-1---|1--1--1---1-3---",
            -6,
        ),
        ("k..s..k..s..k.s.", "k.hs.hk.hs.hk.s.|k.hs.hk.hs.sssss", "k..h..h.s...h...", -2),
        counter=(
            horn,
            "3---------------|........3-5-6---|3---------------|........2-4-5---|"
            "3-------1-------|6-------3-5-6---|4-------6-------|4-------5-4-2-4-|"
            "3-------1-------|4-------2-------|5-------3-------|4-------6-------|"
            "3-------1-------|6-------3-5-6---|4-------2-------|3-------1-2-3-4-",
            "3---1-----------|2-----------4---|5-------2-------|1--1--2-3---5---|"
            "6-------------..|4-------7-------|3--3--4-5---7---|5-------3-------|"
            "4-------6-------|5-------7-------|a-------3-------|7-------4-------|"
            "4-------6-------|6-------3-------|4-------4-------|3--3--5-3-------",
            -7,
        ),
        warmth=choir,
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(1, -2, -1, 3, 5, 1.7),
    rise="D E F#m A D E C#7 C#7",
    room=1.6,
    form="AJ-BE",
    course=BREAKS_OFF,
    solo=Solo(
        music_box,
        "F# C#/E# D#m B F#/A# B G#m7 C#7",
        "5---a---c-------|b---a---5-------|6---a---c-------|b---a---6-------|"
        "a---c---e-------|f---d---a-------|d---b---6-------|5---7---b-------",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1-------3-------|1-------3---4---",
        held=choir,
    ),
    journey=(3, 6, 9, 0),
    higher=2,
)

# --- The rat, and whoever rises a second time ---

# On tiptoe, with everything one owns: a trumpet behind a hand creeps up by semitones, and scurries off.
RAT = boss(
    "boss_rat",
    "A minor",
    144,
    "Am Am/C Dm F/A Bb/D Am/E,E7 Am Am/C Dm Dm/F E7/G# Am",
    "1...3...4.^4.5---|....a753--------|4...6...7.^7.a---|....cba6--------|"
    "d...b...6...4...|5-------........|1...3...4.^4.5---|....a753--------|"
    "4...6...7.^7.a---|....cba6--------|7...5...4...2...|1-------........",
    "C A7/C# Dm G7 C F Dm B7/D# C/E Dm7/F G7 C",
    ".3-45-7-|5-3-1---|.4-56-a-|7-4-2---|.5-67-c-|6-a-c-a-|d-cba-6-|b-a-6-4-|"
    ".3-45-7-|6-5-4-6-|7-6-4-2-|3------.",
    Band(
        mute,
        accordion,
        bassoon,
        (
            pizzicato,
            "..x...x.........|..x...x.......x.|..x...x.........|......x...x.x...",
            "..x...x.......x.|..x...x...x.....|..x...x.......x.|x...x...x.x.x.x.",
            "....x.......x...|....x.......x.x.",
            -9,
        ),
        (
            pluck_bass,
            "1.....3.........|1.....3...1.3...|1.....3.........|1.....3...2.3.n.|"
            "1.....3.........|1...3...4...3.n.",
            "1...3...1...3...|1...3...1.1.3.n.|1...3...1...3...|1...3...2.2.3.n.|"
            "1...3...1...3...|1.1.3.3.4.4.3.n.",
            "1.......3.1.....|1.......3.1...n.|1.......3.1.....|1.......3.4.3.n.|"
            "1.......3.1.....|1...3...1...3.n.",
            -3,
        ),
        ("k..h..h.......w.|k..h..h.....hhhh", "k.hh..hk....w.w.|k.hh..hk....ssss", "k.....h.s.......", -3),
        warmth=clarinet,
        second_octave=-1,
        colour=("drums", "h.hhh.hh|h.hh.hh.", -9),
        kit=drums.TIPTOE,
        counter=(
            xylophone,
            "................|........5.a.7.5.|................|........a.c.a.6.|"
            "................|........2.4.5.7.|................|........5.a.7.5.|"
            "................|........a.c.a.6.|................|........5.3.1...",
            "....3.5.7.......|........5.3.1...|4.......6.4.....|....2.4.7.4.....|"
            "........5.7.5...|6.a.c.a.6.a.c.a.|4.......6.......|....2.4.6.4.2...|"
            "5.......3.......|4.......6.......|7.4.2.4.7...b...|3.5.7.5.3.......",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    higher=2,
    breath=3,
    timbre=Timbre(-1, -1, 2, -5, 3, 0.8),
    rise="Dm E7 Dm E7 F E7",
    room=0.9,
    course=STOPS,
    form="oA-TE",
    period=6,
    solo=Solo(
        pizzicato,
        "Am Dm/A G#dim7 Am F E7",
        "A...C...E...C...|F...D...F-E-D---|B...D...F...D...|E...1...E-C-A---|"
        "F...1...3...1...|2---G---E-------",
        "1.......3.......",
        "k..h..h.......w.",
    ),
)

# His machine knows the same tune, but it has no tiptoes: a steam organ screams it, wound up too far, over pistons.
boss(
    "boss_machine",
    RAT.key,
    176,
    RAT.chords,
    RAT.tune,
    RAT.other_chords,
    RAT.other_tune,
    Band(
        calliope,
        trombones,
        brass,
        (
            stab,
            "x..x..x...x.x...|x..x..x...x.x.x.",
            "x..x..x.x.x.x.x.|x..x..x.x.x.xxxx",
            "x.......x.x.....",
            -9,
        ),
        (
            growl,
            "1.1.1.1.1.1.3.3.|1.1.1.1.3.3.4.n.",
            "1.111.111.113.33|1.111.113.334.nn",
            "1.....1.3.......|1.....1.3...4.n.",
            -5,
        ),
        ("k...s.k.k...s...|k...s.k.k.s.s.ss", "k.h.s.kkk.h.s.h.|k.h.s.kkk.s.ssss", "k...h...s...h...", -2),
        warmth=low_strings,
        answer_octave=-1,
        chords_octave=-1,
        colour=("drums", "h.hhh.hhh.hhh.hh", -8),
        kit=drums.PRESS,
        counter=(
            mute,
            "................|........C.E.D.C.|................|........C.F.E.C.|"
            "................|........E.G.E.B.|................|........C.E.D.C.|"
            "................|........D.F.E.D.|................|........E.C.A...",
            "3-------5-------|5-------3-------|4-------6-------|4-------2-------|"
            "5-------3-------|6-------3-------|4-------6-------|4-------6-------|"
            "5-------3-------|4-------6-------|4-------2-------|3-------5-------",
            -7,
        ),
    ),
    gait="x--x--x-x-x----- x-x-x-x-x-x-x--- x--x--x-x------- ..x-x-x-x------- --x-x-x-x-x----- x---------x-x-r-",
    other_gait="x-----x-----x--- x--x--x-----x--- x-----x---x-x--- x-x-x---x---x---",
    breath=3,
    timbre=Timbre(0, 3, 1, 2, 2, 0.5),
    rise="Dm E7 Dm E7 F E7",
    room=1.0,
    course=ASKS,
    form="AT-BE",
    opens="ATE",
    period=6,
    is_hard=True,
)

# The boxing match: a gallop for a xylophone that trips over its own feet, and a trombone that is hit by it.
BOXING = boss(
    "boxing",
    "G major",
    152,
    "G G D7/F# D7 Am7 D7 G G,D7 G G/B C C#dim7 G/D E7 A7,D7 G",
    "5^4531-3-|5-a-5---|4342G-2-|4-7-4---|6^5642-4-|7-6-5-4-|3-5-a-5-|3-1-2---|"
    "5^4531-3-|5-a-b-a-|d-c-a-6-|6---a---|5^453-5-3|c-a-6-5-|2-4-7-b-|a--5a--.",
    "Em B7/D# Em/G Am Em/B B7 Em D7 G D/F# C/E G/D Am C#dim7 B7 D7",
    "6---5-6-|7---5-7-|a---6-a-|b-a-6---|c---a-c-|b-7-5---|6-------|..4-6-7-|"
    "5---3-5-|7---5-7-|a---6-a-|c-b-a---|b---6-b-|a-6-4---|5-7-b---|7---4---",
    Band(
        xylophone,
        trombones,
        clarinet,
        (piano, "..x...x.", "..x...x.|..x...xx", "..x...x.", -8),
        (
            tuba,
            "1---3---|1---3---|1---3---|1---3-n-",
            "1---3---|1---3-n-",
            "1---3---|1---3---|1---3---|1-3-4-n-",
            -3,
        ),
        ("k.s.k.s.k.s.k.s.|k.s.k.s.k.ssk.ss", "k.s.k.ssk.s.k.ss|k.s.k.ssk.ssssss", "k...s...k...s...|k...s...k...s.ww", -3),
        warmth=accordion,
        answer_octave=-1,
        colour=("drums", "..w...w.|..w.w.ww", -8),
        kit=drums.RING,
        counter=(
            flute,
            "........|....a-5-|........|....b-c-|........|....b-4-|........|........|"
            "........|....5-a-|........|....6-4-|........|....6-c-|........|....a---",
            "....a-c-|....b-7-|....a-c-|....d-c-|....c-a-|....b-7-|..c-a-6-|........|"
            "....a-c-|....7-b-|....a-d-|....a-c-|....d-b-|....a-6-|....7-b-|....b-7-",
            -7,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=2,
    timbre=Timbre(0, 1, 1, 0, 2, 0.6),
    room=0.9,
    course=BREAKS_OFF,
    form="A-BF",
    opens="AbF",
    is_hard=True,
)

# For those who rise a second time: a guitar that is too loud, and can't wait for the beat's end.
boss(
    "boss_fury",
    "C minor",
    186,
    "Cm Cm/Bb Ab Ab/C Cm Cm/Eb Fm G7 Ab Bb/D Db/F Cm/G,G7 Cm Cm/Bb Ab,G7 Cm",
    ".565-ac-|a753....|.676-ac-|cba6....|.565-ac-|a753....|.454-6a-|b-a-7-5-|"
    "c---b-ab|-ab-7--a|-bcd----|c---b-7-|.565-ac-|a753....|.676.b-7|a-------",
    "Ab Ab/C Bb Bb/D Cm Cm/Eb Eb Eb/G Fm Fm/Ab Ab Abmaj7 Ab Bb C C",
    "6-a--c--|c-b-a---|7-b--d--|d-c-b---|a-c--e--|e-d-c-a-|7-c--e--|e-d-c---|"
    "d-c-a-6-|6-a--d--|c-b-a-6-|6-a--c--|c-b-a---|d-c-b---|e------.|5---a---",
    Band(
        overdrive,
        trumpet,
        lead,
        (
            overdrive,
            "x...x...x.x...x.|x...x...x.x.x.x.|x...x...x.x...x.|x.x.x.x.xxxx....",
            "x.x.x.x.x.x.xxxx|x.x.x.x.xx.xx.xx|x.x.x.x.x.x.xxxx|xx.xx.xxxx.xx.xx",
            "x-------x-------|x-------x---x---",
            -9,
        ),
        (
            growl,
            "111.111.1.1.1.1.|111.111.1.1.3.n.|111.111.1.1.1.1.|111.111.3.3.4.n.|"
            "111.111.1.1.1.1.|111.111.3.3.1.n.|111.111.1.1.2.2.|111.333.4.3.1.n.",
            "111.111.111.1134|111.111.333.33n.|111.111.111.1134|111.111.333.44n.|"
            "111.111.111.1134|111.111.333.11n.|111.111.222.2233|111.333.444.3311",
            "1.1.1---3.3.3---|1.1.1---3.3.n---|1.1.1---3.3.3---|1.1.1---3.4.3---",
            -6,
        ),
        ("kkk.s...kkk.s...|kkk.s...kkksssss", "kkkhshh.kkkhshh.|kkkhshh.kkssssss", "k.k.k...s.s.s...", -2),
        warmth=choir,
        octave=-1,
        chords_octave=-1,
        answer_octave=-1,
        kit=drums.RAGE,
        counter=(
            strings,
            "5---------------|5-------5.5.3---|3-------1-------|6-------6.6.3---|"
            "5---------------|3-------5.5.3---|6-------4-------|2---4---5---7---|"
            "3-------6-------|4-------2-------|6-------4-------|3-------2-4-5-7-|"
            "5---------------|5-------5.5.3---|3-------2-------|3---2---1-------",
            "3-------1-------|..6-5-6-3---1---|2-------4-------|..7-6-7-4---2---|"
            "..5-4-5-3---1---|5-------3-------|..7-6-7-5---3---|..5-4-5-3---7---|"
            "6-------4-------|..6-5-6-4---1---|3-------1-------|..6-5-6-3---5---|"
            "6-------3-------|7-------4-------|..5-4-5-3---1---|3-4-5---a-------",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(-5, 5, 0, 3, 0, 0.4),
    rise="Cm Cm Db Db Fm Fm G7 G7",
    room=1.0,
    form="^A-A3E",
    is_hard=True,
    solo=Solo(
        mandolin,
        "Fm Cm/Eb Db Ab/C Bbm Fm/Ab G7sus G7",
        "D-------F-E-D---|E-------C-------|F-------D-------|C-------F-------|"
        "G-------D-------|1-------F-------|1-------D-------|B-------D---G---",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1.1.1.1.1.1.1.1.|1.1.1.1.1.1.1.1.",
        "k.k.............|k.k.............|k.k.............|k.k.....k.k.....",
        held=tremolo,
    ),
)

# --- The heroes' pasts ---

# Whoever has no tune of his own gets this one: a horn, at a gallop.
boss(
    "boss",
    "E minor",
    152,
    "Em G/D Cmaj7 D/F# Em G/B Am7 B7 C G/B F Em/B,B7 Em G/D Am7,B7 Em",
    "1--1--2-3-------|3--2--1-5-------|1--1--2-3-------|4--3--2-7-------|"
    "1--1--2-3-------|3--2--1-5-------|a--7--6-4-------|2-----------....|"
    "a-----7-6-----7-|--a---7---------|b---------a-6---|5-----4---2-----|"
    "1--1--2-3-------|3--2--1-5-------|..4-5-6-7-------|a-----------....",
    "G D/F# Dm/F C/E B7/D# Em7/D C#m7b5 C Em D/F# G C Am7 F#m7b5 B7sus,B7 E",
    ".5-56-7-|b-a-7---|b--a7-6-|5-6-3---|2--34-5-|7-c-b-a-|a---6---|a-6-3---|"
    ".5-56-7-|b-a-7---|c--ba-b-|c---a---|a-6-4-6-|b-a-6-4-|5---7---|a---c---",
    Band(
        horn,
        brass,
        strings,
        (
            strings,
            "x..x..x...x.x...|x..x..x.........|x..x..x...x.x...|x..x..x.x.x.x.x.",
            "x..x..x...x.x.xx|x..x..x...x.....|x..x..x...x.x.xx|x.x.xx.xx.x.xxxx",
            "x-------x-------|x-------........",
            -9,
        ),
        (
            low_strings,
            "1..1..1...1.1...|1..1..1...3.1.n.|1..1..3...1.3...|1..3..4...3.1.n.|"
            "1..1..1...1.1...|1..1..3...4.3.1.|1..1..1...1.3.4.|1..3..1.1.3.4.n.",
            "1.11.11.1.113.4.|1.11.11.33.31.n.|1.11.33.1.113.4.|1.33.44.33.11.n.|"
            "1.11.11.1.113.4.|1.11.33.44.33.1.|1.11.11.1.113.4.|1.33.11.33.44.n.",
            "1--1--3---1-3---|1--1--3---4-3-n-|1--3--4---3-1---|1--1--3---4-3-1-|"
            "1--1--3---1-n---|1--3--1---3-1-n-|1--1--3---4-3---|1--3--4---3-1-n-",
            -6,
        ),
        ("b..k..s...k.s...|b..k..s...k.ssss", "b.hk.hs.h.k.s.h.|b.hk.hs.h.ssssss", "b..h..s...h.h...", -2),
        warmth=choir,
        octave=-1,
        answer_octave=-1,
        bass_octave=-1,
        kit=drums.COURT,
        counter=(
            violin,
            "3-------5-4-3-2-|5-------7-6-5-4-|3-------a-7-6-7-|4-------7-a-b---|"
            "3-------5-4-3-2-|5-------7-6-5-4-|a-------6-7-a-7-|5---4---2---4---|"
            "3---------------|5---------------|4-------6-------|5-------4-------|"
            "3-------5-4-3-2-|5-------7-6-5-4-|3-------4-------|5-------3-4-5-7-",
            "7---------------|....4-5-7-5-4-2-|4-------7-------|3-------5-6-a-6-|"
            "5-------4-------|5-------3-------|5-------3-------|6-------3-5-6-a-|"
            "3-------5-------|4-------4-5-7-a-|5-------7-------|3-------5-6-a---|"
            "6-------a-------|a-------6-------|5-------b-------|3---5---3-5-a---",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    higher=2,
    breath=3,
    timbre=Timbre(4, -2, -2, 2, 1, 0.4),
    room=1.3,
    is_hard=True,
    solo=Solo(
        guitar,
        "C D Bm Em C D G B7sus,B7",
        "1-------3-------|4---------5-4---|5-------2-3-4---|5---------------|"
        "6-------a-------|7-----6-4-----5-|5-------3---2---|1-------G-------",
        "1-------------n-|1-------------n-|1-------------n-|1-------3-------|"
        "1-------------n-|1-------------n-|1-------3-----n-|1-------1---3---",
    ),
    form="oAJ-E",
)

# It has never needed a light to find anybody: a cello far below, a semitone, and somebody's heart.
boss(
    "boss_unlit",
    "E phrygian",
    84,
    "Em Em/D C Em/B Em Em/D F/A F Am Em/G Bb/D Am/C Em Em/D F/A Em",
    "1-----2-1-------|....E-----------|1-----2-1-------|....5-----------|"
    "1-----2-1-------|....E-----------|4-----5-4-------|....2-----------|"
    "..6-5-6-a-------|a-----7-5-------|..4-5-7-b-------|a---6-----------|"
    "1-----2-1-------|....E-----------|4-----3-2-------|....1-------....",
    "G/B C/E G/B F/E Am Em/G Dm7 F Em C/E G Dm Am C F F7",
    "5---6-5---3-5---|6---7-6---5-3---|5---6-5---3-1---|4-------6-------|"
    "a---b-a---7-6---|5-------3-------|4---5-4---2-4---|6-------4-------|"
    "a---b-a---7-5---|c---b-a---7-6---|7---a-7---6-5---|b-------a-7-----|"
    "a---7-6---5-4---|6---5-3---......|4---5-6---7-b---|b---a-7-6-4-2---",
    Band(
        cello,
        blade,
        cello,
        (tremolo, "x.......x..x..x.", "x..x....x..x..x.", "x-------........", -10),
        (
            low_strings,
            "1-------....1-1-|1-------....3-1-|1-------....1-1-|1-------....3-n-|"
            "1-------....1-1-|1-------....2-3-|1-------....3-1-|1-------3---1-n-",
            "1-----11..1.1-11|1-----11..3.1-n-|1-----11..1.1-11|1-----11..3.4-n-|"
            "1-----11..1.1-11|1-----11..2.3-n-|1-----11..3.1-11|1-----33..4.3-n-",
            "1-------....1-3-|1-------....3-n-|1-------....1-3-|1-------....4-3-",
            -4,
        ),
        (
            "k.....h...h.k.k.|k.....h...s.k.k.",
            "k.hhh.hhs.hhk.k.|k.hhh.hhs.hhkkss",
            "k.....h...h.s.k.|k...h.h...h.s.kk",
            -2,
        ),
        warmth=monks,
        octave=-2,
        colour=(glass, "4.......|........|3.......|........", -11),
        kit=drums.HEART,
        counter=(
            flute,
            "................|........5-4-3---|................|........5-6-5---|"
            "................|........5-4-3---|................|........6-5-4---|"
            "6-------4-------|3-------5-------|7-------5-------|6-------4-------|"
            "................|........5-4-3---|6-------4-------|5-----6-5---3---",
            "3---------------|3---------------|3---------------|4-------2-4-6-4-|"
            "1-------4-------|3-------1-2-3-1-|2-------4-------|4-------6-7-6-4-|"
            "5-------3-------|3-------1-------|5-------3-------|4-------2-------|"
            "1-------4-------|3-------3-5-6-5-|4-------2-------|4-------2-------",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(0, -3, 5, -4, 0, 0.9),
    room=2.2,
    course=FADES_TWICE,
    form="A-FG",
    is_hard=True,
    solo=Solo(
        piano,
        "Em Fmaj7 Em Am F Dm F Em",
        "1-------2-1-----|4-------6-------|5---------------|6-------4-------|"
        "4-------2-------|7-------4-------|6-------2-------|1---------......",
        "1---------------",
        "k...........k.k.",
        held=tremolo,
    ),
    opens="abFG",
    breath=3,
)

# The house band plays what the owner likes, and he likes it loud.
boss(
    "boss_house",
    "A minor",
    152,
    "Am7 Am7 Am7 A7/C# Dm7 Dm7 Am7 Am7/G F7 E7 Am Bm7b5,E7 "
    "Am7 Am7 Am7 A7/C# Dm7 Dm7 Am7 Am7/G F7 E7 Am Am",
    "a--ba-5-|3-4-5---|a--ba-5-|3--21---|a--ba-6-|4-5-6---|a--ba-5-|3-4-5---|"
    "a-6-3-6-|7-5-4-2-|1-3-5---|4-5-7---|c--dc-a-|5-6-a---|c--dc-a-|5------.|"
    "d--cd-a-|6-a-d---|c--ba-5-|3-4-5---|e-e-c-c-|d-d-7-7-|a-5-3---|4-5-a---",
    "C6 F7 C6 C7 F7 Fm7/Ab C/G A7 Dm7 G7 C,A7 Dm7,G7 C6 F7 C6 C7 F7 Fm7/Ab C/G A7 Dm7 G7 C,F7 C6",
    ".5675-a-|.ca-6---|.5675-a-|c---....|.67ac-a-|.ca-6---|7-6-5-3-|7---....|"
    ".456a-6-|b-7-4---|c-7-a-5-|a-6-7-b-|.567c-e-|.cba-6--|.567c-e-|d-c-7---|"
    ".67ac-e-|.eca-6--|7-a-7-5-|e-c-b-a-|6-5-4-a-|7-6-4-2-|3---6---|7-5-3---",
    Band(
        sax,
        piano,
        trumpet,
        (organ, "x-....x-........|......x-....x-..", "x-....x-..x-....|..x-..x-....x-..", "x-------x-------", -9),
        (
            pluck_bass,
            "1...2...3...n...|1...3...4...n...|1...2...3...4...|3...2...1...n...",
            "1...2.2.3...n...|1...3...4.3.n...|1...2.2.3...4...|3...2...1.1.n...",
            "1-----3---......|1-----3---..n-..|1-----3---......|1---2---3---n---",
            -3,
        ),
        ("k...s.k.h...s...|k...s.k.h.s.s.s.", "k...s.k.h.k.s.h.|k...s.k.hks.s.ss", "k.....h.s...h...", -3),
        warmth=organ,
        octave=-1,
        bass_octave=-1,
        colour=("drums", "h.hhh.hh", -8),
        kit=drums.CLUB,
        counter=(
            mute,
            "................|......5.7.5.....|................|......5.7.5.3...|"
            "................|......6.a.6.....|................|......5.7.5.....|"
            "6...6...3.......|5...5...4.......|5.7.5.3.1.......|2.4.6...7...b...|"
            "................|......5.7.5.....|................|......5.7.5.3...|"
            "................|......6.a.6.....|................|......5.7.5.....|"
            "6...6...3.......|5...5...4.......|5.7.5.3.1.......|3.5.a...5...3...",
            "................|................|................|........5.7.5.3.|"
            "................|................|................|........5.7.5.3.|"
            "4.......6.......|4.......2.......|3.......3.......|4.......4.......|"
            "................|................|................|........5.7.5.3.|"
            "................|................|................|................|"
            "4.......6.......|4.......7.......|3.......3.......|........5.7.a.7.",
            -8,
        ),
    ),
    gait="..x---..r-r-.... "
    "x-----x-........ ......x-----x-.. "
    "x-----x---..x-.. x->------x-x------- ..x-..x---x----- "
    "..x-x---..x-x-.. x-x---x-..x-....",
    other_gait=AS_WRITTEN,
    swing=0.33,
    breath=3,
    timbre=Timbre(2, 5, -5, 5, 2, 0.5),
    room=0.8,
    form="AB-FT",
    period=12,
    course=GREETS,
    is_hard=True,
    solo=Solo(
        piano,
        "Dm7 G7 Cmaj7 Fmaj7 Bm7b5 E7 Am Am Dm7 G7 Bm7b5 E7",
        "..4-5-6-a-------|..7-6-4-2-------|..3-4-5-7-------|..6-5-3-1-------|"
        "..2-3-4-6-------|..5-4-2-G-------|..1-2-3-5-------|5---3---1-------|"
        "..4-5-6-a-------|..b-a-7-4-------|..6-4-2-4-------|7-5-4-2-G-------",
        "1...2...3...n...",
        "h...k.h.h...k.h.",
        held=organ,
    ),
    opens="abF",
)

# The last waltz has been played; this is what makes people leave: an old piano that says three times what time it is.
# Each phrase is a bar too short.
boss(
    "boss_closing",
    "D minor",
    172,
    "Dm Dm/F A7/E A7/C# Dm Gm A7 Dm7/F C/E Eb Dm/A Dm A7 Dm",
    "11-3-5--|6-5-----|22-4-5--|6-5-----|11-3-5--|a-7-6---|5-5-5---|33-5-7--|"
    "44-5-7--|44-6-b--|a-7-6-5-|11-3-5--|6-5-----|1-1-1---",
    "F D7/F# Gm C7 Am G7/B C7 F D7/F# Gm Bbm/Db F/C C7 F",
    "5-6-7---|7---a---|a-7-6---|b---7---|7-6-5---|b-a-6---|7------.|7-b-c---|"
    "c---a---|d-c-a---|c---a---|c-b-7---|6---b---|7-6-5---",
    Band(
        piano,
        violin,
        accordion,
        (accordion, "..x...x...xx....", "..x...x...xx..x.", "....x-......x-..", -10),
        (
            pluck_bass,
            "1-....3-..11....|1-....3-..n-....|1-....3-..11....|1-..2-3-..n-....|"
            "1-....3-..11....|1-....3-..33....|1-..3-4-..3-n-..",
            "1-..1-3-..11..n.|1-..1-3-..33..n.|1-..1-3-..11..n.|1-..2-3-..44..n.|"
            "1-..1-3-..11..n.|1-..1-3-..11..3.|1-..3-4-..33..n.",
            "1-....3-..13-...|1-....3-..1-n-..|1-....3-..13-...|1-....3-..4-3-..|"
            "1-....3-..13-...|1-....3-..1-n-..|1-....3-..4-3-..",
            -3,
        ),
        ("b...s...k.kks...|b...s...k.kkssss", "b.h.s.h.k.kks.h.|b.h.s.h.k.ssssss", "b...h...s.ss....", -3),
        warmth=accordion,
        bass_octave=-1,
        colour=("drums", "..h...hh", -9),
        kit=drums.LAST_ORDERS,
        counter=(
            clarinet,
            "E-------C-------|A-------C-E-1---|G-------E-------|D-------E---G---|"
            "1-------E-------|F-------D-------|G-------E-------|C-E-G-E-C-------|"
            "G-------D-------|F-------D-------|E-------C-------|E-------C-------|"
            "G-------E-------|A-C-E-C-1-------",
            "C-------E-------|E-------G-------|F-------D-------|G-------F---D---|"
            "E-------G-------|D-------C-------|B-------D---G---|G-------E-------|"
            "1-------G-------|F-------1-------|F-------C-------|E-------G-------|"
            "F-------D-------|C-E-G-E-C-------",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait="x--------------- x-----x--------- ------x-----x--- x-x-x----------- ------x-x---x---",
    higher=2,
    breath=3,
    timbre=Timbre(-3, 2, 2, -5, 4, 0.1),
    rise="Gm C F Bb Gm A7 Gm A7",
    room=1.0,
    form="oB-AFD2",
    course=FADES_TWICE,
    is_hard=True,
    opens="abF",
    solo=Solo(
        guitar,
        "F,C7/E Dm,Am/C Bb,F/A Gm,C7 F,D7/F# Gm,Bbm/Db A7",
        "5-7b-7|a-57-5|6-a5-7|6-47--|"
        "7-c7-a|a-6c-6|5--7--",
        "133133",
        "k.hk.h",
        held=accordion,
    ),
    period=7,
)

# Dr. Vare's machine, with a voice that has learnt to speak, and a typewriter: whatever he says, it nods twice.
boss(
    "boss_lecture",
    "G major",
    122,
    "G D7/F# G/B C G D7/F# Am7 D7 C G/B Cm G/D,D7 G D7/F# Am7,D7 G",
    "1.3.a-----a.a...|7.6.5-----5.5...|1.3.a-----a.a...|a.7.6-----6.6...|"
    "1.3.a-----a.a...|7.6.5-----5.5...|2.4.6-----6.6...|5.4.2-----2.2...|"
    "..4.3.4.6-------|5---3-----------|..4.6.a.d-------|a-------7-------|"
    "1.3.a-----a.a...|7.6.5-----5.5...|4.3.2-----7.7...|1-------..1.1...",
    "Am7 D7 Bm7 E7 Am7 D7 G G7 C Cm Bm7 E7 Am7 D7 Eb Eb,D7",
    ".2346---|5---....|.3457---|6---....|.456a---|7-6-5---|a-5-3-1-|7---....|"
    "6-a-6-4-|6-a-6-4-|5-7-5-3-|6-5-3---|.2346---|7-5-2---|3-6-a---|3-......",
    Band(
        voder,
        bassoon,
        clarinet,
        (
            xylophone,
            "1...2...3...2...|1...2...3...4...|1...2...3...2...|4...3...2...1...",
            "1.2.3.2.1.2.3.2.|1.2.3.4.1.2.3.4.|1.2.3.2.1.2.3.2.|4.3.2.1.4.3.2.1.",
            "1---2---3---2---|1---2---3---4---",
            -9,
        ),
        (
            bass,
            "1-..3-..1-..3.3.|1-..3-..1-..n.n.|1-..3-..1-..3.3.|1-..2-..3-..n.n.",
            "1-..3-..1-1.3.n.|1-..3-..2-2.3.n.|1-..3-..1-1.3.4.|1-..2-..3-3.4.n.",
            "1-..3-......1.1.|1-..3-......n.n.",
            -4,
        ),
        ("b..kk.......w.w.", "b.hkk.h.h...w.w.|b.hkk.h.h.ssw.ww", "b...h...s...w.w.", -3),
        colour=("drums", "h.hhw.w.", -6),
        warmth=harmonium,
        octave=-1,
        answer_octave=-1,
        bass_octave=-1,
        kit=drums.DESK,
        counter=(
            chip,
            "............5.5.|............4.4.|............5.5.|............a.a.|"
            "............5.5.|............4.4.|............4.4.|............7.7.|"
            "................|........5.3.....|................|........4.2.....|"
            "............5.5.|............4.4.|............5.5.|............3.3.",
            "................|........4.4.2.2.|................|........3.3.5.5.|"
            "................|................|................|........5.5.3.3.|"
            "................|................|................|................|"
            "................|................|........3.3.1.1.|....1.1.2.2.7.7.",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(-4, -5, 1, 5, 1, 0.5),
    rise="Bm Em Am D Bm Em Am D7",
    room=0.6,
    form="A-JFG",
    course=ASKS,
    solo=Solo(
        harpsichord,
        "C G7/B Am Em F C/E D7 D7",
        "D---F---1-------|G-------E-------|F---D---B-------|C-------F-------|"
        "B---D---G-------|F-------D-------|E---G---2-------|1---G---E-------",
        "1-------3-------",
        "w.......w.......",
        held=harmonium,
    ),
    opens="abFG",
    journey=(2, 4, 5, 0),
)

# The debt collectors' ship: coins, and two knocks. Each line asks for a little more, and each bar for a fifth beat.
boss(
    "boss_ledger",
    "F# minor",
    150,
    "F#m F#m E E/D D D/F# G#m7b5 C#7 F#m/A A G F#m Dmaj7 Bm C#7 F#m",
    "5-54321-5-|..1-1-..5-|4-432-G-4-|..2-2-..4-|"
    "3-321-1-3-|..1-1-..3-|2-4-6-a-4-|5---....5-|"
    "5-56a-c-a-|c-ba7-5-c-|d-------b-|a-5-....5-|"
    "6-67a-6-a-|4-456-4-6-|5-432-G-2-|1---....5-",
    "D/F# C#7/G# F#m/A Bm C#7/G# Dmaj7 C#7 F#m F#7/A# Bm E7 A D Bm7 E7/B A",
    "1-----3---|..2---4---|3-4-5-----|..4---6---|"
    "5-----7---|..6-7-a---|b---a-7---|a---------|"
    "a-----c---|..d---a---|b---c-d---|..c-------|"
    "a-----6---|..4-5-6---|7-----b---|c---------",
    Band(
        harmonium,
        trombones,
        accordion,
        (piano, "....x-x-..|....x-x-x-", "..x-x-x-x-|..x-x-..x-", "x-----x---", -9),
        (
            low_strings,
            "1---1-----|1---1-3---|1---1-----|1---3-3-n-|"
            "1---1-----|1---1-3---|1---1-3---|1-1-3-4-n-",
            "1-1-3-1-1-|1-1-3-1-3-|1-1-3-1-1-|1-1-3-3-n-|"
            "1-1-3-1-1-|1-1-3-1-3-|1-1-4-3-1-|1-1-3-4-n-",
            "1-----3---|1-----3-n-|1-----3---|1---3-4-n-",
            -4,
        ),
        (
            "b.......s.......s...|b.......s...k...s...|b...h...s...k...s...|b...h.h.s...k.s.s.ss",
            "b.h.h.h.s.h.k.h.s.h.|b.h.h.h.s.k.k.h.s.h.|b.h.h.h.s.h.k.h.s.h.|b.hhk.h.s.h.k.s.s.ss",
            "b...h...s...h...h...|b...h...s...h.h.s...",
            -3,
        ),
        colour=("drums", "h.h.hh....", -9),
        warmth=harmonium,
        answer_octave=-1,
        bass_octave=-1,
        kit=drums.COINS,
        counter=(
            cello,
            "A-----C---|A---C-D-E-|B-----D---|G---G-D-E-|"
            "F-----C---|C---F-G-1-|D-----F---|E---E-D-B-|"
            "1-----E---|C-----E---|D-----F---|E---C-D-E-|"
            "F-----1---|F-----D---|E-----G---|C---1-E-C-",
            "C-----E---|E-----G---|E-C-1-----|F-----1---|"
            "G-----E---|1---G-F---|E-----B---|A-C-D-E-C-|"
            "E-----1---|F-----D---|G-----D---|E-G-2-1-E-|"
            "C-----F---|F-----1---|D-----F---|E-C-E-G-3-",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    breath=3,
    timbre=Timbre(2, -1, 0, -5, 2, 0.4),
    rise="F#m F#m E E D D C#7 C#7",
    room=0.9,
    course=LURKS,
    form="A-A2FG",
    is_hard=True,
    opens="abFG",
    solo=Solo(
        guitar,
        "Bm F#m/A G D/F# Em Bm/D C#7 C#7",
        "4-----6-a-|5-----4-3-|6-----4-2-|3-----2-1-|"
        "2-----4-7-|6-----5-4-|2-----4-5-|7---5-4-2-",
        "1-----3---",
        "h.....h.h.",
        held=accordion,
    ),
    beats=5,
)

# The judge who sorts, and the furnace below him: iron pipes, two by two, everything in its place.
boss(
    "boss_sorter",
    "C minor",
    134,
    "Cm,G7/B Cm Fm/Ab,Cm/G G7 Cm,G7/B Cm Fm,G7 Ab Ab Eb/G Db/F Cm/G,G7 Cm,G7/B Cm Fm,G7 Cm",
    "3.3...2.2.......|..1---5---------|4.4...3.3.......|..2---G---------|"
    "3.3...2.2.......|..1---5---------|4.4...5.5.......|..c-------------|"
    "..6...7...a...b.|c-----7---------|..b...c...d-----|c-------7-------|"
    "3.3...2.2.......|..1---5---------|4.4...2.2.......|..1-------------",
    "Eb Bb/D Cm Gm/Bb Ab Eb/G Fm Bb Eb Bb/D Cm Gm/Bb Ab Fm7 Bb7 Eb",
    "567-c---|b---7-5-|345-a---|7---5-3-|67a-c---|7---5---|456-a---|7------.|"
    "567-c---|d---b-7-|cba-5---|b---7---|cba-6---|a65-4---|7---b---|c------.",
    Band(
        tubes,
        horn,
        xylophone,
        (organ, "x...x...x...x...", "x.x.x...x.x.x...", "x---x---x---x---", -11),
        (
            tuba,
            "1...1...1...1...|1...1...3...n...|1...1...1...1...|1...2...3...n...|"
            "1...1...1...1...|1...1...3...4...|1...1...1...1...|1...3...4.3.1.n.",
            "1.1.1...111.1.14|1.1.1...333.3.n.|1.1.1...111.1.14|1.1.2...333.4.n.|"
            "1.1.1...111.1.14|1.1.1...333.3.4.|1.1.1...111.1.14|1.1.3...444.3.n.",
            "1111....3333....|1111....3333....|1111....3333....|1111....4444....",
            -6,
        ),
        ("k...m...kkkkm...", "kkkkm...kkkkm...|kkkkm...kkkkssss", "k.hh....m.hh....", -3),
        warmth=tuba,
        octave=-1,
        answer_octave=-1,
        colour=("drums", "h..h..h.", -8),
        kit=drums.FURNACE,
        counter=(
            trombones,
            "E-------D-------|C-------E-------|A-------C-------|B-------D-E-G---|"
            "E-------D-------|C-------E-------|A-------B-------|C---E---F---1---|"
            "C-------F-------|G-------E-------|D-------F-------|E-------D---F-G-|"
            "E-------D-------|C-------E-------|F-------D-------|E-------C-------",
            "E-------G-------|D-------B-------|C-------E-------|G-------E-------|"
            "F-------C-------|E-------C-------|D-------F-------|D-C-D-F-G---D---|"
            "G-------E-------|D-------G-------|E-------1-------|G-------E-------|"
            "F-------C-------|C-------F-------|F-------D-------|E-F-G-E-C-------",
            -9,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    higher=2,
    breath=3,
    timbre=Timbre(-5, 1, 3, -1, 0, 1),
    rise="C7 Fm D7 G C7 Fm G7 G7",
    room=1.2,
    form="A-MFG",
    course=HALVES,
    solo=Solo(
        xylophone,
        "C F C/E G7 Am Dm7 G7sus G7",
        "1...2...3...5...|6...5...4...1...|3...4...5...a...|7...5...4...2...|"
        "a...6...c...a...|d...a...6...4...|5...4...2...1...|2...4...5...7...",
        "1.......3.......",
        "k...m...k...m...",
        held=harmonium,
    ),
    opens="abFG",
)
