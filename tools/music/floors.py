"""The floors. Each has a key and a tempo of its own, a register that leads, a rhythm that carries it and a band that is thick
or thin, dark or bright, so that one knows it within two seconds. All that a floor plays is made of the tunes of its fights."""
from dataclasses import replace

import drums
from courses import ASKS, BREAKS_OFF, CALLS, FADES, HALVES, HURRIES, STOPS, SWELLS
from forms import Band, Solo, Theme, calm, fight, way_in
from instruments import (
    accordion,
    bell,
    blade,
    brass,
    cello,
    choir,
    clarinet,
    drop,
    flute,
    glass,
    growl,
    guitar,
    harp,
    harpsichord,
    horn,
    low_strings,
    mandolin,
    marimba,
    monks,
    music_box,
    organ,
    overdrive,
    pizzicato,
    pluck_bass,
    round_bass,
    sax,
    shawm,
    strings,
    trombones,
    trumpet,
    tuba,
    violin,
    whistle,
    xylophone,
)
from piece import CALM, FIGHT, piece
from score import backwards
from stage import Timbre

WAY_IN = CALM + 1.5

# The castle: a dance over an old ground. Fiddles and quills, high above a bass that is only plucked.

COURT = Band(
    violin,
    shawm,
    violin,
    (harpsichord, "1.21.23.1.2.3.2.", "1.21.23.1.213.2.", "x---1---2---3---", -3),
    (pluck_bass, "1..1..1-1---3.n.", "1..1..1.1.1.3.4n", "1--1--1---3-n---", "1..1..1...1.1...", -5),
    ("k..h..k.s..hk.h.", "k.hk.hk.s.hks.h.", "k..h..k.s...h...", -1),
    chords_octave=1,
    second_octave=1,
    kit=drums.COURT,
)
CASTLE = Theme(
    "D minor",
    132,
    "Dm A/C# Dm C F C/E Dm Em7b5,A7 Dm A7/C# D7/F# Gm Dm/A Em7b5 A7sus,A7 Dm",
    "3-2-3-5-|2---G---|3-2-3-5-|4-3-2---|5-4-5-7-|7---4---|5-4-3---|2------.|"
    "3-2-3-5-|2---5---|5-4-5-a-|a-7-6---|5---3---|6-4-2---|5-4-2-G-|1------.",
    "F Bbmaj7 Em7b5 A7 Dm7 Gm7 C7 F Bb Gm7 Eb Bb/D Em7b5 Dm/A Gm,A7 A7",
    "5---c-b-|a------.|4---b-a-|7------.|3---a-7-|6------.|2---4-6-|5------.|"
    "6---c-d-|d---c---|b---d-b-|a------.|4---6-a-|c---a---|6---5-4-|5---7-b-",
    COURT,
    gait="x--r--r-r------- "
    "x-----r-x------- ..x---r-x-r----- "
    "x--x--x-----r--- ..x-x-----x----- "
    "x--x--x-x------- ..x-x-x---x-----",
    other_gait="x--------------- ------x--------- x-------x------- ------x-----x--- x-----------x-x- ------x-----x-x-",
    rise="F F Gm Gm Bb Bb A7 A7",
    room=0.9,
    timbre=Timbre(1, 2, 0, -2, 3.5, share=0.1),
)


@piece(CALM)
def dungeon_calm():
    """The dance, as the walls remember it."""
    return calm(CASTLE, harp, bell, colour=("drums", "k.......|........", -14))


@piece(WAY_IN)
def dungeon_intro():
    return way_in(CASTLE, "k..h..h.|k..h.hk.")


@piece(FIGHT)
def dungeon_fight_a():
    """A castle's dance, with an edge."""
    return fight(
        replace(
            CASTLE,
            band=replace(
                COURT,
                bass=(
                    pluck_bass,
                    "1..1..1-1---3.n.|1..1..1-1---3.n.|1..1..3-4---3.n.|1..1..1-3-2-1.n.|"
                    "1..1..1-1---3.n.|1..1..3-4---3.n.|1..1..2-3---4.3.|1..1..1-1.1.3.n.",
                    "1..1..1.1.1.3.4n|1..1..1.1.1.3.4n|1..1..3.4.4.3.2n|1..1..1.3.2.1.0n|"
                    "1..1..1.1.1.3.4n|1..1..3.4.4.3.2n|1..1..2.3.3.4.3n|1..1..1.1.1.3.4n",
                    "1--1--1---3-n---|1-----3---4-3-n-|1--1--1---3-n---|1-----3---4-3-n-|"
                    "1--1--1---3-n---|1-----3---2-1-n-|1--1--3---4-3---|1--3--4---3-1-n-",
                    "1..1..1...1.1...",
                    -5,
                ),
                counter=(
                    flute,
                    "A-------C-D-E---|E-------E-D-C-B-|A-------C-D-E---|D-------G-F-E-D-|"
                    "C-------E-F-G---|G-------G-F-E-D-|C-------A---C-D-|D-------E---G---|"
                    "A-------C-D-E---|E-------G---E---|E-------1-G-E---|D-------F---D---|"
                    "C-------E-D-C---|B-------D-E-F---|1-------G-------|1---E-F-E-D-C-B-",
                    "3-----1-G-1-3-1-|1---3---5-------|2-----1-F-1-2---|G---2---4-------|"
                    "1-----G-E-G-1---|F---1---3-------|G-----F-D-F-G---|E---G---3-------|"
                    "3-----1-F-1-3---|4---6---a-------|4-----2-F-2-4---|3---6---3-------|"
                    "2-----1-F-1-2---|3---5---3-------|1-------G-------|2---4---2---G---",
                    -7,
                ),
            ),
            solo=Solo(
                harpsichord,
                "Dm Gm/D A7/C# Dm Bb Gm Em7b5 A7",
                "5-4-3-4-5-a-5-3-|6-5-4-5-6-b-a-6-|7-5-4-5-7-b-7-5-|a-5-3-5-1-------|"
                "6-5-6-a-c-a-6-3-|4-3-4-6-a-6-4-1-|2-1-2-4-6-4-2-F-|G-2-4-5-7-b-d---",
                "1---------------|1---------------|1---------------|1-------3-------|"
                "1---------------|1---------------|1---------------|1---1---1---1---",
                "h.......h...h...",
            ),
        )
    )


@piece(FIGHT)
def dungeon_fight_b():
    """Heavier: the bass has learnt to growl."""
    return fight(
        replace(
            CASTLE,
            form="A-B^D",
            rise="Dm F Gm Bb Dm F A7 A7",
            chords="Dm Dm/C Bb F/A Gm Dm/F E7/G# Dm/A,A7 Dm Dm/C Bb Gm/Bb Em7b5 Dm/A Bb,A7 A7/C#",
            tune="1-G-1-3-|3-2-1---|1-G-F-1-|3-2-G---|1-2-1-4-|4-3-1---|2-1-2-4-|2-G-E---|"
            "1-G-1-3-|3-4-5---|6-5-6-3-|a-7-6-4-|6-4-2-4-|5-4-3---|2-1-2-4-|2-G-E---",
            other_chords="F C/F Bb/F F D7/F# Gm E7/G# A7sus,A7 F C/F Bb/F Gm Dm/A Em7b5 Gm/Bb,A7 A7",
            other_tune="7-a-7---|b------.|a-b-a---|c------.|a-b-c---|d------.|b-d-b---|a---7---|"
            "7-a-7---|b-d-b---|a-b-a---|d---6---|c-b-c---|b---4---|6-4-5---|4------.",
            gait="..x--r---------- "
            "..x-----x--r---- x--r----x------- x-------r---x-.. "
            "x-----x--x------ ..x--x--x------- "
            "x-x-..x-x------- ..xxx-----x----- "
            "x-xxx---x-......",
            other_gait="x-------------.. --------x------- --------x-x----- x-------x-x----- x---------x-x--- --------x---x-x-",
            solo=Solo(
                growl,
                "Dm Dm Bb Bb Gm Gm A7 A7",
                "A.A.C-A.E-D-C-A-|..A.C-E.1-G-E---|F.F.1-F.3-2-1-F-|..F.1-3.6-------|"
                "4-3-1-F-D-F-1---|..D.F-1.4-------|5-4-2-G-E-G-2---|5.5.4.4.2.2.G.E.",
                "1---------------|1---------------|1---------------|1---------------|"
                "1---------------|1---------------|1---------------|1---------------",
                "k...h...k...h...",
            ),
            band=replace(
                COURT,
                lead=shawm,
                answer=violin,
                bass=(
                    growl,
                    "1.1.4..1.1..1.4.|1.1.4..1.1..3.n.|1.1.4..1.1..1.4.|1.1.3..4.4..3.n.|"
                    "1.1.4..1.1..1.4.|1.1.4..1.1..2.3.|1.1.4..3.3..1.n.|1.1.3..1.1..3.4.",
                    "1.114..1.1.11.34|1.114..1.1.13.n.|1.114..1.1.11.34|1.113..4.4.43.n.|"
                    "1.114..1.1.11.34|1.114..1.1.12.33|1.114..3.3.31.n.|1.113..1.1.13.44",
                    "1-----1--1------|1-----1--3--n---|1-----1--1------|1-----3--4--3---|"
                    "1-----1--1------|1-----1--3--n---|1-----3--1------|1-----1--3--4---",
                    "1.1.11..",
                    -7,
                ),
                counter=(
                    trombones,
                    "A-------A---C---|E-------C-------|F-------C-D-F---|E-------C-------|"
                    "D-------D-E-F---|1-------E-------|B-------D---1---|E-------G---B---|"
                    "A-------A---C---|E-------E-D-C---|F-------1-F-D---|D-------F---1---|"
                    "F-------D-------|C-------1-------|F-------E---G---|B-------D-E-G---",
                    "C-E-G---E-------|D-G-2---G-------|F-1-3---1-------|E-G-3---G-------|"
                    "E-1-3---1-------|D-F-1---F-------|B-D-F---D-------|1-------E---G---|"
                    "C-E-G---E-------|D-G-2---G-------|F-1-3---1-------|1-F-D---F-------|"
                    "E-1-3---1-------|B-D-F---1-------|D-------E---G---|B-D-G---E-------",
                    -7,
                ),
                drums=("k.h.k..ks...h...|k.h.k..ks..kh.h.", "k.hhk.hks.hkh.h.", "k.....k..s......", -1),
            ),
        )
    )


@piece(FIGHT)
def dungeon_fight_c():
    """The guard turns out, one boot at a time."""
    return fight(
        replace(
            CASTLE,
            form="DB-A^",
            rise="Gm Gm Dm Dm E7 E7 A7 A7",
            course=BREAKS_OFF,
            chords="Dm Dm/F Gm Dm/F Bb F/A Gm Eb/G,A7 Dm Dm/F Gm/Bb Dm/A Bb Gm Em7b5,A7 Dm",
            tune="1.1.5-43|3-2-1---|4.4.6-54|5-4-3---|6.6.a-76|7-6-5---|4-5-6-4-|5-4-2---|"
            "1.1.5-43|3-4-5---|4.4.6-54|5-a-3---|a--76---|6--54---|5-4-2-G-|1---....",
            other_chords="Bb F/A Gm Dm/F Bb F/A Em7b5 Dm/A,A7 Bb C Am7 Dm Bb Gm E7/G#,A7 A7",
            other_tune="6-a-c---|c-7-5---|4-6-a---|a------.|6-a-c---|c-d-c---|b-a-b---|a---7---|"
            "6-a-c---|b-c-d---|b-c-b---|a------.|6-a-c---|d-c-d---|b---7---|5-4-5---",
            gait="....x.......r... "
            "....x---....x--- x...r-rrx------- "
            "....x...x-x----- x...x-xr--....r. "
            "....x-x-x-x----- "
            "x...x...x-xx---- ....x...x-xxx---",
            other_gait="x-----------.... x-----x-..x----- x-----x---x----- x-----x-x-------",
            band=replace(
                COURT,
                lead=trumpet,
                answer=violin,
                second=trumpet,
                chords=(harpsichord, "x...x...x...x...", "x...x...x.xxx...", "1---2---3---2---", -5),
                drums=("k...s...k.sss...|k...s...k.sss.s.", "k.h.s.h.k.sss.h.", "k...s...k.ss....", -1),
            ),
        )
    )


# The tomb: half as fast as it sounds, with bells for people nobody remembers. Dark wood and men's voices, one great drum.

GRAVE = Band(
    cello,
    horn,
    monks,
    (harp, "123123123123", "123123123213", "1--2--3--2--", -8),
    (low_strings, "1-----1--3--", "1--1--1--3-n", "1----13-----", "1.....1.1...", -6),
    ("k.......s...|k.....k.s...", "k.xh.xs.xkxh", "k.....s.....", -2),
    warmth=monks,
    octave=-1,
    second_octave=-1,
    answer_octave=-1,
    kit=drums.ALTAR,
    colour=(bell, "1.......|....3...", -8),
    quiet="x.x.x.x.|x.x.xxx.",
)
TOMB = Theme(
    "F minor",
    112,
    "Fm Fm/Eb Dbmaj7 Db/F Bbm7 Bbm Gm7b5 C7sus,C7 Fm Fm/Eb Db Ab/C Bbm7 Db C7/E Bbm/Db,C7",
    "5-65-3--|1------.|6-76-3--|1------.|4-54-1--|6-----54|2---4---|5------.|"
    "5-65-3--|a------.|a-76-3--|5---3---|4-54-1--|6---a---|7---5---|4-3-2-G-",
    "Db Db/C Bbm7 Bbm/Ab Gb Gb Gb/Bb,C7 C7 Db Db/C Bbm7 Eb7 Ab Db Gm7b5 Bbm,C7",
    "3---6---|a------.|a-7-6---|4------.|b-7-6---|b------.|a---5---|7------.|"
    "6-a-c---|a------.|d-c-a---|b------.|c-7-5---|6------.|2---4---|5---b---",
    GRAVE,
    gait="...x-------- x----------- "
    "...x-----x-- x-------x--- "
    "x----x---x-- ...x--x--x-- "
    "x----xx--x-- ...x-xx--x--",
    other_gait="x----------- x-------x--- ----x------- ----x---x--- ----x---x-x- x-------x-x-",
    room=2.0,
    timbre=Timbre(-1.5, 1, 0, 0, 4, 1.3, share=0.1),
)


@piece(CALM)
def tomb_calm():
    """Whispers, and a bell that nobody rings."""
    return calm(TOMB, choir, bell, colour=("drums", "x..x....|....x.x.", -13))


@piece(WAY_IN)
def tomb_intro():
    return way_in(TOMB, "k...x.x.|k..kx.x.")


@piece(FIGHT)
def tomb_fight_a():
    """They turn over in step."""
    return fight(TOMB)


@piece(FIGHT)
def tomb_fight_b():
    """The old lament, walking downstairs."""
    return fight(
        replace(
            TOMB,
            form="DA-B^",
            rise="Db Db Ab Ab Bbm Bbm C7 C7",
            course=SWELLS,
            chords="Fm Eb Db C7 Fm Eb/G Db/F G7/B,C7 Fm Ab/C Bbm/Db Fm/C Db Bbm C7sus,C7 C7/E",
            tune="a--a-75-|7--7-54-|6--6-53-|5-4-2---|a--a-75-|7--7-ab-|c--b-a6-|b---5---|"
            "c-b-a---|c-b-7---|d-c-a---|c---a---|a-7-6---|6-5-4---|5---7---|b-a-7-5-",
            other_chords="Fm Db/F Bbm/F Fm Bbm7 Eb7 Abmaj7 Dbmaj7 Gm7b5 C7 Fm Fm/Eb Db Gb Bbm/Db,C7 C7",
            other_tune="5-6-7---|6------.|6-5-4---|5------.|6-7-a---|b---7---|7-6-5---|a------.|"
            "b-7-6---|7------.|a-b-c---|c-b-a---|a---6---|b---6---|5---4---|2------.",
            gait="--x-----r------- "
            "--x-------x----- x-----------r-x- "
            "x-----x-----r-x- --x-----x-x----- x-----x-x---r--- "
            "..x-x-----x-x--- x-----x-x---x---",
            other_gait="x-------r------- --------x------- x-------------x- --------x-----x- --------x---x-x- x-------x-----x-",
            band=replace(
                GRAVE,
                lead=horn,
                second=monks,
                answer=cello,
                bass=(low_strings, "1-----1---3---1-", "1-1---1---3-1-n-", "1-----1-----3---", "1...1.1.", -6),
                drums=("k.........s...k.|k.....k...s.....", "k...h.k...s...k.", "k...........s...", -1),
            ),
        )
    )


# The mines: a shuffle, with picks on the second beat and the fourth. Steel strings and boots, close by and dry.

SHIFT = Band(
    mandolin,
    accordion,
    mandolin,
    (guitar, "....x.......x.x.", "....x.x.....x.x.", "x-------x-------", -6),
    (pluck_bass, "1...1...3.1.....", "1...1.1.3.1.4.n.", "1-....3-1-..3-..", "1.1.1.1.", -8),
    ("k...s...k.k.s.h.", "k...s.h.k.k.s.h.|k...s.h.k.k.s.hh", "k...s...k.k.s...", -4),
    warmth=accordion,
    colour=("drums", "..p...p.", -7),
    kit=drums.DECK,
    quiet="..p...p.|..p...pp",
)
MINES = Theme(
    "A dorian",
    120,
    "Am D/A Am D Am C/G G Am Am D/F# Am7 D7/F# C/G G Em7 Am",
    "1-345---|6-5-4---|1-345-3-|4------.|5--5a-75|5-4-3---|4-3-2---|1---....|"
    "1-345---|6-5-4---|1-345-a-|a-7-6---|5-6-7-5-|4-3-2-4-|5-4-2-G-|1---....",
    "G D/F# Am Am/G G/B D Em7 Em C G/B D/A Am C/E G Em7 Em7",
    "b---7---|a---6---|5-a-c---|a------.|b---7---|a---d---|b-a-b---|5------.|"
    "c---7---|b---7---|d-b-a---|c---5---|7---c---|b-d-b---|b-a-b---|5---4---",
    SHIFT,
    gait="....x-......r-.. "
    "....x-x-r------- x---r-..x-...... "
    "..x-x-----..x... x-x-..r-x------- "
    "..x-x-x---..x-.. x-x---x-..x-.... "
    "..x-x-x-x---x--- x-x---x-..x-x---",
    other_gait="x-----------.... x-------x....... x-------...x---- x-------x-x----- --------x-x---x-",
    swing=0.33,
    rise="D D C C G G Em Em",
    room=0.6,
    timbre=Timbre(1, -0.5, 0, -4, 1.5, 0.6, share=0.1),
)


@piece(CALM)
def mines_calm():
    """Somebody far away goes on digging, and hums."""
    return calm(MINES, guitar, whistle, colour=("drums", "........|..p...p.", -9))


@piece(WAY_IN)
def mines_intro():
    """The shift begins."""
    return way_in(MINES, "k...k...|k..hk.h.")


@piece(FIGHT)
def mines_fight_a():
    """A work song."""
    return fight(
        replace(
            MINES,
            course=CALLS,
            band=replace(
                SHIFT,
                bass=(
                    pluck_bass,
                    "1...1...3.1.....|1...1...3...n...|1...1...3.1.....|1...3...4.3.1...|"
                    "1...1...3.1.....|1...1...3...2...|1...1...3.1.....|1...3...1.......",
                    "1...1.1.3.1.4.n.|1...1.1.3.3.4.n.|1...1.1.3.1.4.n.|1...3.3.4.3.1.n.|"
                    "1...1.1.3.1.4.n.|1...1.1.3.3.2.n.|1...1.1.3.1.4.n.|1...3.3.1...3.4.",
                    "1-....3-1-..3-..|1-....3-4-..3-..|1-....3-1-..3-..|1-..3-..4-3-1-n-|"
                    "1-....3-1-..3-..|1-....3-4-..3-..|1-....3-1-..3-..|1-..3-..4-3-1-n-",
                    "1.1.1.1.",
                    -8,
                ),
                counter=(
                    whistle,
                    "................|................|1-------E-------|6-5-..6-a-6-5-..|"
                    "................|................|7-------4-------|5-3-..5-a-5-3-..|"
                    "................|................|5-------3-------|4-------1-------|"
                    "5-------3-------|7-------4-------|7-------4-------|5-3-..5-a-5-3-..",
                    "4-------..2-4-7-|4-------6---4---|3-------1-------|3-------5-3-5-a-|"
                    "4-------..2-4-7-|6-------4-------|5-------7-------|2-------7-5-7-b-|"
                    "5-------..3-5-7-|4-------2-------|6-------4-------|5-------3-------|"
                    "3-------5-------|7-4-2-4-7-------|5-------7-------|2---4---5-------",
                    -8,
                ),
            ),
            solo=Solo(
                guitar,
                "A7 D7 A7 A7 D7 D7 E7 E7",
                "5-7-a-7-5-3-1---|4-6-a-6-c---a---|c-a-7-5-7-5-3-1-|..E-G-1-3-------|"
                "6-6-a-6-4-3-1---|..4-6-a-c-------|b-7-5-4-5-7-b---|d-b-7-5-4---2---",
                "1...1...3...1...|1...1...3...n...|1...1...3...1...|1...1...3...n...|"
                "1...1...3...1...|1...1...3...n...|1...1...3...1...|1...1...1...1...",
                "k...p...k...p...",
            ),
        )
    )


@piece(FIGHT)
def mines_fight_b():
    """The carts are loose."""
    return fight(
        replace(
            MINES,
            form="A-B^D",
            rise="Am Am C C D D Em Em",
            chords="Am Am/G G G/B D D/F# Am Am/G C C/E G G/D D D/F# Em Em7",
            tune="a-7a-5--|5-45-3--|4-34-2--|2-3-4---|4-34-6--|6-56-a--|a-75-3--|1---....|"
            "5-45-7--|7-65-3--|4-34-2--|7---4---|6-56-a--|a-76-4--|5-45-7--|5-4-2-G-",
            other_chords="F C/E G Am Fmaj7 C Em7 Em F C/G G/B Am D/F# G Em7 Em7",
            other_tune="a-b-c---|c---7---|7-a-b---|a------.|a-b-c---|e---c---|b-c-d---|b------.|"
            "c-e-f---|e---c---|b-c-d---|a---5---|4-5-6---|7---b---|5-6-7---|2------.",
            gait="x->--r---r--------- "
            "x->------x---r----- --x---x---r----- "
            "x->x-----x--------- --x---x-x------- "
            "x->x-x---x--------- --x-x-x-x------- x-x---x-x-r-r---",
            other_gait="x-------------.. x-----x--------- x---------x----- x---x-----x----- ----x-----x-x---",
            band=replace(
                SHIFT,
                lead=accordion,
                answer=whistle,
                drums=("k.s.k.k.s.k.k.s.", "k.shk.k.shk.k.sh", "k.s.k...s.k.s...", -3),
            ),
        )
    )


# The catacombs: a waltz between a music box and a choir that has had time to practise. All of it small, high and brittle.

WALTZ = Band(
    music_box,
    choir,
    glass,
    (pizzicato, "..x.x.|..x..x", "..x.x.|..x..x", "1-2-3-", -6),
    (pluck_bass, "1.....|1..3..", "1..3..", "1-----", "1.....", -10),
    ("k..h..|k.h.h.", "k..hs.|k.h.ks", "k.....|..h.h.", -5),
    warmth=choir,
    octave=1,
    answer_octave=1,
    chords_octave=1,
    kit=drums.NURSERY,
    quiet="x...x.|x...xx",
)
CATACOMBS = Theme(
    "C minor",
    168,
    "Cm Cm/Bb Ab Ab/C Fm Fm/Ab G7 G7/F Cm/Eb Cm Eb Eb/Bb Fm/Ab G7 Cm Cm Ab Ab Eb/G Eb Fm Fm Cm/Eb Cm Ab Ab Dm7b5 Dm7b5 "
    "G7 G7/B G7 G7/F",
    "5-5-4-|3---1-|3---2-|3-----|4-4-3-|4---6-|5---4-|4-----|"
    "5-5-4-|3---1-|3---5-|7-----|6---4-|5---2-|1-----|5-----|"
    "c---a-|6-----|c---7-|5-----|a---6-|4-----|5---3-|1-----|"
    "a---7-|6---a-|a---6-|4-----|5-4-2-|4-2-G-|5-----|5---7-",
    "Ab Ab Bb Bb Eb Eb Cm Cm Fm Fm Eb/G Eb/G Dm7b5 D7/F# G G Ab Ab Bb Bb Gm7 Gm7 Cm Cm Fm7 Fm7 Db Db G7sus G7sus G7 G7",
    "a-----|6---a-|7-----|b-----|7---5-|7-----|5-----|3---5-|"
    "6-----|a-----|7---5-|5-----|4-----|6-----|5-----|.|"
    "a-----|a---c-|b-----|d-----|d---b-|b-----|c---a-|5-----|"
    "6---a-|c-----|b-----|6-----|5-----|a-----|7-----|5---4-",
    WALTZ,
    gait="x----- --x--- x----- x---r- "
    "--x--x x----x -x--x- "
    "x-xx-- -xx-x-",
    other_gait="x---r- x--x-- ---x-x",
    beats=3,
    rise="Ab Ab Ab Ab Fm Fm Fm Fm Ddim Ddim Ddim Ddim G7 G7 G7 G7",
    room=1.8,
    timbre=Timbre(0, -1, -2, -3, 4.5, 1.4, share=0.1),
)


@piece(CALM)
def catacombs_calm():
    """Something that was wound up long ago."""
    return calm(CATACOMBS, music_box, glass, warmth=choir)


@piece(WAY_IN)
def catacombs_intro():
    """Somebody knocks from below."""
    return way_in(CATACOMBS, "k.k.k.|......|k.k...|......")


@piece(FIGHT)
def catacombs_fight_a():
    """A dance of the dead, in step."""
    return fight(CATACOMBS)


@piece(FIGHT)
def catacombs_fight_b():
    """They have found their drums."""
    return fight(
        replace(
            CATACOMBS,
            form="AD-B^",
            rise="Cm Cm G G Eb Eb Bb Bb Ab Ab Fm Fm G7 G7 G7 G7",
            course=STOPS,
            chords="Cm Cm Bb/D Bb Ab/Eb Ab G7/D G7 Cm Cm/Eb Fm Fm/Ab Ab G7/B Cm Cm/Bb Eb Eb/G Bb/F Bb/D Fm Fm/Ab Cm/G "
            "Cm/Eb Ab Ab/C Bb Bb/D G7 G7/B G7/D G7/F",
            tune="1-2-3-|5---3-|4-3-2-|4-----|3-2-1-|3---1-|2-1-G-|2-----|"
            "1-2-3-|5---a-|a-7-6-|4-----|6-5-3-|2---G-|1-----|-.....|"
            "5-5-5-|7---5-|4-4-4-|7---4-|6-6-6-|a---6-|5-5-5-|3-----|"
            "6-5-3-|a---6-|7-6-4-|b---7-|7-----|5-----|4---2-|G-----",
            other_chords="Cm Cm Cm/Bb Cm/Bb F/A F/A Fm/Ab Fm/Ab Cm/G Cm/G D7/F# D7/F# G7sus G7sus G7 G7 Ab Ab Eb/G "
            "Eb/G Fm Fm Cm/Eb Cm/Eb Db Db Ab/C Ab/C Dm7b5 Dm7b5 G7 G7",
            other_tune="5-----|5-4-3-|5-----|5-7-a-|6-----|6-7-a-|6-----|6-5-4-|"
            "5-----|3-4-5-|4-----|4-5-6-|5-----|7---a-|7-----|.|"
            "6-7-a-|c-----|7-b-c-|e-----|d-----|d-c-a-|c-----|c-b-a-|"
            "b-----|b-a-6-|a-----|a-7-6-|4-----|4-3-2-|5-----|7---b-",
            gait="x-r-r- -x---- x----- "
            "-x-x-- x-x--- "
            "x--x-x -x-x-x x-x-x-",
            other_gait="x--r-- x----x --x-x- x--xx- x-x--x",
            band=replace(
                WALTZ,
                lead=xylophone,
                second=music_box,
                drums=("k..ks.|k.h.sk", "k.sk.s|k.hshs", "k.....|..h.h.", -4),
                chords=(harpsichord, "x..x..|x.x.x.", "x..x.x|x.x.x.", "1-2-3-", -7),
            ),
        )
    )


# The forge: hammers in threes and twos, louder than anybody, and brass that shouts over them.

ANVIL = Band(
    brass,
    trombones,
    trombones,
    (overdrive, "x..x..x.", "x..x..x.", "x.......", -7),
    (growl, "1.11.11.", "1.11.114", "1..1..1.", "1..1..1.", -4),
    ("k..k..s.", "k.hk.hs.|k.hk.hss", "k...s...", -1),
    warmth=low_strings,
    colour=("drums", "m..m..m.", -2),
    second_octave=-1,
    chords_octave=-1,
    kit=drums.PRESS,
    quiet="m.......|m..m....",
)
FORGE = Theme(
    "B phrygian",
    144,
    "Bm Bm/A C/B C Bm Bm/D Am/C Bm G G/B Am7 Am C C/E Bm/F# Bm",
    "1--2--1-|5--4--3-|2--3--2-|6--5--4-|5--4--3-|1------.|2--3--4-|5------.|"
    "6--5--3-|1--2--3-|4--3--2-|7------.|6--5--4-|2--4--6-|5--4--3-|1---....",
    "G D/F# Em Bm G D/F# C C G Am D Em C G/B C C7",
    "6---a---|5---a---|4---7---|5------.|6---c---|5---c---|b-c-b---|6------.|"
    "6---c---|7---c---|7-a-7---|a---d---|d-b-d---|c---a---|6-5-6---|4------.",
    ANVIL,
    gait="x-----r-----r--- ..x-----r------- "
    "x-----x-----r--- --x---r---x----- x-----r-----x--- "
    "x-----x-----x--- --xxr---x-r----- --x---x-x-------",
    other_gait="x--------------- ------------x--- x-------r---x--- ------------x-x- x-------x---x--- --------x---x-x-",
    rise="Em Em G G Am Am C C",
    timbre=Timbre(4, 2, -2, 2, 4, 0.8, share=0.1),
)


@piece(CALM)
def forge_calm():
    """Fires that are never let out, and one hammer far away."""
    return calm(FORGE, marimba, strings, colour=("drums", "m.......|........|m..m....|........", -10))


@piece(WAY_IN)
def forge_intro():
    """Everybody picks up a tool."""
    return way_in(FORGE, "k..k..k.")


@piece(FIGHT)
def forge_fight_a():
    """The hammers set the pace."""
    return fight(FORGE)


@piece(FIGHT)
def forge_fight_b():
    """Hotter."""
    return fight(
        replace(
            FORGE,
            form="A^D-B",
            rise="G G Am Am Bm Bm C C",
            course=HALVES,
            chords="Bm Bm/A Bm C/B Bm Bm/D Am C/G G G/B Em Em/D C C/E Am C",
            tune="5--5--6-|5--3--1-|5--5--6-|4------.|5--5--6-|5--6--7-|7--5--4-|2------.|"
            "3--3--4-|3--2--1-|4--4--5-|6--5--4-|6--6--7-|6--5--4-|4--3--2-|2---4-2-",
            other_chords="Em G/D D/F# Am Em7 G Cmaj7 C Em G/D D Bm/F# Am7 C Em C",
            other_tune="4-4-6---|6---3---|5-5-7---|7------.|6-6-a---|a---6---|b-b-a---|b------.|"
            "a-a-d---|c---a---|c-c-e---|e---c---|d-d-b---|b---6---|4-5-6---|2---4---",
            gait="x-rr--r-rr--r--- --x-rr---------- "
            "x-rr--x--------- --x-rr--x------- "
            "x-rr--r-rr-x-x-- --x-rr--r--x--x- x-rr--x-rr--x---",
            other_gait="x-------r------- ----x----------- ----x-------x--- x---x-------x--- ----x---x---x--- x-----------x---",
            band=replace(
                ANVIL,
                lead=trombones,
                answer=brass,
                drums=("k.ssk.k.ssk.s...", "khsskhkhsskhs.h.", "k.ss..k.....s...", -2),
            ),
        )
    )


# The abyss: the castle's dance, from its end to its beginning. One voice far above, a heart far below, and nothing between.

BELOW = Band(
    blade,
    choir,
    choir,
    (music_box, "3...2...1...2.1.", "3.2.1.2.3...2.1.", "3-------1-------", -9),
    (round_bass, "1-----1-----1---", "1-----1---1-3-1-", "1---------------", "1...1...", -1),
    ("k.k...........h.|k.k.......h.....", "k.k...h.k.k...h.|k.k...h.k.k.hhhh", "k.k.............", -4),
    warmth=choir,
    octave=1,
    answer_octave=1,
    second_octave=-1,
    chords_octave=1,
    kit=drums.GLASS,
)
ABYSS = Theme(
    "F# minor",
    100,
    "F#m C#7 G#m7b5 A Bm F#m/A G/B,C#7 A E A/C# E/G# A E F#m/A C#7/E# F#m",
    backwards(CASTLE.tune.replace(".", "-")),
    "Dmaj7 A/C# E/G# C#m7 Dmaj7 A/C# G G Dmaj7 E A F#m7 Bm7 G G#m7b5,C#7 C#7",
    "a---3---|7------.|b---4---|2------.|a---5---|7---c---|b------.|6---4---|"
    "5-6-7---|7---d---|c---7---|a-7-5---|6---3---|2---4---|5------.|2---G---",
    BELOW,
    gait="------x---r----- "
    "----x---------x- ------x-----x--- x-----------x--- "
    "----x-x-------x- ------x-----x-x- x---------x-x--- "
    "----x-x---x---x- --x-----x-x---x-",
    other_gait="x--------------- --------x------- x-----------x--- x----------x---- x-------x---x--- --x-----x---x---",
    rise="D D D D Bm Bm C#7 C#7",
    room=2.6,
    timbre=Timbre(4.5, 2, 0, 0, 1, 1.7, share=0.1),
)


@piece(CALM)
def abyss_calm():
    """Everything that was ever put out, and how quiet it is."""
    return calm(ABYSS, music_box, choir, warmth=choir)


@piece(WAY_IN)
def abyss_intro():
    """Something below has heard the visitors."""
    return way_in(ABYSS, "k.....k.|....k.t.")


@piece(FIGHT)
def abyss_fight_a():
    """It falls, and takes everybody along."""
    return fight(ABYSS)


@piece(FIGHT)
def abyss_fight_b():
    """All the lights, going out one after the other."""
    return fight(
        replace(
            ABYSS,
            form="D-AB^",
            rise="D A E Bm D A C#7 C#7",
            course=FADES,
            chords="F#m E Dmaj7 C#7 F#m/A E/G# Bm F#m/C#,C#7 D E/D F#m/C# A/E Bm/D D G#7/B#,C#7 C#7",
            tune="a---5---|7--64---|6---3---|5--42---|a---c---|b--a7---|a--76---|5------.|"
            "6---a---|b---7---|c--ba---|c---e---|d--ca---|c---a---|b---7---|5--42---",
            other_chords="A Dmaj7 G#m7b5 C#7 F#m7 B7 E7 A Dmaj7 G#m7b5 G D/F# Bm7 F#m/C# C#7sus,C#7 C#7",
            other_tune="cba-7-5-|6------.|ba7-6-4-|5------.|a76-5-3-|4------.|765-4-2-|3------.|"
            "67a-b-c-|d------.|dcb-a-6-|a------.|cba-7-6-|5------.|4---2---|2---5---",
            gait="--x-------r----- "
            "x-------x------- --x-------x----- ----x-------x--- ------x-------x- "
            "x---x---x------- --x---x---x----- ----x---x---x--- ------x---x---x-",
            other_gait="x--------------- x---x----------- x--------x------ x-x-x-x-x-------",
            band=replace(
                BELOW,
                lead=choir,
                answer=blade,
                chords=(
                    glass,
                    "x-......x-......|..x-......x-....|....x-......x-..|......x-......x-",
                    "x-..x-..x-......|..x-..x-..x-....|....x-..x-..x-..|......x-..x-..x-",
                    "x-------x-------",
                    -9,
                ),
            ),
        )
    )


# The sewer: somebody blows round the next bend, and drops fall in time. All of it from a pipe.

SEWER = Theme(
    "G minor",
    116,
    "Gm7 Gm7/F Ebmaj7 Eb Cm7 Cm7/Bb Am7b5 Cm/Eb,D7 Gm7 Gm7/F Bb/D F7/C Cm7 Eb7 Ab/C,D7 D7/F#",
    "1-1-3-2-|1------.|6-6-a-7-|6------.|4-4-6-5-|4---1---|2-3-4---|5------.|"
    "1-1-3-2-|3-4-5---|7-6-5---|4---2---|4-5-6---|a-7-6---|5-4-2---|G---....",
    "Bbmaj7 G7/B Cm7 F7 Bbmaj7 Ebmaj7 Am7b5 Cm,D7 Gm7 C7/E Cm7 F7 Bbmaj7 Eb7 A7/C#,D7 D7",
    "7-5-2---|3------.|6-4-1---|4------.|b-7-5---|6------.|a-6-4---|5------.|"
    "c-a-7---|6---a---|d-c-a---|b---7---|7-5-2---|3---5---|4---2---|5---4---",
    Band(
        sax,
        clarinet,
        clarinet,
        (marimba, "x..x..x.........|..........x..x..", "x..x..x...x..x..", "x-------x-------", -7),
        (tuba, "1-....1--...3-4.", "1-.1..1--1..3.4.", "1--1--1---3-....", "1.....1.", -6),
        ("k.....t.s....k..|k.....t.s..k.tuu", "k.rh.rt.s.rh.kr.|k.rh.rt.s.rktttu", "k..t..t...s.....", -3),
        warmth=clarinet,
        colour=(drop, "...1..3.|.2....1.", -5),
        octave=-1,
        kit=drums.BELLY,
    ),
    gait="x-------r---r-rr ...x------------ "
    "...x-----x--r--- x---------x--r-- "
    "x--x--x---r--r-- ...x--x---x--r-- "
    "x--x--x-x---r-rr ...x--x-x--x----",
    other_gait="x----------...r- ---x------------ x-----x--------- ---x-----x------ ---x--x--x------ x--x-----x------",
    rise="F F Eb Eb Cm Cm D7 D7",
    room=1.9,
    timbre=Timbre(0, 0, 0, -2, -2, 0.9, share=0.1),
)


@piece(CALM)
def sewer_calm():
    """The water is always somewhere else."""
    return calm(SEWER, marimba, flute, colour=(drop, "..3....1|.....2..", -6))


@piece(FIGHT)
def sewer_fight():
    """Something large comes round the bend."""
    return fight(SEWER)


@piece(FIGHT)
def sewer_fight_b():
    """What one pipe asks, the next one answers."""
    return fight(
        replace(
            SEWER,
            form="B-A^D",
            rise="Cm D7 Gm A7 Cm D7 A7 D7",
            course=ASKS,
            chords="Gm F Ebmaj7 D7 Gm/Bb F/A Eb/G D7sus,D7 Cm Gm/Bb F/A Bb Eb Cm7 Cm/Eb,D7 D7/C",
            tune="5-5-3---|4-2-4---|3-3-1---|2------.|5-5-a---|7-4-7---|6-6-3---|4------.|"
            "6-6-4---|5-3-5---|4-5-7---|7--65---|a-7-6---|6-5-4---|5-4-2---|2-4-5---",
            other_chords="Ebmaj7 Dm7 Cm7 Gm7 Ebmaj7 Dm7 Am7b5 D7 Ebmaj7 Dm7 Cm7 Bb Am7b5 Ebmaj7 Ab/C,D7 D7",
            other_tune="c-c-a---|b---7---|a-a-6---|5------.|c-c-a---|b---d---|d-c-a---|7------.|"
            "e-c-a---|d-b-7---|c-a-6---|7---5---|6-6-4---|6-5-3---|2---4---|7---5---",
            gait="x-----r--r------ "
            "x-----x---r-r--- ..x---x--------- "
            "x--x----x------- ..x--x--x------- x-x---x---r-----",
            other_gait="x-------------.. x---x----------- ..x-----x------- ----x-x-x------- ..x-----x-x-----",
            band=replace(
                SEWER.band,
                lead=clarinet,
                answer=sax,
                drums=("k...t...s...t.u.", "k..ht..hs..ht.uu", "k...t...s.......", -3),
            ),
        )
    )


# The rat's lair: somebody walks on tiptoe, and stops whenever one listens.

BURROW = Theme(
    "A minor",
    138,
    "Am Am/C Dm/F Am/E Am Am/G Bm7b5,E7 E7 Am Am/C Dm/F Am/E F Dm/F Dm,E7 Am",
    "1.3.5.^4.|5.3.1...|4.6.a.^7.|a...5...|1.3.5.^4.|5.a.5.3.|2.4.7.4.|5.......|"
    "1.3.5.^4.|5.3.1...|4.6.a.6.|5...3...|6.5.3.1.|4.3.1...|2.1.G.2.|1.......",
    "C A7/C# Dm Bm7b5 C/E B7/D# Am/E,E7 E7 C A7/C# Dm G7 C/E F Bm7b5 F,E7",
    "5-^4-5---|3------.|6-5-6---|4------.|7-^6-7---|b-a-6---|5------.|7------.|"
    "c-b-c---|5---a---|d-^c-d---|b------.|c---7---|a---6---|6---4---|2-5-2---",
    Band(
        marimba,
        flute,
        pizzicato,
        (pizzicato, "....x.......x...", "....x.....x.x...", "....x.......x...", -6),
        (pluck_bass, "1.......3.......", "1...1...3...4.n.", "1-....3-........", "1.......", -8),
        ("k.....h.w...h...|k.....h.w...hhh.", "k.h.k...w...h.h.|k.h.k...w..kh.hh", "k.....w.....h...", -7),
        octave=1,
        warmth=clarinet,
        kit=drums.TIPTOE,
        quiet="w.......|....w.w.",
    ),
    gait="....x-----...... x...........r... "
    "....x.......x... ..x.x-....r..... "
    "x...x.....x..... ..x.....x.x..... "
    "x...x.x.....x... ..x.x.......x.x.",
    other_gait="x--------------- x-------x------- --x------------- --x-----x-x----- x-x-----x-------",
    rise="Am E7 Am E7 Dm Am E7 E7",
    room=0.5,
    timbre=Timbre(0, 0, 0, 1, 0, 0.2, share=0.1),
    course=STOPS,
)


@piece(CALM)
def burrow_calm():
    """All of it fits into his sleeves."""
    return calm(BURROW, flute, marimba, colour=("drums", "w.......|....w.w.", -12))


@piece(FIGHT)
def burrow_fight():
    """He has been heard."""
    return fight(BURROW)


@piece(FIGHT)
def burrow_fight_b():
    """He runs, and so does all that he has taken."""
    return fight(
        replace(
            BURROW,
            form="B^D-A",
            rise="Dm Dm C C Bdim Bdim E7 E7",
            course=HURRIES,
            chords="Am E7/B Am/C E7 Dm/F Am/E F E7sus,E7 Am E7/G# Am/C C Dm/F Am/E Dm/F,E7 Am",
            tune="1.1.3.1.|2.2.4.2.|3.3.5.3.|4...2...|4.5.6.5.|5.4.3...|3.2.1.3.|5.......|"
            "a.a.5.a.|7.7.4.2.|5.5.3.1.|3...5...|4.5.6.a.|5.4.3.1.|2.3.4.2.|1.......",
            other_chords="F G Em7 Am Dm G C E/G# F G A7/C# Dm Bm7b5 Fmaj7 Am/E,E7 E7",
            other_tune="a-7-a---|b-a-b---|5-6-7---|a------.|4-a-d---|d---b---|c-b-c---|b------.|"
            "c-b-c---|d-c-d---|e-d-e---|d---a---|b---6---|a------.|5---7---|b---7---",
            gait="x...r...r....... "
            "x-....x-........ ....x...x.r.r... "
            "x...x.x-........ ..x...x.x....... "
            "x.x...x.x....... x.xx....x.....r.",
            other_gait="x-------------.. x---------x----- ----x-x---x----- x---x-----x-----",
            band=replace(
                BURROW.band,
                lead=xylophone,
                answer=clarinet,
                drums=("k.h.w.h.k.h.w.h.", "k.h.w.hhk.h.w.hh", "k...w...k...w...", -6),
            ),
        )
    )


# The cathedral: an organ that somebody has never stopped playing, with all of its stops, from the pedals to the smallest pipe.

CATHEDRAL = Theme(
    "D minor",
    126,
    "Dm A7/C# Dm/F Gm Dm/A Bb E7/G#,A7 A7 Dm F/A C/E Dm/F Gm/Bb Dm/A Em7b5,A7 Dm",
    "1---5---|4-3-2---|3-4-5---|6--54---|5-4-3---|3-2-1---|2-1-G---|E------.|"
    "1---5---|5-6-7---|7-6-4---|5-4-3---|4-5-6---|5---3---|2-1-G---|1------.",
    "F,C/E Dm,Am/C Bb,F/A Gm F,C/E Bb,F/A Em7b5 A7sus,A7 F,C/E Dm,D7/F# Gm,C F Bb,Gm Dm/A Em7b5 A7sus,A7",
    "7---b---|a---7---|6---5---|6------.|7---b---|c---7---|b---6---|a---7---|"
    "7---b---|c---c---|d---b---|c------.|a---6---|5------.|6---4---|5------.",
    Band(
        organ,
        choir,
        organ,
        (organ, "1.2.3.231.2.3.2.", "1.2.3.234.3.2.1.", "1---2---3---2---", -4),
        (organ, "1---..1-3---..n-", "1-1-..113-1-..4n", "1-----1-3-----n-", "1---1---", -4),
        ("k.....h.....h.k.|k.....k.....h...", "k.h.hhh.s.h.hhk.|k.h.hhk.s.h.hhhh", "k.....h.......h.", -4),
        warmth=choir,
        chords_octave=1,
        kit=drums.BALL,
    ),
    gait="----x-r-r------- --x------------- "
    "----x---x-r----- --x-----x-r-r--- x-----x-rrr----- "
    "----x-xrx------- --x---x-xr------ x-----x-xrr----- x---x-xr--------",
    other_gait="x-------r------- x---r---x---r--- x---x---x-------",
    rise="Gm C F Bb Edim A7 Asus A7",
    room=2.6,
    timbre=Timbre(7, 6, 2.5, -3.5, 6, 1.6, share=0.1, ratio=0.1),
)


@piece(CALM)
def cathedral_calm():
    """Voices, and an organ two naves away."""
    return calm(CATHEDRAL, choir, organ, warmth=choir)


@piece(FIGHT)
def cathedral_fight():
    """A hymn at a run."""
    return fight(CATHEDRAL)


@piece(FIGHT)
def cathedral_fight_b():
    """The choir has been waiting for its turn."""
    return fight(
        replace(
            CATHEDRAL,
            form="DB^A-",
            rise="Dm D7 Gm Gm Asus Asus A7 A7",
            breath=1.5,
            course=CALLS,
            chords="Dm Dm/C Gm/Bb Dm/A Bb F/A Gm Dm/A,A7 Dm Dm/C Gm/Bb C/E F Bb/D A7/C# Bb,A7",
            tune="5---5---|5-4-3---|4---6---|5------.|6---a---|7--65---|6-5-4---|5------.|"
            "a---a---|a-5-5---|6-7-a---|b------.|c---7---|a-7-6---|7---5---|4-3-2---",
            other_chords="Dm Gm7 C7 Fmaj7 Bbmaj7 Em7b5 E7/G#,A7 Dm D7/F# Gm C7 F Bb Em7b5 A7sus,A7 A7",
            other_tune="a-7-a-5-|a-7-a-6-|7-6-7-4-|7-6-7-5-|6-5-6-3-|6-5-6-4-|5-4-5-2-|5------.|"
            "c-b-c-a-|d-c-d-a-|b-a-b-7-|c-b-c-7-|a-7-a-6-|6-5-6-4-|5-4-2---|G-2-4---",
            gait="--x---------r--- "
            "x-----r-x------- --x-------x----- x---------x-r--- "
            "x-----x-x------- --x---x---x----- x---x-----x-r-r-",
            other_gait="x-------------.. x---x---x------- x-x-x-----x----- --x-x-x-x-------",
            band=replace(
                CATHEDRAL.band,
                lead=choir,
                answer=organ,
                drums=("k.......h.......", "k...h...k...h.hh", "k...............", -4),
            ),
        )
    )
