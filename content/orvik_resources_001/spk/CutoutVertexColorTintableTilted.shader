# The override colour is a tint: white leaves the picture as it is.
from: spk/CutoutVertexColorTilted
properties: {_Tints: 1, _OverrideColor: [1, 1, 1, 1], _VertexColor: 0, _BlackBullet: 0}
