# Shows only where a StencilMask has been drawn.
from: spk/BlendVertexColorUnlitTilted
queue: 2500
properties: {_StencilVal: 1, _TintColor: [1, 1, 1, 1]}
passes:
  - stencilTest: Equal
    stencilValue: _StencilVal
    depthTest: Always
    fragment: |
      void main() { fragColor = Sprite(v_uv) * _TintColor; }
