# Ignores the main texture's scale and offset, which the interface uses for other things.
from: spk/BlendVertexColor
properties: {_EvenPixels: 1}
passes:
  - depthTest: Always
    fragment: |
      void main() { fragColor = Sprite(v_uv); }
