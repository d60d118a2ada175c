# Its colours can be taken away.
from: spk/BlendVertexColor
properties: {_SaturationModifier: 1}
