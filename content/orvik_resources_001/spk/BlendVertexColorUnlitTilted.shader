from: spk/BlendVertexColor
tags: [UnlitTilted]
properties: {_Perpendicular: 1}
