# A stroke that vanishes from its beginning as _clipRange goes from 0.5 to 1.
from: spk/BlendVertexColor
passes:
  - depthTest: Always
    fragment: |
      uniform float _clipRange;
      void main() {
        if (1.0 - v_uv.x < (_clipRange - 0.5) * 2.0) discard;
        fragColor = vec4(1.0, 0.91, 0.53, 0.6) * v_color;
      }
