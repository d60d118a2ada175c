"""The bosses. Each has a theme and a band of his own, from the one who leads to the drums, so that one knows him by a bar of
either. His tune strikes with him. A fight is to breathe: in the middle hardly anybody plays, and half beaten he gets all
that there is."""
import collections

import drums
from courses import ASKS, BREAKS_OFF, CALLS, CREEPS, FADES_TWICE, HALVES, HURRIES, STOPS, SWELLS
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
    "Cm Cm/Eb G7/D Cm Fm Cm/G Abmaj7 Gsus,G Cm Cm/Eb Bb7/D Eb Fm7 Ab G7sus,G7 Cm",
    "1--15---|5-4-3---|2--24---|3------.|4--46---|5-4-3---|3-2-1---|2------.|"
    "1--15---|a-7-5---|7--74---|5-4-3---|6-5-4---|a--76---|5-4-2-G-|1------.",
    "Eb Bb/D Cm7 Ab Fm7 Eb/G Dm7b5 Fm,G7 Eb Bb/D Cm7 C7/E Fm Ab D7/F# G7sus,G7",
    "3---7---|7-a-b---|a---5---|6------.|4---a---|7-b-c---|b---6---|4---2---|"
    "3---7---|7-b-d---|c---a---|c------.|d-c-d---|c---a---|b-a-b---|a---7---",
    Band(
        trumpet,
        strings,
        horn,
        (harpsichord, "x......xx...x...", "x......xx..xx..x", "1-..2-..3-..2-..", -9),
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
            "E---------------|C-------E-------|G-------E-------|C...A--AC--CE---|"
            "A-------------..|C-------E-------|F-------E-------|1-------G--GE--G|"
            "E---------------|C-------E-------|F-------D-------|E-------E--EG---|"
            "F-------1-------|1-------F-------|1-------G-------|1...A--AC--CE---",
            "E-------------..|D---------------|E-------E--EG---|....F--F1---3---|"
            "1-------F-------|G-------E-------|F-------F--F1---|1-------G-------|"
            "E-------------..|D-------G-------|G-------E--EG---|....E--EG---1---|"
            "1-------F-------|3-------1-------|1-------F-------|D---------------",
            -8,
        ),
        kit=drums.COURT,
    ),
    gait="x------r........ "
    "x------xr------- ...xr------x---- x------xr---r--- "
    "x------xx------. ...xx------x---- x------xx---..r- ...xx--xr------- "
    "x--xx------x----",
    other_gait="x--------------- x-----x--------- x---------x----- x---x---x------- x-------x---x---",
    timbre=Timbre(0, 0, 2.5, -0.5, -1.9, 0.4),
    rise="Ab Ab Bb Bb Fm Fm Gsus G7",
    course=BREAKS_OFF,
    form="AB-^E",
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

# Salt and Pepper: what one says, the other repeats an octave lower.
boss(
    "boss_brothers",
    "A minor",
    146,
    "Am Am/C E7/B E7 E7/G# E7 Am Am Dm Dm/F Am/E Am/C Fmaj7 E7/G# Am/C Bm7b5,E7",
    "5-5-a---|1-1-3---|7-7-b---|2-2-4---|b-b-7---|4-4-2---|a-a-5---|3-2-1---|"
    "a-a-d---|4-4-6---|5-5-c---|3-3-5---|c-b-a---|7-6-5---|3-2-1---|2---G---",
    "F C/E Dm7 C F C/E B7/D# E E7/G# Am Dm/F C/E Dm Bm7b5 Am/E B7/D#,E7",
    "c-b-c---|3-2-3---|a-7-a---|5-4-5---|c-b-c---|3-2-3---|b-a-b---|2-G-2---|"
    "7-b-7---|a-b-c---|d-c-a---|7---5---|6-a-6---|4---6---|5-4-3---|2---G---",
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
    other_gait="x----------- x-------x--- x---x---x--- x-x-x-------",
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
    "D A7/E D/F# G D/A Em7 A7sus,A7 A7/C# Bm F#m/A Gmaj7 D/F# Em7 A7/C# D/F# Gm/Bb,A7",
    "111-5---|432-5---|333-a---|654-a---|5-3-1-35|4-6-b-a-|7-6-5-4-|23456-7-|"
    "a-6-3-6-|7-5-3---|6-4-1-4-|5-3-1---|2-4-b-a-|7-5-b---|c-b-a---|b-7-5---",
    "Bm F#7/A# D/A E7/G# G Gm D/A Em/G,A7 Bm F#7/A# D/A E7/G# G Gm Em7 A7sus,A7",
    "6---a---|7---5---|5-a-5---|4------.|6---d---|d---6---|5-a-5---|4---2---|"
    "a-b-c---|b---7---|c-b-a---|b-a-6---|d-c-a---|a---6---|6-5-4---|1---G---",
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
    other_gait="x--------------- x---------x----- x-----x-x------- x-------x-----x-",
    timbre=Timbre(1.5, 1, -3.5, 1.5, 0, 0.5),
    rise="Em Em F#m F#m G G Asus A7",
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
    "Gm Gm Cm/G Cm D7/A D7/F# Gm Gm/F Gm Gm/F Ebmaj7 Eb Cm D7/F# Gm Gm",
    "1.1.1.1.|3-2-1---|4.4.4.4.|6-5-4---|5.5.5.5.|4-3-2---|3.2.1.G.|1---....|"
    "5.5.5.5.|a-7-5---|6.6.6.6.|a-7-6---|4-5-6-4-|5-4-2---|1.1.1.1.|1---....",
    "Eb Bb/D Cm7 Bb Eb Bb/D Ab Gm/D,D7 Eb F Bb Ebmaj7 Cm Ab/C Gm/D A7/C#,D7",
    "6-5-6-a-|7-6-5---|6-5-4-6-|5------.|6-5-6-a-|c-b-7---|b-a-6---|5------.|"
    "6-7-a-c-|b---7---|c-b-7-5-|c---a---|d-c-a-6-|b---6---|5-4-3---|4---2---",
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
    other_gait="x------------... x---------x----- x---x-x--------- x-x-x---x-------",
    timbre=Timbre(0.5, -2, 5.5, -2, -0.5, 0.6),
    room=1.8,
    course=STOPS,
    form="A-BE",
)

# The sleepless eye: it looks up, it looks down, it has seen everything.
boss(
    "boss_eye",
    "E minor",
    152,
    "Em Em/D Cmaj7 C/B Am7 Am7/G F#m7b5 B7 Em Em/D Gmaj7 D/F# Am7 Cmaj7 B7sus,B7 B7",
    "5-65----|3------.|3-43----|1------.|1-21----|4------.|2-32----|G---2---|"
    "5-65----|5-6-5-3-|7-a7----|4------.|6-76----|6---3---|5-65----|4---2---",
    "Cmaj7 Bm7 Am7 G Cmaj7 Bm7 Am7 F#7/A# Cmaj7 D G Em7 Am7 F#m7b5 Am/C,B7 B7",
    "3---a---|7------.|4---a---|7------.|3---c---|b------.|a---c---|b-a-6---|"
    "6---c---|d---b---|c---7---|a------.|4---a---|a-6-4---|5---4---|2------.",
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
    other_gait="----x----------- x--x------------ x->----x----------- ----x---x-x----- x--x------x-----",
    timbre=Timbre(-8.5, 10.5, -1.5, 4.5, -2, 2, ratio=0.1),
    room=2.2,
    course=SWELLS,
)

# The great blob: it would dance if it could get up.
boss(
    "boss_blob",
    "F major",
    144,
    "F F/A C7/G C7 C7/E C7 F F F F7/Eb Bb/D Bbm/Db C7 C7/E F F Gm Gm/F C7/E C7 Am Am/G Dm Dm/F Gm Gm/Bb Bb Bbm C7 C7/E "
    "C7/G C7",
    "1-3-5-|a---5-|7-6-5-|2-----|2-3-4-|7---5-|5-4-3-|1-----|"
    "1-3-5-|a-b-c-|a-7-6-|6-----|7-6-5-|4-3-2-|1---3-|1-----|"
    "6-6-6-|b---6-|7-7-7-|b---7-|c-c-c-|c-b-7-|a-----|-.....|"
    "6-6-6-|b-a-6-|a-7-6-|6---4-|5-----|7-6-5-|b-a-7-|5-4-2-",
    "A7 A7 D7 D7 G7 G7 C7 C7 F F D7 D7 Gm Gm C7 C7 A7 A7 D7 D7 G7 G7 C7 C7 Bb Bbm F/C F/C G7 G7 C7 C7",
    "7-----|5---7-|6-----|a---6-|6-----|4---6-|5-----|2---4-|"
    "5---a-|c-----|c-b-a-|6-----|6---b-|d-----|b---7-|5-----|"
    "7---b-|7-----|a-b-c-|a-----|b---d-|b-----|7-----|5-6-7-|"
    "6---a-|a---6-|5-----|3---5-|4-5-6-|4-----|2-----|G-----",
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
    other_gait="x-r--- x-x--- --x--x x-xx--",
    beats=3,
    timbre=Timbre(-2.5, -5.5, -3, -1.5, 2.5, 0.4),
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
    "D A7/E D/F# A7 D7/C G/B Em/G,A7 D D A7/E Bm F#m/A G D/F# Em7,A7 A7",
    "5-5-3-3-|4-4-2---|3-3-5-3-|2---5---|5-5-a-5-|6-6-4---|5-4-2-G-|1------.|"
    "5-5-3-3-|4-4-7---|a-a-6-3-|5-5-3---|6-4-1-4-|5-3-1---|2-4-7-5-|4-2-G---",
    "Bm Bm/A E7/G# A D/F# G E7 Em7,A7 Bm F#7 Bm/D E7/G# G D/F# E7 D/A,A7",
    "6-3-6---|a------.|b-a-b---|7---5---|a-5-a---|d------.|d-b-d---|b---7---|"
    "6-3-6---|7---c---|c-a-c---|b------.|d-c-d---|c---a---|4-5-6---|5---7---",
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
    other_gait="x--------------- --x------------- x-----------x--- --x-------x----- --x-----x-x----- --x-x-----x-----",
    timbre=Timbre(12, -2, 1, -3.5, 0, 0.4),
    room=0.9,
    course=CALLS,
    is_hard=True,
)

# The floating bomb: it counts.
boss(
    "boss_fuse",
    "Bb minor",
    184,
    "Bbm Ab Gb Db/F Ebm Bbm/Db Ab/C Gb/Bb F7/A Bbm Ebm Bbm/Db F7/C Bbm F7/A Gb Ab Bbm Gb,F7 F7",
    "aaaaa---|7777----|666-----|55------|4------.|ccccc---|bbbb----|aaa-----|77------|a------.|"
    "ddddd---|cccc----|bbb-----|aa------|7------.|66666---|7777----|aaa-----|bb------|7------.",
    "Db Dbaug Bbm/Db Db7 Gb Gb Ebm7 Cm7b5 F7sus F7 Db Dbaug Bbm/Db Db7 Gb Ebm Bbm/F Cb C7/E,F7 F7",
    "7------.|7------.|a------.|b------.|c---a---|a------.|c-b-a---|b---6---|a------.|7------.|"
    "7---c---|7---c---|a---c---|b---c---|c---a---|d-c-a---|c-b-a---|b---6---|5---7---|7-b-7---",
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
    other_gait="x--------------- x-------------x- ------x-x------- x-x-x----------- x-----------x-x-",
    timbre=Timbre(4.5, -0.5, 2, -9, 7.5, 0.4),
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
    "F C7/E F/A Bb F/C Gm/Bb C7sus,C7 C7/Bb F/A C7/G F,A7/C# Dm Gm/Bb C7 F Bbm/Db,C7",
    "5-5-a---|b-a-7---|a-b-c---|a------.|c-b-a-5-|6-5-4---|5-6-7---|5---....|"
    "5-5-a---|b-a-7---|a-b-c---|c-b-a---|d-c-b---|b-a-7---|a---....|..5.5.5.",
    "Dm Gm7 C7 Fmaj7 Bbmaj7 Em7b5 A7 Dm Dm Gm7 C7 Fmaj7 Bbmaj7 G7/B Gm7,C7 C7",
    "6567a-6-|b---6---|767ab-7-|c---a---|dcdcb-a-|b---7---|767ab-7-|a------.|"
    "6567a-6-|b---d---|dcdcb-7-|c---e---|dcba6-4-|4---6---|a---5---|7------.",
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
    other_gait="x-------------.. x-------x------- x---x----------- x-x-x-x-x-x-----",
    timbre=Timbre(4, 2, -4, 2, 8, 0.4),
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
    "Em Em/G D/F# D Em Em/G D Em G G/B D/F# D Em D/F# Bm Em",
    "1-3-6-5-|5-3-1---|2-4-7-4-|4-3-2---|1-3-6-5-|a---5---|7-6-4-2-|1------.|"
    "7-7-5-3-|5-7-c---|b-7-4-2-|2-3-4---|5-6-5-3-|4-3-2-G-|2-4-5-2-|1------.",
    "G D/F# A/E Em G D/F# A A G D/F# A/E Bm G D A Bm7",
    "3---c---|b---7---|a-b-a---|5------.|3---c---|d---b---|a-b-a---|6------.|"
    "5-7-c---|d---b---|a-6-a---|b---5---|3-5-7---|4---7---|6-5-6---|5------.",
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
    other_gait="..x------------- ..x---------x--- x-----------r-x- ..x-----x---x--- x-----------x-x-",
    swing=0.33,
    rise="A A G G D D Bm Bm",
    timbre=Timbre(-9.5, -3.5, 3.5, 2.5, -1, 1.2),
    room=0.9,
    form="^B-AE",
    course=CALLS,
)

# The tank: it has been told to hold the line, and its canary sings along.
boss(
    "boss_march",
    "G minor",
    140,
    "Gm Gm/Bb Eb F7/A Gm Gm/F Cm/Eb Cm,D7 Bb/D F/C Gm/Bb D7/A Eb Cm Gm/D,D7 D7/F#",
    "1--E1-3-|5-4-3---|6--36-a-|7---4---|1--E1-3-|5-a-5---|6-5-4---|5---2---|"
    "7--65---|4-5-7---|a--75---|4---2---|3-5-6---|6-5-4---|5-4-2-G-|E---G---",
    "Bb,F/A Eb,Bb/D Cm,F Bb Bb,F/A Gm,Eb A7/C# D Bb,F/A Eb,Bb/D Cm7,F7 Gm Eb Cm A7 D7",
    "5---7---|6---5---|6---7---|5------.|5---7---|a---c---|b---a---|7------.|"
    "7---b---|a---c---|d---b---|a------.|a---6---|6---4---|4---2---|4---5---",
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
    other_gait="x--------------- x-------x------- x-------x-----r-",
    timbre=Timbre(-2, -8.5, -1.5, 1.5, 1, 0.4),
    room=1.0,
    is_hard=True,
)

# The skull in its cloud of powder: what the miners dug up.
boss(
    "boss_deep",
    "A minor",
    144,
    "Am Am/G Bb/D Bb E7/G# E7 Am E7sus,E7 Dm Dm/C Am/C Fmaj7 Bb/D Dm Dm/F,E7 E7",
    "a---5---|3-4-5---|b---6---|4-5-6---|7---5---|4-3-2---|1---3---|5------.|"
    "a---d---|d-c-a---|c---a---|c-a-6---|b-a-6---|a-6-4---|5---4---|4---2---",
    "Am Am/G Fmaj7 F Bb Bb Bb/D,E7 E7 Am7 Am/G Fmaj7 D7 Bb Dm Am/E,E7 E7",
    "1-2-3---|1------.|3-4-5---|3------.|4-5-6---|4------.|5-4-2---|5------.|"
    "5-6-7---|a------.|a-b-c---|c---a---|d---b---|a-6-4---|5------.|7---5---",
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
    other_gait="x-----------.... x--------x------ x--x--x--------- ---x--x--x------",
    timbre=Timbre(-0.5, -1, -7, 0.5, 7, 0.6),
    rise="Dm Am F C Dm Am E7 E7",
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
    "Dm Dm/F A7/E A7/C# A7 A7/G Dm/F D7/F# Gm Gm/Bb Dm/A Dm Bb A7/C# Dm Bb,A7",
    "5-^45-3--|1------.|5-^45-2--|G------.|2-^12-4--|5---7---|a---5---|3------.|"
    "4-^34-6--|a--76---|5-^45-3--|1---5---|6-5-3-1-|2-3-4-2-|1------.|E-G-2-4-",
    "F C/E Dm A7/C# Gm F/A Em7b5 E7/G#,A7 Dm D7/F# Gm C7 F Bb Em7b5 A7sus,A7",
    "5-6-7-c-|b---7---|3-4-5-a-|7---5---|4-5-6-a-|7---5---|6---4---|5------.|"
    "3-4-5-a-|c---a---|6-a-b-d-|b---7---|c-7-5---|a---6---|6---4---|5-7-b---",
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
        second_octave=-1,
        counter=(
            cello,
            "A-----E-F-E-C---|C-----E-D-C-B---|B-----G-1-G-E---|E-----D-E-D-B---|"
            "E-----G-E-------|B---D---E-------|C-------A-C-E---|1-----G-E-G-1---|"
            "D-----F-1-F-D---|D-------F-1-----|E-----E-F-E-C---|A---C---E-------|"
            "F-----1-F-------|E-----G---E-----|C-------A-C-E---|C-------E---G---",
            "C-------E-F-E-C-|B-------D-E-D-B-|A-------E-F-E-C-|G-------E---G---|"
            "F-------D-E-F-D-|E-------C---E---|D-------F---1---|B-------G---E---|"
            "A-------E-F-E-C-|C-------E---1---|D-------F-1-F-D-|G-------F---D---|"
            "E-------C-E-G-E-|F-------1---F---|D-------F---D---|1-------G-------",
            -8,
        ),
        kit=drums.HEELS,
    ),
    gait="x--r----r---r--- ..x------------- "
    "x--x--------r-.. ....x--x-------- "
    "x--x--------x-.. .x-xx----------- ..x-..x-x------- .x-xr----x------ "
    "xx-xx----------- .x-xx-x---------",
    other_gait="x--------------- x-----x--------- x---x-------x--- x-x-x-x--------- --x-x-x-x-------",
    timbre=Timbre(9, 3, 6, -10, 2, 0.4),
    rise="Dm C Bb A7 Dm C Bb A7",
    room=0.9,
    form="^A-BE",
    course=BREAKS_OFF,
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

# The high priest: everybody stands up, also those who lie there.
boss(
    "boss_mass",
    "C# minor",
    140,
    "C#m C#m/B Amaj7 E/G# F#m7 C#m/E F#m/A,G#7 G#sus,G# A B/A C#m/G# A F#m7 E/G# D/F#,G#7 G#7",
    "3-2-3-1-|5------.|3-2-3-1-|5---3---|4-5-6-4-|5-4-3---|2-3-4-2-|5------.|"
    "6-5-6-3-|7-6-4---|5-4-5-3-|6---a---|a--76---|7--65---|5-4-2---|G---2---",
    "C#m F#/C# C#m G#m7 A E/G# F#m D#m7b5,G#7 C#m F#/C# B E A F#m7 F#m,G#7 G#7",
    "5-6-5---|6------.|5-4-3---|2------.|3-4-3---|5------.|6-5-4---|5------.|"
    "5-6-7---|a------.|b-a-b---|c------.|c-b-a---|6---4---|4---2---|G------.",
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
    other_gait="x--------------- x-----------r-x- x-----------x-x- x-------r---x-x- x---------x-x-r-",
    timbre=Timbre(2.5, -9.5, 3, 6.5, 1, 0.4),
    rise="C#m C#m E E F#m F#m G#sus G#7",
    room=2.7,
    course=CREEPS,
    form="A-B^E",
    is_hard=True,
)

AS_WRITTEN = " "  # the gait of tunes whose rhythms stand in their lines

# The hearse: a funeral that is late for the next one.
boss(
    "boss_cortege",
    "B minor",
    166,
    "Bm Bm/A Em/G Bm/F# Gmaj7 A/G Bm/F#,F#7 F#7/E Bm/D D G D/F# Em Bm/D C#m7b5,F#7 F#7",
    "1-1-1321|3-1-....|4-4-4654|5-3-1---|6-6-6a76|4-2-....|5-3-4-2-|5---....|"
    "5-5-5765|a-7-5---|6-6-6ba6|c-a-5---|d-cbb-a7|a-75a-53|4-2-5-7-|7-5-4-2-",
    "B B/D# E B/F# E B/D# C#7/E# B/F#,F#7 B B7/A E/G# Em/G B/F# C#7/E# F#7 B",
    "5---a-b-|c-----a-|d-^c-b-a-|a---5---|6---a-b-|c-----a-|b---a-6-|5---7---|"
    "a---5-a-|c---b-a-|d-----a-|d---c-b-|a------.|6---b---|7---b---|a------.",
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
        ("k.sss...k.sss...|k.sss...k.ssssss", "k.sssh.hk.sssh.h|k.sssh.hk.ssssss", "k.hh....s.hh....", -3),
        colour=(bell, "1.......|........", -8),
        warmth=horn,
        kit=drums.HOOVES,
        counter=(
            horn,
            "E---------------|C-------E-E-E-1-|D-------F-------|E-------C-------|"
            "F-------E-------|D-------G-G-G-2-|C-------B-------|E---....B-D-E-G-|"
            "1-------E-------|G-------E-------|F-------1-------|G-------E---G---|"
            "F-------D-------|E-------1-------|1-------G-------|E---D---E---G---",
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
    timbre=Timbre(2, 4, 1.5, -8, 6, 0.4),
    rise="G Em G Em A F#7 A F#7",
    room=1.1,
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
    opens="abFG",
)

# The great bell: it counts the hours that are left.
boss(
    "boss_toll",
    "C minor",
    126,
    "Cm G7/C Cm Ab/C Fm G7/B Eb/Bb Fm/Ab Cm/G Ab D7/F# G7sus,G7 Cm/Eb Fm,D7/F# G7sus,G7 G7",
    "5-345---|4-234---|1------.|6-456---|4-6-a---|5---5---|7-567---|a-67a---|"
    "5-5-5---|c-abc---|d-b-a---|5-5-5-5-|c-ba5---|6-4-6---|5-5-5-5-|5------.",
    "Eb Cm Ab Fm Dm7b5 G7 Cm7 Cm Ab Fm Db Ab/C Fm Ab/Eb Db Db",
    "c-b-a-7-|a-7-5-3-|6-a-c-a-|a-6-5-4-|4-6-4-2-|5-4-2-G-|1-3-5-7-|a------.|"
    "c-b-a-6-|d---a---|b-a-6-4-|6---3---|a-6-5-4-|6-5-3-1-|4-6-b-6-|b------.",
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
        answer_octave=-1,
        kit=drums.CHAINS,
        counter=(
            cello,
            "E---------------|D-------E-------|E-F-G-1---------|C-------F-------|"
            "1-------D-------|D-E-F-G---------|E-------C-------|D-------F-------|"
            "E-F-G-1---------|C-------F-------|F-------D-------|D-------B-------|"
            "C-------E-------|1-------F-------|1-------G-------|B---D---E---D---",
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
    timbre=Timbre(11, -11, 0, -6.5, 0, 0.5),
    rise="Fm Fm Fm Fm G7 G7 G7 G7",
    room=2.8,
    course=STOPS,
    form="A-RE",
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

# The dragon: slow to get up, and then not slow.
boss(
    "boss_dragon",
    "E phrygian",
    104,
    "Em Em F/E F/E Em Em/G Dm/F Em C C/E F/A F Dm7 F/C Em/B Em",
    "5---3---|1-2-3---|4---2---|2-3-4---|5-5-5-6-|5-3-1---|2-2-4-2-|1------.|"
    "6---3---|3-5-6---|6---4---|2-3-4---|7-6-4-2-|4-5-6---|5---3---|1------.",
    "Am7 G Fmaj7 E Am7 G Fmaj7 E C G/B Am F Dm G7 Am A",
    "6-7-a7676-5-6---|5-6-76565-4-5---|4-5-65454-3-4---|3-------5-3-1---|6-7-a7676-7-a---|7-a-ba7a7-6-7---|a-b-cbaba-7-6---|5-------3-4-5---|"
    "a---c-----b-a---|c---7-------a-b-|a-b-cbaba-7-6---|6-------4-------|4-5-65454-5-6---|5-6-76565-6-7---|a-------6-7-a---|4---3-4---------",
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
        octave=-1,
        answer_octave=-1,
        kit=drums.SCALES,
        counter=(
            horn,
            "....E-F-E---C---|C-------------..|....D-E-D---B---|F-------------..|"
            "E-------C-------|E-------1-------|G-------D-------|E-----E-F-E-C---|"
            "....1-2-1---F---|1-------------..|....2-3-2---F---|2-------------..|"
            "2-------G-------|F-------2-------|....E-D-E---C---|A-------E-------",
            "D-------A-------|C---------------|B-------D-------|A---------------|"
            "D-------A-------|C---------------|D---------------|A-------C-B-A---|"
            "C-------A-------|C-------E---D---|D-------A-------|D-------B-C-D-F-|"
            "D-------B-------|C-------B-------|A-------D-------|D-------A---D---",
            -9,
        ),
    ),
    gait="x---------rrr--- "
    "x-----------x-.. ......x-rrrrx--- "
    "x---------x-x--- ..x-rrrrx---x--- "
    "x-----x-xxr----- ..x-x-x---rrrrx-",
    other_gait=AS_WRITTEN,
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(7, -7.5, -0.5, 9.5, -6.5, 0.8),
    room=1.6,
    breath=2.5,
    course=HALVES,
    form="H-AE",
    is_hard=True,
    solo=Solo(
        horn,
        "E C#m A E/G# F#m C#m B7 B7",
        "5-----3-1-------|3-----5-6-------|a-----6-4-------|5-------3-------|"
        "6-----4-2-------|3-----5-6-------|7-----5-4-------|2---4---5---7---",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1---------------|1-------1-------",
        held=monks,
    ),
)

# The snake: its tune grows with it.
boss(
    "boss_coils",
    "D phrygian",
    162,
    "Dm Dm Eb/D Dm Gm/Bb Dm/A Dm/F Gm Cm/Eb Dm Dm/F Bb/D Eb/G Cm7 Eb Dm",
    "12321---|12321234|4-2-....|12321234|45654654|5-3-....|12321345|65434565|"
    "7-b-a765|5---....|34543567|67a76-a-|ba7ab-76|7-ba7-65|65432432|1---....",
    "D Eb/D D Eb/D Gm7 F/A Eb D Bb F/A Gm Eb/G Cm7 D7 Gm Gm",
    "3-4-5---|4---6---|5-4-3---|2------.|4-5-6---|7---5---|6-5-4---|3------.|"
    "6-7-a---|7---c---|d-c-a---|b---6---|b-a-7---|5---3---|4-5-6---|6---4---",
    Band(
        shawm,
        violin,
        flute,
        (mandolin, "12..13..12..13..", "12..13..12..1313", "1---2---3---2---", -7),
        (round_bass, "11..11..11..3.2.|11..11..11..4.2.", "1111111111113322", "1--1--3--1--3-1-", -4),
        ("kx..xx..kx..sx..", "kxh.xxh.kxh.sxh.|kxh.xxh.kxh.sstu", "k..x..k..x..s.x.", -3),
        warmth=harmonium,
        kit=drums.GOBLET,
        counter=(
            clarinet,
            "................|A-------C-------|F-------D-F-G-F-|E-------A-------|"
            "D-------F-------|E-------E-F-E-C-|A-------E-------|D-------F-------|"
            "G-------D-------|E-------E-F-G-F-|E-------C-------|F-------1-------|"
            "D-------F-------|G-------D-------|F-------D-------|A-------E-F-E-C-",
            "E-------C-------|D-------B-------|A-------C-------|D-F-G-F-D-B-D-F-|"
            "D-------F-------|E-------G-------|F-------D-------|C-D-C-B-A-C-E-C-|"
            "F-------C-------|E-------C-------|D-------F-------|F-G-F-D-B-D-F---|"
            "D-------G-------|G-------E-------|F-------D-------|D-E-F-D-1---F---",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait="x----------r---- x----------x---- -----x-----x---- x--------x-x---- x-x--x----------",
    rise="Gm Gm Bb Bb Cm Cm Eb Eb",
    timbre=Timbre(9, -9, 5, 9.5, -3.5, 1.1),
    room=1.2,
    course=CREEPS,
    form="A-BFD3",
    is_hard=True,
    solo=Solo(
        flute,
        "D D Eb/D D D Gm/D Eb/D D",
        "1-----2-1-------|3-4-3-2-1-------|2-----3-4-------|3-----2-1-------|"
        "5-----6-5-4-3---|6---5-4---------|4-6-4-3-2-------|1---------......",
        "1---------------",
        "kx..xx..kx..sx..",
        held=harmonium,
    ),
    opens="abF",
)

# The pillbox: orders at a sickbed.
boss(
    "boss_ward",
    "D minor",
    130,
    "Dm Dm/C Bb C/E Dm D7/F# Gm Eb/G,A7 F/A C/G Dm/F A7/E Bb Gm/Bb Em7b5,A7 A7/C#",
    "1.1.5---|5-4-3---|6.6.3---|4-3-2---|1.1.5---|a-7-5---|6.6.4---|5---2---|"
    "7.7.5---|7-6-4---|5.5.3---|4-3-2---|3-5-6---|6-5-4---|5.5.7---|b-7-5---",
    "Dm Bb/D Dm Bb/D Gm7 Eb/G Gm,A7 A Dm Bbmaj7 F C/E Gm C7 F/C F",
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
        ("k.k...s.k.k.....|k.k...s.k.k.ssss", "k.k..hs.k.k..hs.|k.k..hs.k.k.ssss", "k.k.....s.......", -2),
        colour=(stab, "1...1...", -12),
        warmth=pad,
        second_octave=-1,
        kit=drums.PRESS,
        counter=(
            lead,
            "E---------------|E-------C-------|1-------F-------|G-------D-------|"
            "C-------E-------|1-------G-------|F-------D-------|F-------E-------|"
            "C-------E-------|G-------E-D-----|E-------1-------|E-------G-------|"
            "1-------F-------|D-------F-------|F-------G-------|E---G---2---G---",
            "E-------C-------|F-------C-------|E-------A-------|C---D---F---D---|"
            "D-------F-------|F-------D-------|F-------E-------|G---E---G---2---|"
            "1-------E-------|1-------C-------|G-------E-------|G-------D-------|"
            "F-------1-------|G-------D---F---|E-------G-------|E-D-E-F-G-------",
            -9,
        ),
    ),
    gait="x.......r....... "
    "x...r.x---...... ....x.......x.r. "
    "x.x.x.......r.r. ....x.x.x-...... ..xx..x---...... x.x.x-------....",
    other_gait=AS_WRITTEN,
    timbre=Timbre(8.5, -9, -2, 1.5, 8, 0.5),
    rise="Dm Dm Edim Edim F F A7 A7",
    room=0.7,
    form="AB-FD3",
    course=HURRIES,
    solo=Solo(
        glass,
        "Bb F/A Gm Dm/F Eb Bb/D Em7b5 A7",
        "a---7---6-------|7---6---5-------|6---5---4-------|5---4---3-------|"
        "4-6-b-----------|a-------6-------|4---6---b-------|7-------5-------",
        "1---------------",
        "k.k.............",
    ),
    opens="abF",
)

# The night light: it was meant to help children sleep.
boss(
    "boss_lullaby",
    "F major",
    104,
    "F F/A Bb F/A Dm Am/C Dm,C7 C7 F F7/Eb Bb/D F/C Dm/A C7/G F C7sus,C7",
    "5-6-5-3-|5-6-5---|4-5-4-1-|3------.|6-7-6-3-|5---3---|2-3-2-G-|5------.|"
    "5-6-5-3-|5-6-5-a-|a-7-6-4-|5---3---|3-2-1---|2-1-G---|1------.|E---G---",
    "Fm Db Bbm C Fm Db Eb7 Ab Db Ab/C Bbm Fm/Ab Bbm7 Eb7 Ab Ab",
    "1---5---|6---a---|a-6-4---|5------.|1---5---|6---a---|b---d---|c------.|"
    "a---c---|c---7---|6-_7-a---|c---a---|a-6-4---|4---b---|c---5---|3------.",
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
        ("k.....s.....|k.....s...x.", "k.hh.hs.hh.h|k.hh.hs.ssss", "k...x.s.x...", -3),
        warmth=choir,
        answer_octave=-1,
        kit=drums.NURSERY,
        counter=(
            clarinet,
            "A-----C-----|E-----------|F-----D-----|C--D--E--C--|"
            "F-----1-----|G-----E-----|F-----D-----|E--F--G--E--|"
            "1-----E-----|E-----C-----|D-----F-----|E--F--1--E--|"
            "F-----1-----|D-----G-----|1--G--F--E--|1-----G-----",
            "5-----3-----|3-----1-----|4-----6-----|5--4--2--7--|"
            "a-----5-----|6-----3-----|2-----4-----|5--7--5--3--|"
            "3-----1-----|3-----5-----|4-----1-----|5-----3-----|"
            "1-----4-----|2--4--6--4--|5-----3-----|3--4--5--3--",
            -8,
        ),
    ),
    gait="..x--------- x-----r-r--- "
    "x---x------- ..x-----x--- "
    "x---xx------ ..x-x-x----- x-x-x------- "
    "x-x-x-x----- ..x-x-x-x---",
    other_gait="x----------- x-------x--- --x-----x--- --x-----x-x- x-------x-x-",
    timbre=Timbre(6.5, -4.5, -3, 11, -3.5, 1.2),
    rise="Dm Dm Bb Bb Gm Gm Csus C7",
    room=2.0,
    course=FADES_TWICE,
    form="AM-E",
    is_hard=True,
    solo=Solo(
        harp,
        "Db Ab/C Bbm Fm/Ab Gb Db/F Gm7b5 C7",
        "1--3--6-----|5--3--7-----|6--4--a-----|5--3--1-----|"
        "2--4--6-----|a--6--3-----|4--2--a-----|7-----5-----",
        "1-----------",
        held=choir,
    ),
)

# --- The last boss: a waltz for the lamplighter on the game's own tune, a march for the giant, and what is left ---

# May I have this dance?
boss(
    "dize_waltz",
    "F# minor",
    160,
    "F#m F#m A/E Dmaj7 Bm7 C#7/B F#m/A F#m F#m F#m/E A/C# Dmaj7 E7/D C#7 F#m F#m/E D D/F# A/E A Bm Bm/D C#7 C#7/E# D "
    "D/F# A/E A Bm7 C#7 F#m C#7/E#",
    "5-----|a---b-|c-----|a-----|d---c-|b---7-|a-----|-.....|"
    "5-----|a---b-|c-----|f---e-|d---b-|7---b-|a-----|-.....|"
    "6-6-6-|a---6-|5-5-5-|7---5-|4-4-4-|6---4-|5-----|7-----|"
    "c-c-c-|f---c-|e-d-c-|c---7-|d---a-|7---b-|a-----|7-----",
    "A A E/G# E F#m F#m/E D D Bm Bm A/C# A G#m7b5 G#7/B# C# C#7 A A E/G# E F#m7 F#m7 B7/D# B7 Bm Bm A/C# A Bm7 E7 "
    "A A",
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
        ("k..h..|k.h.h.", "k..hs.|k.hshs", "k..h..", -3),
        quiet="x...x.|x...xx",
        second_octave=-1,
        answer_octave=-1,
        kit=drums.BALL,
        counter=(
            clarinet,
            "A-C-E-|E-----|C-E-G-|F-----|"
            "F---D-|D---E-|1-E-C-|A-C-E-|"
            "1-----|E---C-|E-----|F---E-|"
            "D---B-|E---G-|1-E-1-|E-C-A-|"
            "F-----|1-F-1-|E-----|G-E-G-|"
            "F-----|1-F-D-|E-G-2-|B-D-E-|"
            "F-----|1---F-|E-----|E-G-E-|"
            "D---F-|E---B-|A-C-E-|D-E-G-",
            "C-----|E-G-E-|D-----|B-D-G-|"
            "1-----|E-C-E-|F-----|1-F-C-|"
            "D-----|F-1-F-|E-----|G-E-C-|"
            "D-----|B-D-B-|E-----|G-E-D-|"
            "C-----|E-G-E-|D-----|G-D-B-|"
            "E-----|1-E-C-|D-----|F-1-F-|"
            "D-----|F-D-F-|E-----|G-E-G-|"
            "1-----|G---D-|E-----|G-E-C-",
            -8,
        ),
    ),
    gait="x--r-- x->------------ x---r- "
    "x--x-- x->------x----- x---x- "
    "x--x--x--r-- x>x--x--",
    other_gait="x----- x---x- x-x-x- x>x-x---",
    beats=3,
    timbre=Timbre(1, -8, 3, 2.5, 3.5, 0.6),
    rise="Bm Bm C#m C#m D D E E Bm Bm Bm Bm C#7 C#7 C#7 C#7",
    room=2.0,
    form="AT-E",
    course=SWELLS,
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
            violin,
            "3-----|5-6-7-|4-----|6-5-3-|4-----|3-----|4-----|3-4-5-|"
            "6-----|c-b-7-|6-----|7-----|6-----|6-----|4-----|4-2-5-",
            -4,
        ),
    ),
)

# Something large has both hands on the edge.
boss(
    "dize_march",
    "F# minor",
    126,
    "F#m F#m/E D D/F# Bm Bm/D G#m7b5,C#7 C#7 F#m A/C# Dmaj7 Bm/D F#m/C# D C#7sus,C#7 C#7",
    "a-----b-|c-b-a---|c-----b-|a---6---|a-----b-|d-c-a---|b-----a-|7---5---|"
    "c-----d-|e-d-c---|c-b-a---|6------.|a-b-c---|c-b-a---|b-a-7---|5---7---",
    "D E F# F# D/F# E/G# F#m F#m/E Bm E/G# A D G G/B Em G",
    "a-6-a-c-|b---7---|c---a---|5------.|a-c-f---|d---b---|c-b-a---|5------.|"
    "d-c-d-f-|d---b---|e-d-c---|a------.|b-a-b-d-|f-e-d---|d---b---|b------.",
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
            "E-E-1-----------|3-2-1-----------|F---------------|1-------F-------|"
            "F-F-4-----------|4-3-1-----------|2---------------|E-E-G-------2---|"
            "E-E-1-----------|5-4-5-----------|1-------F-------|F-F-4-----------|"
            "5---------3-----|6-------------..|2---------------|E-E-G---2-------",
            "6-------3-------|4-------2-------|1-------3-------|1-1-3-----5-5-a-|"
            "6-------3-------|7-------4-------|5-------3-------|1-1-3-----5-5-a-|"
            "4-------6-------|2-------7-------|3-------5-------|6-6-a-----c-a-6-|"
            "4-------6-------|2-------4-------|2-------7-------|4-4-6-----2-2-4-",
            -9,
        ),
    ),
    gait="x----r----r----- -----x----r----- "
    "x---------x----- -----x----r--x-- x----r----x----- x----r----x--r-- "
    "x----x----x----- -----x----x--x-- x----x----x--r-- -----x----x----x",
    other_gait="x-------------.. x---------x----- x-----x-x------- x-----x-x---x---",
    timbre=Timbre(3.5, -9, 4, -4.5, 9, 0.4),
    rise="D D F#m F#m A A C#7 C#7",
    room=2.0,
    course=HALVES,
    form="AH-GF",
    is_hard=True,
    solo=Solo(
        whistle,
        "A E/G# F#m D A/C# Bm7 E7 C#7",
        "3-5-7-----5-3---|4-7-b-----7-4---|a-----c-a-5-----|6-a-c-----a-6---|"
        "7-c-e-----c-7---|d-----c-a-6-----|b-----a-7-4-----|5---7---b-------",
        "1---------------|1---------------|1---------------|1---------------|"
        "1---------------|1---------------|1---------------|1----1----1-----",
        "h.......h.......",
    ),
    opens="abFG",
)

# All the lights there ever were.
boss(
    "dize_last",
    "F# minor",
    168,
    "F#m Dmaj7 A/C# C#7 F#m D/F# Bm7 Bm,C#7 D E/D F#m/C# Dmaj7 Bm7 D C#7sus,C#7 C#7/E#",
    "5--a--c-|a-76----|5--7--c-|b-a7----|5--a--c-|c-ba-6--|4--6--a-|a-b-7---|"
    "6--a--c-|7--b--d-|a--c--e-|f-edc---|d-cba---|c-ba6---|b-a-7-5-|5-7-b-d-",
    "Dmaj7 E/G# C#m F#m D E A A/C# Bm C#m D E/G# Bm7 D/E C#7sus,C#7 F#",
    "a-c-bac-|b-7-4---|7-b-a7b-|a-5-3---|6-a-76a-|7-b-a7b-|c-e-dcba|c------.|"
    "d-cbd-a-|e-dce-b-|f-edf-c-|d-b-7---|6-7-a-c-|d-c-a---|b---7---|a------.",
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
            "3-------1-------|4-------2-------|5-------3-------|6-------3-5-6---|"
            "4-------6-------|3-------1-------|2-------G-------|4-------2-------",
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
    timbre=Timbre(-0.5, 2.5, -8, 2, 3.5, 1.7),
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

# On tiptoe, with everything one owns.
boss(
    "boss_rat",
    "A minor",
    144,
    "Am Am/G E7/G# Dm/F Am/E E7sus,E7 F C/E Dm7 Am/C Bm7b5,E7 E7",
    "1-3-5-3-|a-7-5---|7-7-5-4-|4-6-a-6-|a-7-5---|7------.|"
    "6-6-a-6-|5-6-7-c-|d-c-b-a-|c-b-a---|2-4-7-5-|4-2-G---",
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
        kit=drums.TIPTOE,
        counter=(
            xylophone,
            "........5.4.3...|1.....5.a.......|........7.5.4...|4.....a.6.......|"
            "........3.5.a...|a.7.5.4.2.4.5.7.|6.......a.6.....|........5.3.5...|"
            "4.......6.4.....|........5.3.1...|2...4...5...7...|4.2.4.5.7.5.7.b.",
            "....3.5.7.......|........5.3.1...|4.......6.4.....|....2.4.7.4.....|"
            "........5.7.5...|6.a.c.a.6.a.c.a.|4.......6.......|....2.4.6.4.2...|"
            "5.......3.......|4.......6.......|7.4.2.4.7...b...|3.5.7.5.3.......",
            -9,
        ),
    ),
    gait="..........x..... x...r.r......... "
    "......x.x....... ..x.......x..... "
    "..x.x...x....... x.....x.x....... ....x.xr....x... "
    "..x.x.x...x..... x...x.x.x....... ....xxxx........",
    other_gait=AS_WRITTEN,
    higher=2,
    timbre=Timbre(3, -9, 8, -2, -3.5, 0.8),
    rise="Dm E7 Dm E7 F E7",
    room=0.9,
    course=STOPS,
    form="oA-TE",
    period=6,
    solo=Solo(
        bassoon,
        "Am Dm/A G#dim7 Am F E7",
        "A...C...E...C...|F...D...F-E-D---|B...D...F...D...|E...1...E-C-A---|"
        "F...1...3...1...|2---G---E-------",
        "1.......3.......",
        "k..h..h.......w.",
    ),
)

# For those who rise a second time.
boss(
    "boss_fury",
    "C minor",
    186,
    "Cm Cm/Bb Ab Ab/C Fm Fm/Ab G7/B Db/F,G7 Cm Bb/D Abmaj7 G7/D Cm/Eb Fm Dm7b5 Cm/G,G7",
    ".5^45-a5-|a753....|.656-ac-|cba6....|.434-64-|.a76-46-|.7ab-db-|d-b-7-5-|"
    ".cbc-ec-|d-cb7-b-|.cbc-a6-|b-a75---|.5^45-ac-|6-a-d-c-|.dcb-a6-|5-3-2-4-",
    "Ab Ab/C Bb Bb/D Cm Cm/Eb Eb Eb/G Fm Fm/Ab Ab Abmaj7 Ab Bb C C",
    "6-a--c--|c---a---|7-b--d--|d---b---|a-c--e--|e-d-c-a-|7-c--e--|e---c---|"
    "d-c-a-6-|6-a--d--|c-b-a-6-|6-a--c--|c---a---|d---b---|e------.|5---a---",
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
            "1---------------|3-------5-7-a---|1-------3-------|6-------6-a-c---|"
            "4-------6-------|a-------6-------|5-------7-------|6-------5-------|"
            "5-------3-------|4-------2-------|3-------5-------|4-------2-4-7---|"
            "3---------------|4-------6-------|6-------4-------|3-------2---G---",
            "3-------1-------|..6-5-6-3---1---|2-------4-------|..7-6-7-4---2---|"
            "..5-4-5-3---1---|5-------3-------|..7-6-7-5---3---|..5-4-5-3---7---|"
            "6-------4-------|..6-5-6-4---1---|3-------1-------|..6-5-6-3---5---|"
            "6-------3-------|7-------4-------|..5-4-5-3---1---|3-4-5---a-------",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    timbre=Timbre(6, -4.5, -8, 9, -3, 0.4),
    rise="Cm Cm Db Db Fm Fm G7 G7",
    room=1.0,
    form="^A-A3E",
    is_hard=True,
    solo=Solo(
        cello,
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

# Whoever has no tune of his own gets this one.
boss(
    "boss",
    "E minor",
    152,
    "Em Em/D Cmaj7 D Em Em7/D Am7 Em/B,B7 G D/F# Em C Am7 F#m7b5 B7sus,B7 B7",
    "1-----5---4-3-4-|5-----3---------|3-----a---7-6-7-|7-----4---......|1-----5---4-3-4-|5-----a---b-c---|c-b-a-7-6-7-a---|5-------........|"
    "5-----7---6-5-6-|7-----b---a-7---|c-----b-a-b-c---|a-------3-5-6-a-|6-----a---7-6-5-|4-----6---5-4-3-|1-----5-7---5---|4---2---G---....",
    "G D/F# Dm/F C/E B7/D# G/D A7/C# C Em D/F# G C Am7 F#m7b5 B7sus,B7 E",
    "5--56-7-|b-a-7---|b--a7-6-|5-6-3---|2--34-5-|7-c-b-a-|a---6---|a-6-3---|"
    "5--56-7-|b-a-7---|c--ba-b-|c---a---|a-6-4-6-|b-a-6-4-|5---7---|a---c---",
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
        ("k..k..s...k.s...|k..k..s...k.ssss", "k.hk.hs.h.k.s.h.|k.hk.hs.h.ssssss", "k..h..s...h.h...", -2),
        warmth=choir,
        octave=-1,
        answer_octave=-1,
        kit=drums.COURT,
        counter=(
            violin,
            "3---------------|........3-4-5-4-|3---------------|........4-2-4-7-|"
            "3-------1-------|3-------5-------|a-------6-------|3-------5-4-2-4-|"
            "7-------5-------|4-------7-------|5-------3-------|3-------1-------|"
            "a-------4-------|a-------6-------|5-------b-------|b-------7-------",
            "7---------------|....4-5-7-5-4-2-|4-------7-------|3-------5-6-a-6-|"
            "5-------4-------|5-------3-------|4-------4-3-4-5-|6-------3-5-6-a-|"
            "3-------5-------|4-------4-5-7-a-|5-------7-------|3-------5-6-a---|"
            "6-------a-------|a-------6-------|5-------b-------|3---5---3-5-a---",
            -8,
        ),
    ),
    gait=AS_WRITTEN,
    other_gait=AS_WRITTEN,
    higher=2,
    timbre=Timbre(1.5, -9, 1, 3.5, 6, 0.4),
    room=1.3,
    is_hard=True,
    solo=Solo(
        flute,
        "C D Bm Em C D G B7sus,B7",
        "1-------3-------|4---------5-4---|5-------2-3-4---|5---------------|"
        "6-------a-------|7-----6-4-----5-|5-------3---2---|1-------G-------",
        "1-------------n-|1-------------n-|1-------------n-|1-------3-------|"
        "1-------------n-|1-------------n-|1-------3-----n-|1-------1---3---",
    ),
    form="oAJ-E",
)

# It has never needed a light to find anybody.
boss(
    "boss_unlit",
    "E phrygian",
    96,
    "Em Em F/E F/E Em Em/G Dm/F Em C C/E F F/A Am F Em Em/D",
    "1-2-1---|....1-2-|2---4-2-|6---4---|5-6-5---|3-2-1---|2-4-7---|5------.|"
    "6-7-6---|3-2-1---|2-3-4---|6------.|6-5-4---|4-3-2---|1-2-1---|....1-2-",
    "Em C/E Em F/E Am Em/G Dm7 F Em C/E G Dm Am C F F7",
    "5------.|6------.|5------.|4---6---|6-7-a---|5------.|4---2---|4------.|"
    "5---a---|6---c---|7-a-b---|d---b---|c---a---|6---3---|4---6---|4------.",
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
        octave=-1,
        kit=drums.HEART,
        counter=(
            flute,
            "................|5-----6-5-------|................|6-----7-6-------|"
            "........5-------|5-------3-------|4-------7-------|5-6-5-3-5-------|"
            "3-------1-------|a-----b-a-------|6-------4-------|6-7-6-4-2-------|"
            "a-------6-------|4-------2-------|................|5-----6-5---3---",
            "....1-2-1-------|....3-4-3-------|....1-2-1-------|4-------2-------|"
            "6-------4-------|....3-2-1-------|7-------6-------|....2-3-4---6---|"
            "3-------5-------|1-------3-------|5-------7-------|4-------7-------|"
            "6-------4-------|3-------1-------|6-------4-------|....2-1-2---4---",
            -9,
        ),
    ),
    gait="......x--------- "
    "......x-----x--- x--......x------ "
    "......x--x--x--- x-----......x-x- ......x-x-x-----",
    other_gait="x-------------.. ----------x----- ----------x---x- x-------..x----- --x---x---x-----",
    rise="Am Am C C Dm Dm F F",
    timbre=Timbre(8, -4.5, 5, -8, 6.5, 0.9),
    room=2.2,
    course=FADES_TWICE,
    form="A-BFM",
    is_hard=True,
    solo=Solo(
        choir,
        "Em Fmaj7 Em Am F Dm F Em",
        "1-------2-1-----|4-------6-------|5---------------|6-------4-------|"
        "4-------2-------|7-------4-------|6-------2-------|1---------......",
        "1---------------",
        "k...........k.k.",
        held=tremolo,
    ),
    opens="abF",
)

# The house band plays what the owner likes, and he likes it loud.
boss(
    "boss_house",
    "A minor",
    152,
    "Am7 Am7 Am7 A7/C# Dm7 Dm7 Am7 Am7/G F7 E7 Am Bm7b5,E7",
    "a--ba-5-|3-4-5---|a--ba-5-|3--21---|a--ba-6-|4-5-6---|a--ba-5-|3-4-5---|"
    "a-6-3-6-|7-5-4-2-|1-3-5---|4-5-7---|c--dc-a-|5-6-a---|c--dc-a-|5------.|"
    "d--cd-a-|6-a-d---|c--ba-5-|3-4-5---|a-a-6-6-|7-7-5-5-|a-5-3---|2-4-5---",
    "C6 F7 C6 C7 F7 F#dim7 C/G A7 Dm7 G7 C,A7 Dm7,G7 C6 F7 C6 C7 F7 F#dim7 C/G A7 Dm7 G7 C,F7 C6",
    "7------.|6---a---|7-6-5---|5------.|a---6---|a---6---|7-6-5---|5---3---|"
    "4-5-6---|7---b---|c---a---|a---7---|c-b-7---|c---a---|7-b-c---|e------.|"
    "c---a---|a---c---|c-b-7---|a---5---|6-5-4---|7---4---|5---6---|5------.",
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
        kit=drums.CLUB,
        counter=(
            mute,
            "................|......5.7.5.....|................|......5.7.5.3...|"
            "................|......6.a.6.....|................|......5.7.5.....|"
            "6...6...3.......|5...5...4.......|5.7.5.3.1.......|2.4.6...7...b...",
            "................|......6.a.6.....|................|......5.7.5.....|"
            "................|......6.a.6.....|................|......5.7.5.3...|"
            "4.......6.......|4.......2.......|3.......3.......|4.......4.5.7...|"
            "................|......6.a.6.....|................|......5.7.5.....|"
            "................|......6.a.6.....|................|......5.7.5.3...|"
            "4.......6.......|4.......7.......|3.......3.......|3.5.7.5.3.......",
            -8,
        ),
    ),
    gait="..x---..r-r-.... "
    "x-----x-........ ......x-----x-.. "
    "x-----x---..x-.. x->------x-x------- ..x-..x---x----- "
    "..x-x---..x-x-.. x-x---x-..x-....",
    other_gait="x----------...r- x---------x----- ------x-------x- x-----x-------x- ------x---x---x-",
    swing=0.33,
    timbre=Timbre(-6.5, 3.5, 4, 1.5, -2, 0.5),
    room=0.8,
    form="AB-FT",
    period=12,
    course=CALLS,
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

# The last waltz has been played; this is what makes people leave.
boss(
    "boss_closing",
    "D minor",
    172,
    "Dm Dm/F A7/E A7/C# Dm Dm/F Gm E7/G#,A7 F F/A C/G C/E Gm Dm/F A7sus,A7 Dm",
    "113-5-3-|a-5-3---|224-5-4-|7-5-2---|113-5-a-|a-7-5---|6-5-4---|5-4-2---|"
    "557-c-5-|3-4-5---|447-b-4-|2-3-4---|4-5-6---|5-4-3---|224-2-G-|1------.",
    "F D7/F# Gm C7 Am Dm G7/B C7 F D7/F# Gm Bbm/Db F/C C7 F F",
    "5-6-7---|7---a---|a-7-6---|b---7---|7-6-5---|a---5---|b-a-6---|7------.|"
    "7-b-c---|c---a---|d-c-a---|c---a---|c-b-7---|6---b---|c---7---|7-6-5---",
    Band(
        piano,
        violin,
        accordion,
        (accordion, "..x...x...xx....", "..x...x...xx..x.", "....x-......x-..", -10),
        (
            pluck_bass,
            "1-....3-..11....|1-....3-..n-....|1-....3-..11....|1-..2-3-..n-....|"
            "1-....3-..11....|1-....3-..n-....|1-....3-..33....|1-..3-4-..3-n-..",
            "1-..1-3-..11..n.|1-..1-3-..33..n.|1-..1-3-..11..n.|1-..2-3-..44..n.|"
            "1-..1-3-..11..n.|1-..1-3-..33..n.|1-..1-3-..11..3.|1-..3-4-..33..n.",
            "1-....3-..13-...|1-....3-..1-n-..|1-....3-..13-...|1-....3-..4-3-..",
            -3,
        ),
        ("k...s...k.kks...|k...s...k.kkssss", "k.h.s.h.k.kks.h.|k.h.s.h.k.ssssss", "k...h...s.ss....", -3),
        warmth=accordion,
        kit=drums.LAST_ORDERS,
        counter=(
            clarinet,
            "E-------C-------|A-------C-E-1---|G-------E-------|D-------E---G---|"
            "1-------E-------|E-------1-------|F-------1-------|1-------G-------|"
            "G-------E-------|C-E-G-E-C-------|B-------D-------|G-------D-------|"
            "F-------D-------|E-------1-------|1-------G-------|A-C-E-C-1-------",
            "C-------E-------|E-------G-------|F-------D-------|G-------F---D---|"
            "E-------G-------|C-------E-------|D-------C-------|B-------D---G---|"
            "G-------E-------|1-------G-------|F-------1-------|F-------C-------|"
            "E-------G-------|F-------D-------|E-------C---D---|C-E-G-E-C-------",
            -8,
        ),
    ),
    gait="--x-----r-r----- "
    "--x-----r-xr---- x-xr------------ "
    "x-------x-xr---- --x-x-----xr---- x-xr------x----- "
    "x-x-xx--x------- --x-xx--x---x---",
    other_gait="x--------------- x-----x--------- ------x-----x--- x-x-x----------- ------x-x---x---",
    higher=2,
    timbre=Timbre(1, -2.5, 5, 0, 10, 0.1),
    rise="Gm C F Bb Gm A7 Gm A7",
    room=1.0,
    form="oB-AFD2",
    course=FADES_TWICE,
    is_hard=True,
    solo=Solo(
        violin,
        "F,C7/E Dm,Am/C Bb,F/A Gm,C7 F,D7/F# Gm,Bbm/Db F/C,C7 A7",
        "5-7b-7|a-57-5|6-a5-7|6-47--|"
        "7-c7-a|a-6c-6|7-5b-7|5--7--",
        "133133",
        "k.hk.h",
        held=accordion,
    ),
    opens="abF",
)

# Dr. Vare's machine: whatever he says, it nods.
boss(
    "boss_lecture",
    "G major",
    122,
    "G D7/F# G/B C G/D Am7 Am/C,D7 D7/C Em Bm/D C G/B Am7 C Am7,D7 G",
    "1-2-3.3.|4-3-2.2.|3-4-5.5.|6-5-4.4.|5-4-3-1-|2-3-4---|5-4-2.2.|5---....|"
    "6-7-a.a.|7-6-5.5.|6-5-4.4.|5-4-3.3.|4-3-2---|4-5-6---|7-6-5-2-|1---1.1.",
    "Am7 D7 Bm7 E7 Am7 D7 G G7 C Cm Bm7 E7 Am7 D7 Eb Eb",
    "23456---|5---....|34567---|6---....|4567a---|7-6-5---|a-5-3-1-|7---....|"
    "6-a-6-4-|6-a-6-4-|5-7-5-3-|6-5-3---|23456---|7-5-2---|3-6-a---|3-......",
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
        ("k..kk.......w.w.", "k.hkk.h.h...w.w.|k.hkk.h.h.ssw.ww", "k...h...s...w.w.", -3),
        colour=("drums", "....w.w.", -8),
        warmth=harmonium,
        octave=-1,
        answer_octave=-1,
        kit=drums.DESK,
        counter=(
            chip,
            "........3.3.....|........2.2.....|........5.5.....|........6.6.....|"
            "........5.5.....|........4.4.3.3.|........2.2.....|..4.4...2.2.5.4.|"
            "........3.3.....|........5.5.....|........4.4.....|........3.3.....|"
            "........4.4.....|........6.6.....|........7.7.....|..3.3...5.5.a.a.",
            "................|........4.4.2.2.|................|........3.3.5.5.|"
            "................|................|................|........5.5.3.3.|"
            "................|................|................|................|"
            "................|................|........3.3.1.1.|....1.1.3.3.1.1.",
            -9,
        ),
    ),
    gait="..x---------r.r. "
    "..x---..r-x-r-r- ....x-r-x------- "
    "..x-xx----...... ....xx..x...r... x--xx------..... "
    "..xxx-......x... x-xx--......x.r.",
    other_gait=AS_WRITTEN,
    timbre=Timbre(-7.5, -4.5, -1, 5.5, 6, 0.5),
    rise="Bm Em Am D Bm Em Am D7",
    room=0.6,
    form="AB-FJ",
    course=ASKS,
    solo=Solo(
        bassoon,
        "C G7/B Am Em F C/E D7 D7",
        "D---F---1-------|G-------E-------|F---D---B-------|C-------F-------|"
        "B---D---G-------|F-------D-------|E---G---2-------|1---G---E-------",
        "1-------3-------",
        "w.......w.......",
        held=harmonium,
    ),
    opens="abF",
    journey=(2, 4, 5, 0),
)

# The debt collectors' ship: each line asks for a little more.
boss(
    "boss_ledger",
    "F# minor",
    150,
    "F#m F#m E E/D D D/F# G#m7b5 C#7 F#m/A A E/G# F#m Dmaj7 Bm C#7 F#m",
    "5-54321-5-|1-1-....5-|4-432-G-4-|2-2-....4-|3-321-F-3-|1-1-....3-|2-4-6-a-4-|5---....5-|"
    "5-56a-c-a-|c-ba7-5-c-|b-ba7-4-b-|a-5-....5-|6-67a-6-a-|4-456-4-6-|5-432-G-2-|1---....5-",
    "F#m C#7/G# F#m/A Bm C#7/G# Dmaj7 C#7 F#m F#7/A# Bm E7 A D Bm7 E7/B A",
    "1-----3---|2-----4---|3-4-5-----|4-----6---|5-----7---|6---7-a---|b---a-7---|a---------|"
    "a-----c---|d-----a---|b---c-d---|c---------|a-----6---|4---5-6---|7-----b---|c---------",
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
            "k.......s.......s...|k.......s...k...s...|k...h...s...k...s...|k...h.h.s...k.s.s.ss",
            "k.h.h.h.s.h.k.h.s.h.|k.h.h.h.s.k.k.h.s.h.|k.h.h.h.s.h.k.h.s.h.|k.hhk.h.s.h.k.s.s.ss",
            "k...h...s...h...h...|k...h...s...h.h.s...",
            -3,
        ),
        colour=("drums", "h.h.hh....", -9),
        warmth=harmonium,
        answer_octave=-1,
        kit=drums.COINS,
        counter=(
            cello,
            "A-----C---|A---C-D-E-|B-----D---|G---G-D-E-|"
            "F-----E---|C---F-G-1-|D-----F---|E---E-D-B-|"
            "1-----E---|C-----E---|G-----D---|E---C-D-E-|"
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
    timbre=Timbre(3, -9, 5.5, -4.5, 5, 0.4),
    rise="F#m F#m E E D D C#7 C#7",
    room=0.9,
    course=CREEPS,
    form="A-A2GD4",
    is_hard=True,
    opens="abG",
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

# The judge who sorts, and the furnace below him: everything in its place.
boss(
    "boss_sorter",
    "C minor",
    134,
    "Cm G7/D Cm/Eb G7/F Fm Cm/G D7/F# Cm/G,G7 Cm G7/B Eb Bb/D Ab Fm Ab,G7 Cm",
    ".12.3-5-|.23.4-5-|.34.5-a-|42......|.45.6-a-|53......|a-6-4-6-|5---....|"
    ".12.5-a-|.23.5-7-|.56.7-c-|.7a.b-d-|.cb.a-6-|.a6.4-6-|6-5-4-2-|1---....",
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
        answer_octave=-1,
        kit=drums.FURNACE,
        counter=(
            trombones,
            "E-------C-------|D-------B-------|C-------E-------|G-------B-D-E---|"
            "F-------D-------|C-------E-1-3---|F-------D-------|E-------G-E-D-B-|"
            "C-------E-------|D-------B---D---|E-------G-------|G-------D-------|"
            "C-------F-------|1-------F-------|C-------G-------|C-------E-C-A---",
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
    timbre=Timbre(3.5, -6.5, 8.5, 2.5, -1, 1),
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
