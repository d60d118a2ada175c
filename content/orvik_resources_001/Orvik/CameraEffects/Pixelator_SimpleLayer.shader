# Lays what a camera drew on nothing over the picture.
from: Orvik/Internal/LargePixels
passes:
  - blend: Premultiplied
    depthTest: Always
    fragment: |
      void main() { fragColor = LargePixels(v_uv); }
