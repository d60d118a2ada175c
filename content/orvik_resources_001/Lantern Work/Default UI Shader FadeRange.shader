from: spk/BlendVertexColorFadeRange
properties: {_EvenPixels: 1}
