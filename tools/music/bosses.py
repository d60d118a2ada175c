"""The bosses. Each has a theme and a band of his own, from the one who leads to the drums, so that one knows him by a bar of
either. His tune strikes with him. A fight is to breathe: in the middle hardly anybody plays, and half beaten he gets all
that there is."""
import collections

import drums
from courses import ASKS, BREAKS_OFF, CALLS, CREEPS, FADES_TWICE, HALVES, HURRIES, STOPS, SWELLS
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
from piece import BOSS, Band, Theme, fight, piece
from stage import Timbre


LED_BY = {}  # whose tune each instrument leads: nobody else's
COURSES = collections.Counter()
MOST_OF_A_COURSE = 4  # bosses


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


# --- The castle ---

# The candle king: a march with a train, carried by nobody.
boss(
    "boss_king",
    "C minor",
    138,
    "Cm Cm G7 Cm Fm Cm Ab G7 Cm Cm G7 Cm Fm Ab G7 Cm",
    "1--15---|5-4-3---|2--24---|3------.|4--46---|5-4-3---|3-2-1---|2------.|"
    "1--15---|a-7-5---|7--74---|5-4-3---|6-5-4---|a--76---|5-4-2-G-|1------.",
    "Eb Bb Eb Ab Eb Fm Bb Bb Eb Bb Cm Ab Fm Ab G G7",
    "3--35---|4-3-2---|3-4-5---|6------.|7--75---|6-5-4---|4-3-2---|4------.|"
    "3--35---|7-6-4---|5---a---|a--76---|6-5-4---|3---6---|5---2---|4---2---",
    Band(
        trumpet,
        strings,
        horn,
        (harpsichord, "x......xx...x...", "x......xx..xx..x", "1-..2-..3-..2-..", -9),
        (low_strings, "1......11...3...", "1......11..13..n", "1------13------n", -4),
        ("k......kk...s..s|k......kk.ssssss", "k..hs..kk..hs..s|k..hs..kk.ssssss", "k......ks......s", -2),
        kit=drums.COURT,
    ),
    gait="x------r........ "
    "x------xr------- ...xr------x---- x------xr---r--- "
    "x------xx------. ...xx------x---- x------xx---..r- ...xx--xr------- "
    "x--xx------x----",
    timbre=Timbre(0.5, -1, 1.5, -2.5, 1.6, 0.4),
    course=BREAKS_OFF,
    form="AB-^E",
    is_hard=True,
)

# Salt and Pepper: what one says, the other repeats an octave lower.
boss(
    "boss_brothers",
    "A minor",
    146,
    "Am Am E7 E7 E7 E7 Am Am Dm Dm Am Am F E7 Am E7",
    "5-5-a---|1-1-3---|7-7-b---|2-2-4---|b-b-7---|4-4-2---|a-a-5---|3-2-1---|"
    "a-a-d---|4-4-6---|5-5-c---|3-3-5---|c-b-a---|7-6-5---|3-2-1---|2---G---",
    "C G Am F C F G G C E7 Am F Dm F E E7",
    "5--65---|4------.|5--65---|3------.|7--65---|3-4-6---|4---2---|7------.|"
    "7--65---|7---b---|c--ba---|a---6---|4-5-6---|6---3---|2---5---|4---2---",
    Band(
        clarinet,
        bassoon,
        bassoon,
        (pizzicato, "........x.x.x...|..........x.x.x.", "....x...x.x.x...|....x.....x.x.x.", "x.......x.......", -9),
        (pluck_bass, "1...0...1.1.3...|..1...0...1.1.n.", "1...0...1.1.3.1.|..1...0.1.1.1.n.", "1.....1.3.......", -3),
        ("k...h...s.s.s.h.|..k...h...s.s.s.", "k.x.h.x.s.s.s.x.|x.k.x.h.x.s.s.ss", "k...h...s.s.....", -3),
        colour=("drums", "x.xx..x.|..x..xx.", -10),
        warmth=harmonium,
        answer_octave=-1,
        second_octave=-1,
        kit=drums.TABLE,
    ),
    gait="x-------r.rr---- ..x------------- "
    "x-----..x-----.. ..x-----..r-x--- "
    "x.xx----........ ........x.xx---- ..x.xx------r--- "
    "x.xx----x.rr----",
    timbre=Timbre(2.5, -0.5, 6.5, -4.5, -4.5, 0.9),
    room=0.8,
    form="oB-AE",
    course=ASKS,
    is_hard=True,
)

# The knight who always comes second: a fanfare that he has paid for himself.
boss(
    "boss_joust",
    "D major",
    138,
    "D A7 D G D Em A7 A7 Bm F#m G D Em A7 D A7",
    "111-5---|432-5---|333-a---|654-a---|5-3-1-35|4-6-b-a-|7-6-5-4-|23456-7-|"
    "a-6-3-6-|7-5-3---|6-4-1-4-|5-3-1---|2-4-b-a-|7-5-b---|c-b-a---|b-7-5---",
    "Bm F#m G D Em Bm A A Bm F#m G D Em G A A7",
    "6---3---|5--43---|4-3-1---|3------.|4---6---|6--53---|5---2---|5------.|"
    "6---a---|7--65---|6---4---|5---3---|2-3-4---|6---a---|7---5---|4---2---",
    Band(
        pipes,
        horn,
        trumpet,
        (brass, "x..x.xx..x.x", "x.xx.xx.xx.x", "1--2--3--2--", -8),
        (tuba, "1..3..1..3.n", "1.13..1.13.n", "1----13-----", -4),
        ("k.ss..k.ss..|k.ss..k.ssss", "k.ssh.k.ssh.|k.ssh.ksssss", "k....ks.....", -3),
        warmth=horn,
        kit=drums.FIELD,
    ),
    gait="x--r-rr----- ...x-------- "
    "x----x------ ......x-xr-- "
    "x-xx-------- ...x-xx----- "
    "x--x-xx----- x>-----x-xx--- "
    "x-xx-xx----- "
    "x-xx-xx-x---",
    timbre=Timbre(1.5, 0.5, -3.5, 1.5, 0, 0.5),
    form="^A-BE",
    course=ASKS,
    is_hard=True,
)

# --- The tomb ---

# Four paperweights, who land together or not at all.
boss(
    "boss_weights",
    "G minor",
    84,
    "Gm Gm Cm Cm D7 D7 Gm Gm Gm Gm Eb Eb Cm D7 Gm Gm",
    "1.1.1.1.|3-2-1---|4.4.4.4.|6-5-4---|5.5.5.5.|4-3-2---|3.2.1.G.|1---....|"
    "5.5.5.5.|a-7-5---|6.6.6.6.|a-7-6---|4-5-6-4-|5-4-2---|1.1.1.1.|1---....",
    "Bb F Gm Dm Eb Bb Cm F Bb F Gm Dm Eb Cm D D7",
    "5---3---|4---2---|3---1---|2---5---|6---3---|5---3---|4---6---|7------.|"
    "7--65---|7--64---|5--43---|5------.|6--53---|6---4---|5---7---|4---2---",
    Band(
        stones,
        organ,
        trombones,
        (piano, "x..x..x..x......", "x..x..x..x..x...", "x.......x.......", -9),
        (growl, "1..1..1..1......", "1..1..1..1..1..4", "1.....1..1......", -5),
        ("b..b..b..b......|b..b..b..b....bb", "b..b..b..bs.s...|b..b..b..bs.ssss", "b.....b..s......", -2),
        quiet="b.......|....b...",
        warmth=monks,
        second_octave=-1,
        answer_octave=-1,
        chords_octave=-1,
        kit=drums.STONE,
    ),
    gait="x.............r. ....x----------- "
    "x.....x--------- ....x-----..x--- "
    "......x..x..x--- x..x..x--------- x........x..x--- "
    "x..x..x..x...... ....x..x..x..x--",
    timbre=Timbre(0.5, -1, 5.5, 0, -0.5, 0.6),
    room=1.8,
    course=STOPS,
    form="A-BE",
)

# The sleepless eye: it looks up, it looks down, it has seen everything.
boss(
    "boss_eye",
    "E minor",
    152,
    "Em Em C C Am Am B7 B7 Em Em G D Am C B7 B7",
    "5-65----|3------.|3-43----|1------.|1-21----|4------.|2-32----|G---2---|"
    "5-65----|5-6-5-3-|7-a7----|4------.|6-76----|6---3---|5-65----|4---2---",
    "G C G D Em Am D D G C Em Bm C Am B B7",
    "3---5---|6--53---|5-4-3---|2------.|1---3---|4--31---|2---4---|G------.|"
    "3---5---|6--53---|5---1---|2---5---|3---6---|6--54---|5---2---|4---2---",
    Band(
        blade,
        violin,
        flute,
        (harp, "1.323-------1---", "1.323---1---3---", "1---3---2---3---", -8),
        (round_bass, "1-----------1.1.", "1.111-------1.34", "1-----------3-1-", -5),
        ("k.hhh.......k...|k.hhh.......s...", "k.hhh.h.....k.h.|k.hhh.h.....ssss", "k.......s.hhh...", -3),
        colour=(glass, "......3.|....1...", -9),
        warmth=tremolo,
        kit=drums.GLASS,
    ),
    gait="--x------------- x--------------- "
    "----..x-------x- --x-------x----- x-----..x------- "
    "--xxx----------- ......xxx------- --xxx-------r--- "
    "--xxx-------x---",
    timbre=Timbre(-8.5, 6.5, 2, 2, -2, 2, ratio=0.1),
    room=2.2,
    course=SWELLS,
)

# The great blob: it would dance if it could get up.
boss(
    "boss_blob",
    "F major",
    144,
    "F F C7 C7 C7 C7 F F F F Bb Bb C7 C7 F F Gm Gm C7 C7 Am Am Dm Dm Gm Gm Bb Bb C7 C7 C7 C7",
    "1-3-5-|a---5-|7-6-5-|2-----|2-3-4-|7---5-|5-4-3-|1-----|"
    "1-3-5-|a-b-c-|a-7-6-|6-----|7-6-5-|4-3-2-|1---3-|1-----|"
    "6-6-6-|4---2-|5-5-5-|7-6-4-|5-5-5-|5-4-3-|6-----|-.....|"
    "6-6-6-|b-a-6-|a-7-6-|6---4-|5-----|7-6-5-|b-a-7-|5-4-2-",
    "Dm Dm A7 A7 Dm Dm Gm Gm C C F F Bb Bb A A7 Dm Dm A7 A7 Dm Dm Gm Gm C C F F Bb Gm C C7",
    "6-----|a---c-|b---7-|5-----|6---7-|a---6-|4-----|6-----|"
    "7---5-|7---b-|a---5-|3-----|4---6-|a---6-|7-----|5-----|"
    "6-----|a---c-|b---7-|5-----|c---a-|6---a-|b-----|d-----|"
    "b---7-|5---7-|a---5-|3---5-|6---4-|2---4-|5-----|7---5-",
    Band(
        bassoon,
        calliope,
        bassoon,
        (calliope, "..x.x.", "..x.x.|..x.xx", "x-....", -8),
        (tuba, "1-....|3-....", "1-....|3-..n.", "1-....|3-....", -4),
        ("k..x..|k.x.x.", "k.hs.h|k.hsxs", "k.....|..x.x.", -4),
        quiet="k...x.|k.....",
        warmth=accordion,
        octave=-1,
        kit=drums.BELLY,
    ),
    gait="..x--- x----- x-..r- "
    "x---x- ..x-x- ..x--x "
    "x-x-x- x-..xx ..xxx-",
    beats=3,
    timbre=Timbre(-2, -2.5, -2.5, -1.5, 2.5, 0.4),
    room=1.0,
    form="AB-E",
    course=SWELLS,
    is_hard=True,
)

# Mother Larder: a song for the kitchen, and jars that ring.
boss(
    "boss_larder",
    "D major",
    156,
    "D A7 D A7 D G A7 D D A7 Bm F#m G D A7 A7",
    "5-5-3-3-|4-4-2---|3-3-5-3-|2---5---|5-5-a-5-|6-6-4---|5-4-2-G-|1------.|"
    "5-5-3-3-|4-4-7---|a-a-6-3-|5-5-3---|6-4-1-4-|5-3-1---|2-4-7-5-|4-2-G---",
    "Bm F#7 Bm Em Bm G A A7 Bm F#7 G D Em G A A7",
    "6---3---|5---2---|3-6-a---|4---2---|6--53---|4---6---|7---5---|2------.|"
    "6---a---|7---5---|6--54---|5---3---|4-5-6---|a---6---|7---5---|4---2---",
    Band(
        mandolin,
        accordion,
        violin,
        (guitar, "..x...x...x...x.", "..xx..x...xx..x.", "....x.......x...", -9),
        (pluck_bass, "1...3...1...3...", "1.1.3...1.1.3.n.", "1.....113.......", -4),
        ("k...s.ssk...s...|k...s.ssk.sss...", "k.hhs.hhk.hhs.hh|k.hhs.hhk.ssssss", "k.....kks.......", -3),
        colour=(glass, "..3...1.|..2...3.", -8),
        warmth=accordion,
        kit=drums.KITCHEN,
    ),
    gait="x.r.r.r--------- "
    "x.r.r...x---.... ..x---..x.r.r--- "
    "xx--x-----r.r... ..xxx---..r.r... xxr---..x----... "
    "xxx-x-----r.r... ....xxx-x---..r.",
    timbre=Timbre(9, -2, -0.5, -3.5, 0, 0.4),
    room=0.9,
    course=CALLS,
    is_hard=True,
)

# The floating bomb: it counts.
boss(
    "boss_fuse",
    "Bb minor",
    184,
    "Bbm Ab Gb Db Ebm Bbm Ab Gb F7 Bbm Ebm Bbm F7 Bbm F7 Gb Ab Bbm F7 F7",
    "aaaaa---|7777----|666-----|55------|4------.|ccccc---|bbbb----|aaa-----|77------|a------.|"
    "ddddd---|cccc----|bbb-----|aa------|7------.|66666---|7777----|aaa-----|bb------|7------.",
    "Db Db Ab Ab Bbm Bbm Gb Gb Ab Ab Db Db Ab Ab Ebm Ebm Gb Gb F F7",
    "5-6-7---|7------.|4-3-2---|2---4---|5-4-3---|3---1---|6------.|6-5-3---|7------.|7---b---|"
    "7---c---|c---7---|b------.|7---b---|a-7-6---|6------.|6-7-a---|a---6---|5------.|7---5---",
    Band(
        lead,
        overdrive,
        lead,
        (stab, "x.....x...x.x...", "x.....x...x.x.xx", "x.......x.......", -9),
        (bass, "1.....1...1.1.1.", "1.1.1.1.1.1.1111", "1-----1---3-1-1-", -5),
        ("k.....k...s.k...|k.....k...s.k.kk", "k.h.h.k.h.s.k.hh|k.h.h.k.hhs.ssss", "k.....h...s.h.hh", -2),
        colour=("drums", "w.w.w.w.", -8),
        quiet="w.w.w.w.|w.w.wwww",
        warmth=pad,
        answer_octave=-1,
        kit=drums.CLOCK,
    ),
    gait="x---------...... x-----..r-r-rr.. "
    "x-----x--------- ....x---x------- "
    "x---x---x------- --x---x-x------- "
    "x--x--x-x------- x-x-x---x------- "
    "x-x-x-x-x------- x--x--x-x-x-----",
    timbre=Timbre(4.5, -3, 2, -9, 6, 0.4),
    room=0.6,
    form="AB-E",
    period=10,
    course=HURRIES,
    is_hard=True,
)

# The door: please knock first. It will go after you, it insists.
boss(
    "boss_door",
    "F major",
    134,
    "F C7 F Bb F Gm C7 C7 F C7 F Dm Gm C7 F C7",
    "5-5-a---|b-a-7---|a-b-c---|a------.|c-b-a-5-|6-5-4---|5-6-7---|5---....|"
    "5-5-a---|b-a-7---|a-b-c---|c-b-a---|d-c-b---|b-a-7---|a---....|..5.5.5.",
    "Dm A7 Dm Gm Dm Gm A7 A7 Dm C F Bb Gm Bb C C7",
    "6-7-a---|7--65---|6---a---|b--a6---|a---6---|4-5-6---|5---7---|3------.|"
    "6-7-a---|b--a7---|a---c---|d--ca---|b---6---|4---6---|5---7---|b---5---",
    Band(
        harpsichord,
        bassoon,
        harpsichord,
        (harpsichord, "x-------........", "1...3...2...3...", "1---3---2---3---", -8),
        (pluck_bass, "1-----..........", "1-----..3.3.3-..", "1-----....3.3.3-", -3),
        ("k.......s.......|k.....w.w.w.....", "k...h...s...h...|k..hh.w.w.w.h.ss", "k.........w.w.w.", -3),
        colour=("drums", "h...h...|h...h...|h...h...|h.w.w.w.", -6),
        quiet="........|..w.w.w.",
        warmth=harmonium,
        answer_octave=-1,
        kit=drums.KNOCK,
    ),
    gait="x-----..r.r.r--- ..x------------- "
    "..x---..r.r.x--- x-----..x------- "
    "......x.x.x----- x---..x-----x--- x.x.x----------- "
    "..x.x.x-----x---",
    timbre=Timbre(4, 2, -4, 2, 5, 0.4),
    room=0.7,
    form="oB-AE",
    course=STOPS,
    is_hard=True,
)

# --- The mines ---

# The great gull: a song for pulling ropes, by somebody who would rather steal chips.
boss(
    "boss_gull",
    "E dorian",
    142,
    "Em Em D D Em Em D Em G G D D Em D Bm Em",
    "1-3-5-6-|5-3-1---|2-4-7-4-|4-3-2---|1-3-5-6-|a---5---|7-6-4-2-|1------.|"
    "7-7-5-3-|5-6-7---|4-4-2-G-|2-3-4---|5-6-5-3-|4-3-2-G-|2-4-5-2-|1------.",
    "G D Em Bm G A D D G D Em G A D Bm Bm",
    "7---5---|4--32---|3-4-5---|2------.|3-5-7---|6---4---|7---4---|2------.|"
    "7--65---|4-5-7---|a---5---|7--65---|6---4---|4-3-2---|5---2---|5------.",
    Band(
        accordion,
        whistle,
        violin,
        (guitar, "....x.......x.x.", "....x.x.....x.x.", "x-------x-------", -9),
        (bass, "1-----..3-..1-..", "1---1-..3-..1-n.", "1---..3---..1-..", -4),
        ("k.......s.k.....|k.......s.k.s.s.", "k...h.h.s.k.h.h.|k...h.h.s.k.s.ss", "k.....h.s.....h.", -3),
        warmth=harmonium,
        kit=drums.DECK,
    ),
    gait="x-------r-r----- "
    "x-------x-r----- ..x-r---x------- "
    "x---x-x-------.. ..x-x---x------- x->----x-x--------- "
    "x-x---x-x------- ..x-x-x---x-----",
    swing=0.33,
    rise="A A G G D D Bm Bm",
    timbre=Timbre(-7, -3, 3.5, 2, -1, 1.2),
    room=0.9,
    form="^B-AE",
    course=CALLS,
)

# The tank: it has been told to hold the line, and its canary sings along.
boss(
    "boss_march",
    "G minor",
    140,
    "Gm Gm Eb F Gm Gm Cm D7 Bb F Gm D7 Eb Cm D7 D7",
    "1--E1-3-|5-4-3---|6--36-a-|7---4---|1--E1-3-|5-a-5---|6-5-4---|5---2---|"
    "7--65---|4-5-7---|a--75---|4---2---|3-5-6---|6-5-4---|5-4-2-G-|E---G---",
    "Bb Eb F Bb Gm Cm F F Bb Eb F Gm Eb Cm D D7",
    "5-6-7---|6---3---|4-5-7---|5------.|a--75---|6-5-4---|7---4---|2------.|"
    "5-6-7---|a---6---|b--a7---|a---5---|6---3---|4-5-6---|5---7---|4---2---",
    Band(
        fifes,
        brass,
        fifes,
        (trombones, "....x.......x.xx", "....x.xx....x.xx", "x-------x-------", -11),
        (tuba, "1.111.111.111.1.", "1.111.111.113.4n", "1.11....3.33....", -6),
        ("kss.ks..kss.ks..|kss.ks..ksssssss", "ksshks.sksshks.s|ksshks.sksssssss", "k.ss....k.ss....", -2),
        colour=(flute, "........|....3132|3-......|........", -8),
        warmth=horn,
        octave=1,
        second_octave=-1,
        kit=drums.WAR,
    ),
    gait="x-rrr-rrr------- "
    "x-rrx-rrr------- x-----rrx------- ....x-rrx-rr---- "
    "x-xx----r-rr---- ....x-xx----r-rr "
    "x-xx--------x... x-xxx-rrr-rr---- ....x-xxx-------",
    timbre=Timbre(-2, -8.5, -1.5, 1.5, 1, 0.4),
    room=1.0,
    is_hard=True,
)

# The skull in its cloud of powder: what the miners dug up.
boss(
    "boss_deep",
    "A minor",
    144,
    "Am Am F G Am Am F E7 Dm Dm Am Am F G E7 E7",
    "a---5---|3-2-1---|6---3---|4-3-2---|a---c---|c-b-a---|a--76---|5------.|"
    "4-4-6---|a--76---|5-5-a---|c--ba---|a-7-6---|7-a-b---|7---5---|4---2---",
    "C G F C Dm Am G G C Em F C Dm F E E7",
    "5---3---|2-3-4---|6---3---|5------.|6--54---|5---1---|2---4---|7------.|"
    "7--65---|7---b---|a--76---|5---7---|a---6---|3-4-6---|5---7---|b---7---",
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
            "1.....1.....1...|..1.....1.....1.|....1.....1.....|1.....1.....1...|"
            "..1.....1.....1.|....1.....1.....|1.....1.....1...|..1.....1.....n.",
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
        colour=("drums", "..p...p.", -9),
        warmth=tremolo,
        answer_octave=-1,
        kit=drums.BONES,
    ),
    gait="x-----r-----r--- --x-----r-----r- ----x-----r----- "
    "x-----------x--- --x-----------x- ----x-----r-x--- "
    "x-----x-----x--- --x-----x-----x- ----x-----x--x--",
    timbre=Timbre(-0.5, -1, -6, 0.5, 7, 0.6),
    room=2.4,
    course=CREEPS,
    form="A-B^E",
    is_hard=True,
)

# --- The catacombs ---

# The gorgon: a tango, for which nobody asks her.
boss(
    "boss_gorgon",
    "D minor",
    132,
    "Dm Dm A7 A7 A7 A7 Dm Dm Gm Gm Dm Dm Bb A7 Dm A7",
    "5-^45-3--|1------.|5-^45-2--|G------.|2-^12-4--|5---7---|a---5---|3------.|"
    "4-^34-6--|a--76---|5-^45-3--|1---5---|6-5-3-1-|2-3-4-2-|1------.|E-G-2-4-",
    "F C Dm Am Bb F C C F C Dm Bb Gm Bb A A7",
    "5--65---|7---4---|5--43---|2------.|3---6---|7--65---|4-3-2---|4------.|"
    "5--65---|7---b---|a--75---|6------.|6--54---|3---1---|2---5---|4---2---",
    Band(
        violin,
        accordion,
        cello,
        (piano, "x.....x.x...x...", "x..x..x.x...x.x.", "x-------........", -10),
        (pluck_bass, "1-----0-1---3---", "1-----0-1---3-n-", "1-----0-3-------", -3),
        ("k.....k.s...k...|k.....k.s..sssss", "k..h..k.s..hk.h.|k..h..k.s..sssss", "k.....k.s..s....", -3),
        second_octave=-1,
        kit=drums.HEELS,
    ),
    gait="x--r----r---r--- ..x------------- "
    "x--x--------r-.. ....x--x-------- "
    "x--x--------x-.. .x-xx----------- ..x-..x-x------- .x-xr----x------ "
    "xx-xx----------- .x-xx-x---------",
    timbre=Timbre(9, 2.5, 6, -8.5, 3, 0.4),
    room=0.9,
    form="^A-BE",
    course=BREAKS_OFF,
    is_hard=True,
)

# The high priest: everybody stands up, also those who lie there.
boss(
    "boss_mass",
    "C# minor",
    140,
    "C#m C#m A E F#m C#m G#7 G#7 A B C#m A F#m E G#7 G#7",
    "3-2-3-1-|5------.|3-2-3-1-|5---3---|4-5-6-4-|5-4-3---|2-3-4-2-|5------.|"
    "6-5-6-3-|7-6-4---|5-4-5-3-|6---a---|a--76---|7--65---|5-4-2---|G---2---",
    "E B C#m G#m A E B B E B C#m A F#m A G# G#7",
    "3-4-5---|7---4---|5---1---|2------.|3---6---|5-6-7---|7--64---|2------.|"
    "3-4-5---|7---b---|a--75---|6------.|6-5-4---|3-4-6---|5---7---|4---2---",
    Band(
        organ,
        monks,
        choir,
        (monks, "x-------x-------", "x---x---x---x---", "x---------------", -9),
        (organ, "1-------1-----1-", "1-1-1-1-1-1-1-4-", "1-------1-1-1---", -6),
        ("k.b.b.b.b...s...", "k.k.k.k.k...s...|k.k.k.k.k...ssss", "k.......s.h.h...", -3),
        colour=("drums", "h...h...", -8),
        warmth=choir,
        answer_octave=-1,
        kit=drums.ALTAR,
    ),
    gait="..x-r-r-r------- "
    "..x-r-r-r-x----- ..x-----r-r-x--- ..x-r-r-x---r--- "
    "..x-r-r-x---x--- x-r-r-r-r-x-x--- ..x-r-x-----x--- x---..x-r-r-x--- "
    "..x-r-x-x---x--- x-r-r-x-x-x-----",
    timbre=Timbre(3, -9, 3, 6.5, 1, 0.4),
    room=2.7,
    course=CREEPS,
    form="A-B^E",
    is_hard=True,
)

# The hearse: a funeral that is late for the next one.
boss(
    "boss_cortege",
    "B minor",
    158,
    "Bm Bm Em Bm G A F#7 F#7 Bm D G D Em Bm F#7 F#7",
    "1--11-1-|3-2-1---|4--44-4-|5-4-3---|6--53---|4---2---|5-4-2-4-|5------.|"
    "5--55-5-|7-6-5---|6--66-a-|7---5---|6-5-4---|5-4-3---|2-1-G-2-|5-4-2---",
    "D A Bm F#m G D Em A D A Bm G Em G F# F#7",
    "5--43---|4---2---|3--21---|2------.|3-5-6---|7--65---|6---4---|7------.|"
    "7--65---|7-a-b---|a---5---|6--53---|4---6---|3---1---|2---5---|4---2---",
    Band(
        gurdy,
        violin,
        violin,
        (harmonium, "..x...x...x...x.", "..x...x...x.x.x.", "x-------x-------", -10),
        (low_strings, "1...3...1...3.n.", "1.1.3...1.1.3.n.", "1-..1-3---......", -4),
        ("k.sss...k.sss...|k.sss...k.ssssss", "k.sssh.hk.sssh.h|k.sssh.hk.ssssss", "k.hh....s.hh....", -3),
        colour=(bell, "1.......|........", -8),
        warmth=horn,
        kit=drums.HOOVES,
    ),
    gait="x->----r-r-r------- "
    "x->------x--------- x-rrr-rrx------- "
    "x->----x-x--------- x-xxr-rr-------- x->--------x-x----- "
    "x->--x-x-x--------- x-xxr-rrx-------",
    timbre=Timbre(1.5, 3, 1.5, -9, 6, 0.4),
    room=1.1,
    form="^B-AE",
    course=HALVES,
    is_hard=True,
)

# The great bell: it counts the hours that are left.
boss(
    "boss_toll",
    "C minor",
    148,
    "Cm G7 Cm Eb Fm Fm G7 G7 Cm Eb Bb G7 Ab Fm G7 G7",
    "5---3---|4---2---|3---1---|5--43---|6---4---|4-5-6---|5---2---|G------.|"
    "5---a---|7---5---|4-5-7---|7---b---|a--76---|6--54---|5-4-2---|4-2-G---",
    "Eb Ab Bb Eb Cm Fm Bb Bb Eb Ab Bb Cm Ab Fm G G7",
    "3-4-5---|6---3---|4-5-7---|5------.|5-a-5---|6-5-4---|4---7---|2------.|"
    "7---5---|6---a---|b--a7---|a---5---|6--53---|4---6---|5---7---|b---7---",
    Band(
        bell,
        horn,
        glass,
        (harp, "1...2...3...2...", "1.2.3.2.1.2.3.2.", "1---2---3---2---", -11),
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
        colour=(bell, "1.......", -6),
        warmth=monks,
        kit=drums.CHAINS,
    ),
    gait="----x----------- "
    "x-----------x--- --------x---x--- ----x-------x--- "
    "x-------x---x--- --------x-x-x--- ----x---x---x---",
    timbre=Timbre(9, -9, 3, -3.5, 0, 0.5),
    room=2.8,
    course=STOPS,
    form="A-B^E",
    is_hard=True,
)

# --- The forge ---

# The dragon: slow to get up, and then not slow.
boss(
    "boss_dragon",
    "E phrygian",
    104,
    "Em Em F F Em Em Dm Em C C F F Dm F Em Em",
    "5---3---|1-2-3---|4---2---|2-3-4---|5-5-5-6-|5-3-1---|2-2-4-2-|1------.|"
    "6---3---|3-5-6---|6---4---|2-3-4---|7-6-4-2-|4-5-6---|5---3---|1------.",
    "C G C F C Dm G G C G Am F Dm C F F",
    "3---6---|7--65---|6---3---|4------.|3-5-6---|7---4---|5---3---|5------.|"
    "3---6---|7---5---|6---4---|4---2---|2-3-4---|3-5-6---|6---4---|2------.",
    Band(
        trombones,
        shawm,
        horn,
        (growl, "x.........x.x...", "x.....x...x.xxxx", "x-------........", -9),
        (low_strings, "1---------1-1---|1---1-1---1-1111", "1-1---1---1-1---|1-1---1-1-1-1111", "1---------1-3---", -4),
        ("k.........k.s...|k.....k...s.tttt", "k..h..h..hk.s..h|k..h..k..hs.ttuu", "k.........k.s...", -2),
        colour=("drums", "m.......|....m...", -7),
        warmth=monks,
        octave=-1,
        kit=drums.SCALES,
    ),
    gait="x---------rrr--- "
    "x-----------x-.. ......x-rrrrx--- "
    "x---------x-x--- ..x-rrrrx---x--- "
    "x-----x-xxr----- ..x-x-x---rrrrx-",
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(7, -9, -0.5, 9, -1.5, 0.8),
    room=1.6,
    breath=2.5,
    course=HALVES,
    form="A-BE",
    is_hard=True,
)

# The snake: its tune grows with it.
boss(
    "boss_coils",
    "D phrygian",
    150,
    "Dm Dm Eb Eb Dm Dm Cm Dm Bb Bb Eb Eb Cm Eb Dm Dm",
    "1-......|1-2-1---|2-3-4---|6-5-4-2-|1-2-3-2-|5-4-3---|4-3-2-G-|1------.|"
    "3-4-3-1-|6-5-3---|6-7-6-4-|2------.|4-3-2-3-|4-5-6---|5-4-3-2-|1------.",
    "Bb F Gm Eb Bb Eb F F Bb F Gm Dm Eb Cm Eb Eb",
    "3---6---|7---5---|6--54---|2------.|3-5-6---|6---4---|5---7---|5------.|"
    "6---a---|7--65---|4-5-6---|5---3---|4---6---|7--64---|4-3-2---|2------.",
    Band(
        shawm,
        violin,
        flute,
        (mandolin, "12..13..12..13..", "12..13..12..1313", "1---2---3---2---", -7),
        (round_bass, "11..11..11..3.2.|11..11..11..4.2.", "1111111111113322", "1--1--3--1--3-1-", -4),
        ("kx..xx..kx..sx..", "kxh.xxh.kxh.sxh.|kxh.xxh.kxh.sstu", "k..x..k..x..s.x.", -3),
        warmth=harmonium,
        kit=drums.GOBLET,
    ),
    gait="x-rr--rr-------- ..xr--rr--r----- "
    "xrxr--rr-------- ..xrxr---------- "
    "xrxrxr---------- ..xrxrxr--r----- xrxrxr------r-r- "
    "xrxrxrxr........ x-----xrxr..xr--",
    rise="Gm Gm Bb Bb Cm Cm Eb Eb",
    timbre=Timbre(9, -9, 5.5, 6.5, -3.5, 1.1),
    room=1.2,
    course=CREEPS,
    form="A-B^E",
    is_hard=True,
)

# The pillbox: orders at a sickbed.
boss(
    "boss_ward",
    "D minor",
    146,
    "Dm Dm Bb C Dm Dm Gm A7 F C Dm A7 Bb Gm A7 A7",
    "1.1.5---|5-4-3---|6.6.3---|4-3-2---|1.1.5---|a-7-5---|6.6.4---|5---2---|"
    "7.7.5---|7-6-4---|5.5.3---|4-3-2---|3-5-6---|6-5-4---|5.5.7---|b-7-5---",
    "F Bb C F Dm Gm C C F Bb C Dm Bb Gm A A7",
    "5---3---|3-4-6---|7--64---|5------.|5---a---|a--76---|7---4---|2------.|"
    "5---7---|6---a---|b--a7---|a------.|6--53---|4-5-6---|5---2---|4---2---",
    Band(
        chip,
        overdrive,
        lead,
        (stab, "........x.x.....", "....x...x.x...xx", "x-......x-......", -10),
        (growl, "1.1.....1.1...1.", "1.1.1.1.1.1.1.14", "1.1.....3.......", -6),
        ("k.k...s.k.k.....|k.k...s.k.k.ssss", "k.k..hs.k.k..hs.|k.k..hs.k.k.ssss", "k.k.....s.......", -2),
        colour=(stab, "1...1...", -12),
        warmth=pad,
        second_octave=-1,
        kit=drums.PRESS,
    ),
    gait="x.......r....... "
    "x...r.x---...... ....x.......x.r. "
    "x.x.x.......r.r. ....x.x.x-...... ..xx..x---...... x.x.x-------....",
    timbre=Timbre(8.5, -9, -2, 1.5, 8, 0.5),
    room=0.7,
    form="^B-AE",
    course=HURRIES,
)

# The night light: it was meant to help children sleep.
boss(
    "boss_lullaby",
    "F major",
    112,
    "F F Bb F Dm Am C7 C7 F F Bb F Dm C7 F C7",
    "5-6-5-3-|5-6-5---|4-5-4-1-|3------.|6-7-6-3-|5---3---|2-3-2-G-|5------.|"
    "5-6-5-3-|5-6-5-a-|a-7-6-4-|5---3---|3-2-1---|2-1-G---|1------.|E---G---",
    "Dm A7 Dm Gm Dm Gm A7 A7 Dm A7 Bb F Gm Bb C C7",
    "6---a---|7---5---|6-7-a---|6------.|a---c---|b--a6---|7---5---|3------.|"
    "6---a---|7---b---|a--76---|5---3---|4---6---|6-5-4---|5---7---|7---5---",
    Band(
        music_box,
        cello,
        choir,
        (harp, "1.2.3.1.2.3.", "123123123123", "1-----2-----", -9),
        (round_bass, "1--1--1--1--", "1--1.11--1.4", "1-----3-1---", -7),
        ("k.....s.....|k.....s...x.", "k.hh.hs.hh.h|k.hh.hs.ssss", "k...x.s.x...", -3),
        warmth=choir,
        answer_octave=-1,
        kit=drums.NURSERY,
    ),
    gait="..x--------- x-----r-r--- "
    "x---x------- ..x-----x--- "
    "x---xx------ ..x-x-x----- x-x-x------- "
    "x-x-x-x----- ..x-x-x-x---",
    timbre=Timbre(9, -1.5, 0.5, 9, -2, 1.2),
    room=2.0,
    course=FADES_TWICE,
    form="AB-^E",
    is_hard=True,
)

# --- The last boss: a waltz for the lamplighter on the game's own tune, a march for the giant, and what is left ---

# May I have this dance?
boss(
    "dize_waltz",
    "F# minor",
    160,
    "F#m F#m A D Bm C#7 F#m F#m F#m F#m A D E C#7 F#m F#m D D A A Bm Bm C#7 C#7 D D A A Bm C#7 F#m C#7",
    "5-----|a---b-|c-----|a-----|d---c-|b---7-|a-----|-.....|"
    "5-----|a---b-|c-----|f---e-|d---b-|7---b-|a-----|-.....|"
    "6-6-6-|a---6-|5-5-5-|7---5-|4-4-4-|6---4-|5-----|7-----|"
    "a-a-a-|c---a-|c-b-a-|7---5-|6---a-|7---b-|a-----|7-----",
    "A A E E F#m F#m D D A A E E D E A A Bm Bm F#m F#m D D A A Bm Bm D D C# C# C#7 C#7",
    "5-----|7---c-|b---a-|7-----|a-----|5---a-|6-----|-.....|"
    "c-----|7---c-|d---c-|b-----|a---6-|7---b-|c-----|-.....|"
    "d-----|a---d-|c-----|a---c-|a---7-|6-----|5---7-|c-----|"
    "d---c-|a---6-|6---a-|c-----|b-----|5-----|7-----|b---7-",
    Band(
        strings,
        horn,
        cello,
        (pizzicato, "..x.x.", "..x.x.|..x..x", "1-2-3-", -9),
        (low_strings, "1--3--|1---3-", "1--3--|1-1-3n", "1--3--", -4),
        ("k..h..|k.h.h.", "k..hs.|k.hshs", "k..h..", -3),
        quiet="x...x.|x...xx",
        second_octave=-1,
        kit=drums.BALL,
    ),
    gait="x--r-- x->------------ x---r- "
    "x--x-- x->------x----- x---x- "
    "x--x--x--r-- x>x--x--",
    beats=3,
    timbre=Timbre(1, -8, 3, 1.5, 3.5, 0.6),
    room=2.0,
    form="^B-AE",
    course=SWELLS,
    is_hard=True,
)

# Something large has both hands on the edge.
boss(
    "dize_march",
    "F# minor",
    126,
    "F#m F#m D D Bm Bm C#7 C#7 F#m A D Bm F#m D C#7 C#7",
    "a-----b-|c-b-a---|c-----b-|a---6---|a-----b-|d-c-a---|b-----a-|7---5---|"
    "c-----d-|e-d-c---|c-b-a---|6------.|a-b-c---|c-b-a---|b-a-7---|5---7---",
    "A E D A Bm F#m E E A E F#m D Bm D C# C#7",
    "c---7---|b--a7---|a---6---|7------.|a---d---|c--ba---|7---4---|7------.|"
    "c---e---|d---b---|c--ba---|a------.|6--54---|6---a---|7---b---|7---5---",
    Band(
        choir,
        organ,
        trombones,
        (organ, "x....x....x.....", "x....x....x..x..", "x---------x-----", -9),
        (bass, "1----1----1-----", "1-11-1-11-1-1134", "1----1----3-----", -4),
        ("b....b....s.....|b....b....s.tttt", "b.h.hb.h.hs.h.h.|b.h.hb.h.hssssuu", "b....h....s.....", -1),
        colour=("drums", "h.h.h.hh", -7),
        warmth=monks,
        octave=-1,
        kit=drums.GIANT,
    ),
    gait="x----r----r----- -----x----r----- "
    "x---------x----- -----x----r--x-- x----r----x----- x----r----x--r-- "
    "x----x----x----- -----x----x--x-- x----x----x--r-- -----x----x----x",
    timbre=Timbre(3.5, -9, 4, -4.5, 9, 0.4),
    room=2.0,
    course=HALVES,
    form="AB-^E",
    is_hard=True,
)

# All the lights there ever were.
boss(
    "dize_last",
    "F# minor",
    168,
    "F#m D A C#7 F#m D Bm C#7 D E F#m A Bm D C#7 C#7",
    "5-a-c---|a-7-6---|5-7-c---|b---7---|5-a-c---|f-e-c---|d-c-a---|b-a-7---|"
    "c---a---|d---b---|e---c---|e-d-c---|d-c-a---|c-b-a---|b-a-7---|5-7-b---",
    "A E F#m C#m D A E E A E F#m D Bm D C# C#7",
    "5---c---|b---7---|a-b-c---|b------.|a---6---|7---c---|b-a-7---|b------.|"
    "c---e---|d--cb---|a---c---|a------.|6-a-d---|c--ba---|b---7---|b---d---",
    Band(
        brass,
        violin,
        strings,
        (glass, "1..2..3..4..3.2.", "1.21.31.41.31.2.", "1---2---3---2---", -9),
        (bass, "1..1..1..1..1.1.", "1.11.11.11.113.4", "1--1--1---3-1---", -6),
        ("k..s..k..s..k.s.", "k.hs.hk.hs.hk.s.|k.hs.hk.hs.sssss", "k..h..h.s...h...", -2),
        warmth=choir,
    ),
    gait="x->----r-----r----- "
    "x->--------x------- x--x--r--r--r-r- --x-----r--x---- "
    "x->----x---x------- x--x--x--------- --x--x--x-----r-",
    timbre=Timbre(-0.5, 1, -6.5, 0.5, 3.5, 1.7),
    room=1.6,
    form="^A-BE",
    course=BREAKS_OFF,
)

# --- The rat, and whoever rises a second time ---

# On tiptoe, with everything one owns.
boss(
    "boss_rat",
    "A minor",
    144,
    "Am Am E7 Dm Am E7 F C Dm Am E7 E7",
    "1.3.5.3.|a.7.5...|7.7.5.4.|4.6.a.6.|c.b.a...|7.......|6-6-a-6-|5-5-7-5-|"
    "4-5-6-4-|5-4-3---|2-4-7-5-|4-2-G---",
    "C G F C Dm G C Em F Dm E E7",
    "5-5-3-5-|7---4---|6-6-3-1-|3------.|4-5-6---|7------.|7-7-5-7-|b---7---|"
    "a--76---|6---4---|5---7---|4---2---",
    Band(
        mute,
        accordion,
        bassoon,
        (pizzicato, "..x...x.........", "..x...x.......x.", "....x.......x...", -9),
        (pluck_bass, "1.....3.........|1.....3...1.3...", "1...3...1...3...|1...3...1.1.3.n.", "1.......3.1.....", -3),
        ("k..h..h.......w.|k..h..h.....hhhh", "k.hh..hk....w.w.|k.hh..hk....ssss", "k.....h.s.......", -3),
        warmth=clarinet,
        second_octave=-1,
        kit=drums.TIPTOE,
    ),
    gait="..........x..... x...r.r......... "
    "......x.x....... ..x.......x..... "
    "..x.x...x....... x.....x.x....... ....x.xr....x... "
    "..x.x.x...x..... x...x.x.x....... ....xxxx........",
    timbre=Timbre(3, -6.5, 7, -2, -2, 0.8),
    room=0.9,
    course=STOPS,
    form="A-B^E",
    period=6,
)

# For those who rise a second time.
boss(
    "boss_fury",
    "C minor",
    186,
    "Cm Cm Ab Ab Fm Fm G7 G7 Cm Bb Ab G7 Cm Bb Ab G7",
    "5---3-1-|1-2-3---|6---3-1-|1-2-3---|4-5-6-4-|a--76---|5---7---|4---2---|"
    "a-b-c---|b-a-7---|a-7-6---|7-6-5---|c--ba---|b--a7---|a--76---|5-4-2---",
    "Eb Bb Cm Gm Ab Eb Fm Bb Eb Bb Cm Gm Ab Fm G G7",
    "7---5---|7-6-4---|5---3---|2------.|6---3---|5-6-7---|6---4---|7------.|"
    "7---c---|b---7---|a---5---|7--65---|6---a---|a--76---|7---5---|4---2---",
    Band(
        overdrive,
        trumpet,
        lead,
        (overdrive, "x...x...x.x...x.", "x.x.x.x.x.x.xxxx", "x-------x-------", -9),
        (growl, "111.111.1.1.1.1.", "111.111.111.1134", "1.1.1---3.3.3---", -6),
        ("kkk.s...kkk.s...|kkk.s...kkksssss", "kkkhshh.kkkhshh.|kkkhshh.kkssssss", "k.k.k...s.s.s...", -2),
        warmth=choir,
        octave=-1,
        chords_octave=-1,
        kit=drums.RAGE,
    ),
    gait="xrr-rrr-r------- "
    "xrr-r---xrr-r--- --xrr-r-x------- "
    "xrr-xrr-x------- --x---xrr-x----- xrr-x-----xrr--- x-----xrr-x----- "
    "xrr-xrr-x---x---",
    timbre=Timbre(6.5, -4, -8, 7.5, -3, 0.4),
    room=1.0,
    form="^B-AE",
    is_hard=True,
)

# --- The heroes' pasts ---

# Whoever has no tune of his own gets this one.
boss(
    "boss",
    "E minor",
    152,
    "Em Em C D Em Em Am B7 G D Em C Am C B7 B7",
    "1-2-3-5-|5-4-3---|6-5-3---|4-3-2---|1-2-3-5-|a---5---|6-5-4---|5------.|"
    "7--65---|4-5-7---|a--75---|6------.|4-5-6---|3-5-6---|5-4-2---|G---2---",
    "G C D G Em Am D D G C D Em C Am B B7",
    "5-6-7---|6---3---|4-5-7---|5------.|5--43---|4---1---|2---4---|7------.|"
    "7---5---|6--53---|2-3-4---|5---1---|3---6---|4---6---|5---2---|4---2---",
    Band(
        horn,
        brass,
        strings,
        (strings, "x..x..x...x.x...", "x..x..x...x.x.xx", "x-------x-------", -9),
        (low_strings, "1..1..1...1.1...", "1.11.11.1.1.113.", "1--1--3---1-1---", -6),
        ("k..k..s...k.s...|k..k..s...k.ssss", "k.hk.hs.h.k.s.h.|k.hk.hs.h.ssssss", "k..h..s...h.h...", -2),
        warmth=choir,
        octave=-1,
        kit=drums.COURT,
    ),
    gait="x--r--r---r----- "
    "x--r--r---x-r--- ....x-----x----- "
    "x--r--x---x-r--- ..x---x---x----- x--x------x-r--- x-----x--x--r--- "
    "x--x--x---x----- ..x-x-x---x-----",
    timbre=Timbre(1.5, -9, 1, 4, 6, 0.4),
    room=1.3,
    is_hard=True,
)

# It has never needed a light to find anybody.
boss(
    "boss_unlit",
    "E phrygian",
    148,
    "Em Em F F Em Em Dm Em C C F F Am F Em Em",
    "1-2-1---|....1-2-|2---4-2-|6---4---|5-6-5---|3-2-1---|2-4-7---|5------.|"
    "6-7-6---|3-2-1---|2-3-4---|6------.|6-5-4---|4-3-2---|1-2-1---|....1-2-",
    "C G Am F C Dm G G C G Am Em F Am F F",
    "6---3---|5---7---|6--54---|2------.|3-5-6---|7---4---|5---3---|5------.|"
    "6---a---|7--65---|4-5-6---|5---3---|4---6---|a--76---|6---4---|2------.",
    Band(
        cello,
        blade,
        cello,
        (tremolo, "x.......x..x..x.", "x..x....x..x..x.", "x-------........", -10),
        (low_strings, "1-------....1-1-", "1-----11..1.1-11", "1-------....1-3-", -4),
        ("k...........k.k.|k.....s.....k.k.", "k..h..s..h..k.k.|k..h..s..h.sssss", "k...........s.k.", -2),
        warmth=monks,
        octave=-1,
        kit=drums.HEART,
    ),
    gait="......x--------- "
    "......x-----x--- x--......x------ "
    "......x--x--x--- x-----......x-x- ......x-x-x-----",
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(5.5, -9, 2, -5, 5, 0.9),
    room=2.2,
    course=FADES_TWICE,
    form="AB-^E",
    is_hard=True,
)

# The house band plays what the owner likes, and he likes it loud.
boss(
    "boss_house",
    "A minor",
    144,
    "Am Am Am Am Dm Dm Am Am F7 E7 Am E7",
    "a--ba-5-|3-4-5---|a--ba-5-|3--21---|a--ba-6-|4-5-6---|a--ba-5-|3-4-5---|"
    "a-6-3-6-|7-5-4-2-|1-3-5---|4-5-7---|c--dc-a-|5-6-a---|c--dc-a-|5------.|"
    "d--cd-a-|6-a-d---|c--ba-5-|3-4-5---|a-a-6-6-|7-7-5-5-|a-5-3---|2-4-5---",
    "C C C C F F C C G F C G C C C C F F C C G F E E7",
    "5-5-3---|7-7-5---|5-5-3---|5------.|6-6-3---|a-a-6---|5-5-3---|7------.|"
    "b-a-7---|a-7-6---|5-3-5---|4-2-4---|7-7-c---|7-7-5---|7-7-c---|c------.|"
    "a-a-c---|a-a-6---|7-7-5---|3------.|4-5-7---|6-7-a---|7-7-5---|4---2---",
    Band(
        sax,
        piano,
        trumpet,
        (organ, "x-....x-........|......x-....x-..", "x-....x-..x-....|..x-..x-....x-..", "x-------x-------", -9),
        (pluck_bass, "1...3...4...3...", "1...3...4...3.n.", "1-----3---......", -3),
        ("k...s.k.h...s...|k...s.k.h.s.s.s.", "k...s.k.h.k.s.h.|k...s.k.hks.s.ss", "k.....h.s...h...", -3),
        warmth=organ,
        octave=-1,
        kit=drums.CLUB,
    ),
    gait="..x---..r-r-.... "
    "x-----x-........ ......x-----x-.. "
    "x-----x---..x-.. x->------x-x------- ..x-..x---x----- "
    "..x-x---..x-x-.. x-x---x-..x-....",
    swing=0.33,
    timbre=Timbre(-5.5, 3.5, 4, 1.5, -2, 0.5),
    room=0.8,
    form="AB-E",
    period=12,
    course=CALLS,
    is_hard=True,
)

# The last waltz has been played; this is what makes people leave.
boss(
    "boss_closing",
    "D minor",
    152,
    "Dm Dm A7 A7 Dm Dm Gm A7 F F C C Gm Dm A7 Dm",
    "113-5-3-|a-5-3---|224-5-4-|7-5-2---|113-5-a-|c-b-a---|6-5-4---|5-4-2---|"
    "557-7-5-|3-4-5---|447-7-4-|2-3-4---|4-5-6---|5-4-3---|224-2-G-|1------.",
    "F C F Bb F Gm C C F C Dm Bb Gm Bb A A7",
    "5---7---|7-6-4---|5-4-3---|1------.|3-5-7---|6---4---|7---b---|7------.|"
    "c---7---|b-a-7---|a-7-5---|6------.|4-5-6---|a---6---|7---5---|4---2---",
    Band(
        piano,
        violin,
        accordion,
        (accordion, "..x...x...xx....", "..x...x...xx..x.", "....x-......x-..", -10),
        (pluck_bass, "1-....3-..11....", "1-..1-3-..11..n.", "1-....3-..13-...", -3),
        ("k...s...k.kks...|k...s...k.kkssss", "k.h.s.h.k.kks.h.|k.h.s.h.k.ssssss", "k...h...s.ss....", -3),
        warmth=accordion,
        kit=drums.LAST_ORDERS,
    ),
    gait="--x-----r-r----- "
    "--x-----r-xr---- x-xr------------ "
    "x-------x-xr---- --x-x-----xr---- x-xr------x----- "
    "x-x-xx--x------- --x-xx--x---x---",
    timbre=Timbre(-0.5, -2.5, 5, 0, 8.5, 0.1),
    room=1.0,
    form="^B-AE",
    course=FADES_TWICE,
    is_hard=True,
)

# Dr. Vare's machine: whatever he says, it nods.
boss(
    "boss_lecture",
    "G major",
    140,
    "G D7 G C G Am D7 D7 Em Bm C G Am C D7 G",
    "1-2-3.3.|4-3-2.2.|3-4-5.5.|6-5-4.4.|5-4-3-1-|2-3-4---|5-4-2.2.|5---....|"
    "6-7-a.a.|7-6-5.5.|6-5-4.4.|5-4-3.3.|4-3-2---|4-5-6---|7-6-5-2-|1---1.1.",
    "Em Am Em C Em Am B7 B7 Em Am D G C Am D D7",
    "6---a---|b--a6---|a---6---|4-5-6---|6-7-a---|b---6---|7---5---|3------.|"
    "6---a---|b--a6---|7---5---|5-4-3---|4---6---|6-5-4---|5---7---|7---5---",
    Band(
        voder,
        bassoon,
        clarinet,
        (xylophone, "1...2...3...2...", "1.2.3.2.1.2.3.2.", "1---2---3---2---", -9),
        (bass, "1-..3-..1-..3.3.", "1-..3-..1-1.3.n.", "1-..3-......1.1.", -4),
        ("k..kk.......w.w.", "k.hkk.h.h...w.w.|k.hkk.h.h.ssw.ww", "k...h...s...w.w.", -3),
        colour=("drums", "....w.w.", -8),
        warmth=harmonium,
        octave=-1,
        answer_octave=-1,
        kit=drums.DESK,
    ),
    gait="..x---------r.r. "
    "..x---..r-x-r-r- ....x-r-x------- "
    "..x-xx----...... ....xx..x...r... x--xx------..... "
    "..xxx-......x... x-xx--......x.r.",
    timbre=Timbre(-5, -5.5, -1.5, 3.5, 3.5, 0.5),
    room=0.6,
    form="^B-AE",
    course=ASKS,
)

# The debt collectors' ship: each line asks for a little more.
boss(
    "boss_ledger",
    "F# minor",
    150,
    "F#m F#m E E D D C#7 C#7 F#m A E F#m D Bm C#7 F#m",
    "5-5-3---|1------.|4-4-2---|4-4-2-4-|3-3-1---|3-3-1-3-|2-2-G---|2-3-4-5-|"
    "5-5-3-5-|7-7-5---|7-6-4---|5-4-3---|6-6-3---|4-4-1---|2-3-4-2-|1------.",
    "A E F#m C#m D A E E A E F#m D Bm E C# C#7",
    "3-4-5---|7--64---|5---3---|2------.|3-4-6---|7---5---|4-5-7---|4------.|"
    "7-a-c---|b---7---|a--75---|6------.|6--54---|4-5-7---|5---2---|4---2---",
    Band(
        harmonium,
        trombones,
        accordion,
        (piano, "..........x-x-..", "..x.......x.x.x.", "x-------x-------", -9),
        (
            low_strings,
            "1.......1.......|1.......1.1.....|1.......1.1.3...|1...1...1.1.3.n.",
            "1...3...1.1.....|1...3...1.1.3...|1...3...1.1.3.1.|1.1.3.1.1.1.3.n.",
            "1...3...1.......|1...3...1.3.....",
            -4,
        ),
        (
            "k.......s.......|k.......s.k.....|k...h...s.k.s...|k...h.h.s.k.s.ss",
            "k.h.h.h.s.h.h.h.|k.h.h.h.s.k.h.h.|k.hhh.h.s.k.s.h.|k.hhk.hhs.ssssss",
            "k...h...s.......|k...h...s.h.....|k.h.h...s.h.h...|k.h.h.h.s.s.s...",
            -3,
        ),
        colour=("drums", "hhh.hhh.", -9),
        warmth=harmonium,
        answer_octave=-1,
        kit=drums.COINS,
    ),
    gait="..x-r-r---r-r--- "
    "x-------x-...... ..x-r-x-r-r-.... "
    "..x-x-x-........ ..x-x-x---r-.... ..x-x-x---r-r--- ..x-rrx-rrx-r-r- "
    "..x-x-x-x-...... ..x-x-x-x---r-r-",
    timbre=Timbre(3, -9, 5.5, -4.5, 5, 0.4),
    room=0.9,
    course=HURRIES,
    form="A-B^E",
    is_hard=True,
)

# The judge who sorts, and the furnace below him: everything in its place.
boss(
    "boss_sorter",
    "C minor",
    144,
    "Cm G7 Cm G7 Fm Cm Ab G7 Cm G7 Eb Bb Ab Fm G7 Cm",
    "1-2-3-5-|5-4-2---|3-4-5-a-|7-5-4---|6-5-4-6-|5-4-3---|3-2-1-3-|2------.|"
    "1-2-3-5-|7-6-5---|5-6-7-c-|b-a-7---|a-7-6---|6-5-4---|5-4-2-G-|1---....",
    "Eb Fm Bb Eb Ab Eb Fm Bb Eb Fm Bb Cm Ab Fm G G7",
    "5---7---|a--76---|7-6-4---|3------.|3-4-6---|5---7---|6---4---|2------.|"
    "5---7---|a---6---|b--a7---|5------.|6---3---|4-5-6---|5---7---|4---2---",
    Band(
        tubes,
        horn,
        xylophone,
        (organ, "x...x...x...x...", "x.x.x...x.x.x...", "x---x---x---x---", -11),
        (tuba, "1...1...1...1...", "1.1.1.111.1.1.14", "1111....3333....", -6),
        ("k...m...kkkkm...", "kkkkm...kkkkm...|kkkkm...kkkkssss", "k.hh....m.hh....", -3),
        warmth=tuba,
        kit=drums.FURNACE,
    ),
    gait="xrrr....r------- "
    "x-x-rrrr........ ....x-x-..rrr-.. "
    "....x-x-x-rrr... x-x-x-..rrr-.... "
    "x-x-x-x-rrrr.... ....x-x-x-x-rrr. x-x-rrr-x-x-....",
    timbre=Timbre(2, -7, 8, 2.5, -1, 1),
    room=1.2,
    form="^B-AE",
    course=HALVES,
)
