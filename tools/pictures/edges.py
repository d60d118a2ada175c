"""The shapes of tiles that make an area with edges: the names are those of the lists of a tile grid."""

# The sides on which the area ends, of each shape.
FOUR_SIDES = {
    "center": "",
    "top": "N",
    "right": "E",
    "bottom": "S",
    "left": "W",
    "topLeft": "N W",
    "topRight": "N E",
    "bottomLeft": "S W",
    "bottomRight": "S E",
    "horizontal": "N S",
    "vertical": "E W",
    "topCap": "N E W",
    "rightCap": "N E S",
    "bottomCap": "E S W",
    "leftCap": "S W N",
    "allSides": "N E S W",
}
EIGHT_SIDES = FOUR_SIDES | {
    "topLeftNub": "NW",
    "topRightNub": "NE",
    "bottomLeftNub": "SW",
    "bottomRightNub": "SE",
    "diagonalNubsTopLeftBottomRight": "NW SE",
    "diagonalNubsTopRightBottomLeft": "NE SW",
    "doubleNubsTop": "NE NW",
    "doubleNubsRight": "NE SE",
    "doubleNubsBottom": "SE SW",
    "doubleNubsLeft": "NW SW",
    "quadNubs": "NE SE SW NW",
    "borderTopNubLeft": "N SW",
    "borderTopNubRight": "N SE",
    "borderTopNubBoth": "N SE SW",
    "borderRightNubTop": "E NW",
    "borderRightNubBottom": "E SW",
    "borderRightNubBoth": "E SW NW",
    "borderBottomNubLeft": "S NW",
    "borderBottomNubRight": "S NE",
    "borderBottomNubBoth": "S NE NW",
    "borderLeftNubTop": "W NE",
    "borderLeftNubBottom": "W SE",
    "borderLeftNubBoth": "W NE SE",
    "topRightWithNub": "N E SW",
    "topLeftWithNub": "N W SE",
    "bottomRightWithNub": "S E NW",
    "bottomLeftWithNub": "S W NE",
}


def shapes(sides, draw):
    return [draw(set(ends.split())) for ends in sides.values()]
