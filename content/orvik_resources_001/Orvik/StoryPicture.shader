# A picture of the story, as visible as the story wants it.
from: spk/BlendVertexColor
properties: {_AlphaMod: 0}
passes:
  - fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          fragColor.a *= _AlphaMod;
      }
