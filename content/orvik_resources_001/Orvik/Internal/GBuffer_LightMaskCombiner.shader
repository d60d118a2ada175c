# The same for a mask that shows more than the lights do, as the world's picture does.
from: Orvik/Internal/GBuffer_LightMask
properties: {_UVRange: [0, 0, 1, 1]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Masked(mix(_UVRange.xy, _UVRange.zw, v_uv)); }
