"""Common enemies whose body is a thing with a face: each needs only that body as text, the row of its eyes, what is left of
it on the floor (a ramp, or None for pieces) and its kind of face."""
from canvas import CONTENT, save_strips
from figures import death, dying, figure, strips

ENEMIES = "orvik_resources_001/Enemies"
FACES = {
    "angry": {
        "usual": "kk...kk\n.wk.kw.\n.......\n.kkkkk.",
        "attack": "kk...kk\n.wk.kw.\n..kkk..\n..kRk..",
        "hurt": "k.k.k.k\n.k...k.\nk.k.k.k\n..kkk..",
    },
    "small": {
        "usual": "k..k\nk..k\n....\n.kk.",
        "attack": "k..k\nk..k\n.kk.\n.kk.",
        "hurt": ".kk.\nk..k\n.kk.\nkkkk",
    },
    "wide": {
        "usual": ".kk..kk.\n.wk..kw.\n........\n.kkkkkk.",
        "attack": ".kk..kk.\n.wk..kw.\n.kkkkkk.\n..kRRk..",
        "hurt": "k.k..k.k\n.k....k.\nk.k..k.k\n..kkkk..",
    },
    "hollow": {
        "usual": "kk..kk\nkE..Ek\n..kk..",
        "attack": "kk..kk\nkY..Yk\n..kk..",
        "hurt": "k.kk.k\n.k..k.\n..kk..",
    },
    "glowing": {
        "usual": "kkkkkkkk\nkhhkkhhk\nkkHkkHkk",
        "attack": "kkkkkkkk\nkHHkkHHk\nkwHkkHwk",
        "hurt": "kkkkkkkk\nkkkkkkkk\nkhhkkhhk",
    },
    "none": {"usual": ".", "attack": ".", "hurt": "."},
    "pips": {
        "usual": "ee..ee\nee..ee\n......\n.kkkk.",
        "attack": "EE..EE\nEE..EE\n.kkkk.\n.kkkk.",
        "hurt": "e.ee.e\n.e..e.\n......\nk.kk.k",
    },
}


def resident(body, eyes, faces):
    def draw(side, face, **pose):
        return figure(body.split(), face and FACES[faces][face], eyes, side, **pose)

    def busy(side, face):
        attack = face and "attack"
        return {"attack": [draw(side, attack, low=low, squash=low > 0) for low in (1, 1, -2, -1, 0)]}

    return draw, busy


def usual_settings(clips=""):
    """sprites.yaml of an enemy whose pictures are as those of most, with these lines for further clips."""
    return "from: ../Blot.sprites/sprites.yaml\n" + (clips and "clips:\n" + clips)


FLIGHT = "".join(
    f"  fly_{side}: {{strip: move_{side}, fps: 20}}\n" for side in ("front_left", "front_right", "back_left", "back_right")
)


def save_household(figures, more=None):
    """more(name, draw) gives further pictures and the lines of sprites.yaml that tell of their clips."""
    for name, (eyes, remains, faces, body) in figures.items():
        draw, busy = resident(body, eyes, faces)
        pictures = strips(draw, busy)
        pictures["death"] = death(draw(1, "hurt"), remains)
        pictures["spawn"] = dying(draw(1, "hurt"), remains)[:1:-1]
        others, clips = more(name, draw) if more else ({}, "")
        save_strips(f"{ENEMIES}/{name}.sprites", pictures | others)
        (CONTENT / ENEMIES / f"{name}.sprites/sprites.yaml").write_text(usual_settings(clips))
