# In the colour of its material.
from: spk/BlendVertexColorUnlitTilted
properties: {_TintColor: [1, 1, 1, 1]}
passes:
  - fragment: |
      void main() { fragColor = Sprite(v_uv) * _TintColor; }
