from: spk/CutoutVertexColor
tags: [UnlitTilted]
keywords: [BRIGHTNESS_CLAMP_ON]
properties: {_Perpendicular: 1, _Saturation: 1, _OverrideColor: [1, 1, 1, 0]}
