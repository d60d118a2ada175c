from: spk/CutoutVertexColorTilted
properties: {_VertexColor: 0, _BlackBullet: 0, _ValueMinimum: 0, _ValueMaximum: 1}
