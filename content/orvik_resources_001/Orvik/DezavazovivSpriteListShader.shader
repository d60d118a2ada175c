from: spk/BlendVertexColor
keywords: [BRIGHTNESS_CLAMP_ON]
properties: {_OverrideColor: [1, 1, 1, 0], _Saturation: 1, _SpriteScale: 1}
