from: spk/BlendVertexColorFadeRange
