# A pane that only marks its place, for what is to show inside of it alone.
from: spk/BlendVertexColorUnlitTilted
queue: 2440
properties: {_StencilVal: 1}
passes:
  - colorMask: ""
    stencilAction: Replace
    stencilValue: _StencilVal
    fragment: |
      void main() {
          if (Picture(v_uv).a < 0.5) discard;
          fragColor = vec4(0.0);
      }
