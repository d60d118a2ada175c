# A part of the source, from the lower left corner (x, y) to the upper right one (z, w).
from: Orvik/Internal/LargePixels
properties: {_UVRange: [0, 0, 1, 1]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = LargePixels(mix(_UVRange.xy, _UVRange.zw, v_uv)); }
