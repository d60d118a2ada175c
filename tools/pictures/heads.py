"""Heads of the heroes who came later, as tools/pictures/hero hangs them on its bodies, and the colours of their clothes."""

GUIDE = {
    "forward": """
        ..........gG..
        ....TuuuuTgG..
        ...TuUUuuuGg..
        ...TuuuuuuuT..
        ..aayyyyyyaa..
        TuuuuuuuuuuuuT
        tTTTTTTTTTTTTt
        ..Lqqqqqqqql..
        ..LqqkqqkqqL..
        .lMqqkqqkqqMl.
        .lL.PqqqqP.Ll.""",
    "side": """
        ..gG...........
        ..GgTuuuuuT....
        ...gGuUUuuuT...
        ...TuuuuuuuuT..
        ...aayyyyyyya..
        .TuuuuuuuuuuuuT
        .tTTTTTTTTTTTTt
        ..LLLLqqqqqqqq.
        ..LMLLqqqkqqkq.
        .lLMLlqqqkqqkq.
        .lLL..PqqqqqP..""",
    "side_back": """
        ..gG..........
        ..GgTuuuuuT...
        ...gGuUUuuuT..
        ..TuuuuuuuuT..
        ..aayyyyyyya..
        TuuuuuuuuuuuuT
        tTTTTTTTTTTTTt
        ..LLMLLMLLLqp.
        ..LMLLMLLLLqp.
        ..lLMLLMLLlpt.
        .lL.lLLLLl....""",
    "back": """
        ..Gg..........
        ..GgTuuuuT....
        ...GguUUuuuT..
        ...TuuuuuuuT..
        ..aayyyyyyaa..
        TuuuuuuuuuuuuT
        tTTTTTTTTTTTTt
        ..LLMLLLLMLL..
        ..LMLLMMLLML..
        .lLLMLLLLMLLl.
        .lL.lLLLLl.Ll.""",
}
ROBOT = {
    "forward": """
        ......hG......
        ......zS......
        ..zZZZZZZZZz..
        .ZxxxxxxxxxxZ.
        .ZxZZZZZZZZxZ.
        zZZssssssssZZz
        zZZsHHssHHsZZz
        zSZsGHssGHsZSz
        .ZZssssssssZZ.
        .zZSzSzzSzSZz.
        ..zzzzzzzzzz..""",
    "side": """
        .....hG........
        .....zS........
        ..zZZZZZZZZz...
        .ZxxxxxxxxxxZ..
        .ZxxxxxZZZZZZZ.
        .ZxZZZxsssssss.
        .ZxZSZxsHHssHH.
        .ZxZZZxsGHssGH.
        .zZxxxxsssssss.
        .zZZZZZZSzSzSz.
        ..zzzzzzzzzzz..""",
    "side_back": """
        ....hG........
        ....zS........
        ..zZZZZZZZZz..
        .ZxxxxxxxxxxZ.
        .ZxxxxxxxxxxZ.
        .ZxxxxZZZxxss.
        .ZxxxxZSZxxsH.
        .ZxxxxZZZxxsG.
        .zZxxxxxxxxss.
        .zZZZZZZZZZZz.
        ..zzzzzzzzzz..""",
    "back": """
        ......hG......
        ......zS......
        ..zZZZZZZZZz..
        .ZxxxxxxxxxxZ.
        .ZxxxxxxxxxxZ.
        zZxxZZZZZZxxZz
        zZxxZsSSsZxxZz
        zSxxZSssSZxxSz
        .ZxxZZZZZZxxZ.
        .zZZZZZZZZZZz.
        ..zzzzzzzzzz..""",
}
# A candle end, whose wax has run down on one side.
TAPER = {
    "forward": """
        ......yA......
        .....yYYy.....
        .....yYwy.....
        ......ss......
        ...wwwwwwwQ...
        ..wwwwwwwwQq..
        ..wwwwwwwwQq..
        ..wwkwwwkwQq..
        ..wwkwwwkwQq..
        ..QwwwwwwwQq..
        ...QQQQQQqq...""",
    "side": """
        ......yA.......
        .....yYYy......
        .....yYwy......
        ......ss.......
        ...wwwwwwwwQ...
        ..wwwwwwwwwwQ..
        ..wwwwwwwwwwQ..
        ..wwwwwwkwwwk..
        ..QwwwwwkwwwkP.
        ..QwwwwwwwwwwQ.
        ...QQQQQQQQqq..""",
    "side_back": """
        ......yA......
        .....yYYy.....
        .....yYwy.....
        ......ss......
        ...wwwwwwwwQ..
        ..wwwwwwwwwQq.
        ..wwQwwwwwwQq.
        ..wwQwwwwwwQk.
        ..QwQwwwwwwQk.
        ..QwwwwwwwwQq.
        ...QQQQQQQqq..""",
    "back": """
        ......Ay......
        .....yYYy.....
        .....ywYy.....
        ......ss......
        ...wwwwwwwQ...
        ..wwwQwwwwQq..
        ..wwwQwwwwQq..
        ..wwwQwQwwQq..
        ..wwwwwQwwQq..
        ..QwwwwwwwQq..
        ...QQQQQQqq...""",
}
# Nobody has seen the face under this hood.
ACOLYTE = {
    "forward": """
        ......TT......
        .....TuUT.....
        ....TuUUuT....
        ...TuUuuuuT...
        ..TuuTTTTuuT..
        .TuuTssssTuuT.
        .TuTssssssTuT.
        .TuTswsswsTuT.
        .TuTswsswsTuT.
        .tTTssssssTTt.
        ..tTTssssTTt..""",
    "side": """
        ....TT.........
        ....TuTT.......
        ...TuUUuuT.....
        ..TuUUuuuuuT...
        ..TuuuuuTTTTT..
        .TuuuuuTssssss.
        .TuuuuTsssssss.
        .TuuuuTsswsssw.
        .tTuuuTsswsssw.
        ..tTuuTTssssss.
        ...tTTTTTsssT..""",
    "side_back": """
        ....TT........
        ....TuTT......
        ...TuUUuuT....
        ..TuUUuuuuuT..
        ..TuuuuuuuuT..
        .TuuuuuuuuuTs.
        .TuuuTuuuuuTs.
        .TuuuTuuuuuTs.
        .tTuuTuuuuuTs.
        ..tTuuuuuuTt..
        ...tTTTTTTt...""",
    "back": """
        ......TT......
        .....TuUT.....
        ....TuUUuT....
        ...TuUUuuuT...
        ..TuuuuuuuuT..
        .TuuuuTuuuuuT.
        .TuuuuTuuuuuT.
        .TuuuuTuuuuuT.
        .tTuuuTuuuuTt.
        .tTTuuuuuuTTt.
        ..tTTTTTTTTt..""",
}
# Somebody whom time forgot to finish: a face with a comb of light.
NOBODY = {
    "forward": """
        ...i..Ii..i...
        ..iI.iIIi.Ii..
        ..iIiiIIiiIi..
        ..VIIIIIIIIV..
        .VIIxxxxxxIIV.
        .VIxwwwwwwxIV.
        .Vxwwwwwwwwxv.
        .Vxwkwwwwkwxv.
        .vxwkwwwwkwxv.
        ..vxwwwwwwxv..
        ...vxxxxxxv...""",
    "side": """
        ..i..iI..i.....
        ..iIiIIiiIi....
        ..iIIIIIIIi....
        .VIIIIIIIIIi...
        .VIIIIIxxxxxi..
        .VIIIIxwwwwwx..
        .vIIIxwwwwwwwx.
        .vVIIxwwkwwwkx.
        ..vVixwwkwwwkx.
        ...vvxwwwwwwx..
        .....vxxxxxv...""",
    "side_back": """
        ..i..iI..i....
        ..iIiIIiiIi...
        ..iIIIIIIIi...
        .VIIIIIIIIIi..
        .VIIIIIIIIIi..
        .VIIiIIIIIxw..
        .vIIiIIiIIxw..
        .vVIiIIiIIxw..
        ..vVIIIiIVxv..
        ...vVVVVVVv...
        ....vvvvvv....""",
    "back": """
        ...i..iI..i...
        ..iI.iIIi.Ii..
        ..iIiiIIiiIi..
        ..VIIIIIIIIV..
        .VIIIIIIIIIIV.
        .VIiIIIIIIiIV.
        .VIiIIiiIIiIV.
        .vVIIIiiIIIVv.
        .vVIIIIIIIIVv.
        ..vVVVVVVVVv..
        ...vvvvvvvv...""",
}
# The hat hides the eyes of the one and the beard the rest of him.
WANDERER = {
    "forward": """
        ..............
        ....TuUuuT....
        ...TuUuuuuT...
        ...TuuTTuuT...
        ...yyyyyyyy...
        TTuuuuuuuuuuTT
        tTTTTTTTTTTTTt
        ..Zppkppkppz..
        ..xqqkqqkqqx..
        ..ZxxxPPxxxZ..
        ...ZxxxxxxZ...""",
    "side": """
        ...............
        ....TuUuuuT....
        ...TuUuuuuuT...
        ...TuuuTTuuT...
        ...yyyyyyyyy...
        TTuuuuuuuuuuuTT
        tTTTTTTTTTTTTTt
        ..xxxppppkppk..
        ..ZxxqqqqkqqkqQ
        ..ZZxxxxxxPPx..
        ....ZxxxxxxxZ..""",
    "side_back": """
        ..............
        ....TuUuuuT...
        ...TuUuuuuuT..
        ...TuuuuuuuT..
        ...yyyyyyyyy..
        TTuuuuuuuuuuTT
        tTTTTTTTTTTTTt
        ..xxxxxxxxxpt.
        ..ZxxZxxxxxqp.
        ..ZZxxZxxxxx..
        ....ZZZZZZZ...""",
    "back": """
        ..............
        ....TuUuuT....
        ...TuUuuuuT...
        ...TuuuuuuT...
        ...yyyyyyyy...
        TTuuuuuuuuuuTT
        tTTTTTTTTTTTTt
        ..xxxxxxxxxx..
        ..ZxxZxxZxxZ..
        ..ZZxxxxxxZZ..
        ...ZZZZZZZZ...""",
}
# A fleece with horns, and somebody inside.
SHEPHERD = {
    "forward": """
        ....xwxxwx....
        ..xwwwwwwwwx..
        .xwwxwwwxwwwx.
        .MMwwwwwwwwMM.
        MLLMwxxxxwMLLM
        MLlMxqqqqxMlLM
        lMMxqqqqqqxMMl
        .lxqqkqqkqqxl.
        .xZqqkqqkqqZx.
        .ZxPqqqqqqPxZ.
        ..ZxxPPPPxxZ..""",
    "side": """
        ....xwxxwx.....
        ..xwwwwwwwwx...
        .xwwxwwxwwwwx..
        .xwwMMMMwwwwx..
        .xwMLLLMMwxxx..
        .ZwMLlMLMxqqqq.
        .ZxMMlLLMqqqqq.
        .ZxwlMMMqqkqqk.
        .ZZxwwxqqqkqqk.
        ..ZZxwxPqqqqqq.
        ...ZZZxxxPPPx..""",
    "side_back": """
        ....xwxxwx....
        ..xwwwwwwwwx..
        .xwwxwwxwwwwx.
        .xwwwwwMMMMwx.
        .xwxwwMLLLMMx.
        .ZwwwwMLlMLMx.
        .ZxwxwMMlLLMq.
        .ZxwwwwlMMMqq.
        .ZZxwxwwwxxqp.
        ..ZZxxwwxxxp..
        ...ZZZZZZZZ...""",
    "back": """
        ....xwxxwx....
        ..xwwwwwwwwx..
        .xwwxwwwxwwwx.
        .MMwwwwwwwwMM.
        MLLMwxwwxwMLLM
        MLlMwwwwwwMlLM
        lMMwwxwwxwwMMl
        .lxwwwwwwwwxl.
        .xZwxwwxwwwZx.
        .ZZxxwwwwxxZZ.
        ..ZZZZZZZZZZ..""",
}

# The smith of the forge, who is no hero. His beard has caught fire more often than he tells.
SMITH = {
    "forward": """
        ..............
        ....pqqqqp....
        ...qqQQqqqq...
        ..llllllllll..
        ..lYYllllYYl..
        ..qllqqqqllq..
        ..qqkqqqqkqq..
        ..xqkqppqkqx..
        .ZxxxPPPPxxxZ.
        .ZxxxxxxxxxxZ.
        ..ZxxZxxZxxZ..""",
}

# The name of the sprites, the head, and which letters of the clothes become which others.
LATER_HEROES = {
    "Guide": (GUIDE, "tTuUaAyYlLmM", "lLmMgGhHaAyY"),
    "Robot": (ROBOT, "tTuUaAyYqQpP", "sSzZbBcCZxzS"),
    "Taper": (TAPER, "tTuUlLmM", "rReElLmM"),
    "Acolyte": (ACOLYTE, "tTuUaAyYqQpP", "vvVirReEZxzS"),
    "Nobody": (NOBODY, "tTuUaAyYqQpP", "bbBcvViIxwZz"),
    "Wanderer": (WANDERER, "tTuUaAyY", "sSzZrReE"),
    "Shepherd": (SHEPHERD, "tTuUaAyY", "lLmMgGhH"),
}
CORNERS = {"forward": (4, 3), "side": (2, 3), "side_back": (3, 3), "back": (4, 3)}


def heads(views):
    """With the places where tools/pictures/hero puts them."""
    for view, rows in views.items():
        widths = {len(row) for row in rows.split()}
        assert len(widths) == 1 and len(rows.split()) == 11, (view, rows)
    return {view: (*CORNERS[view], rows) for view, rows in views.items()}
