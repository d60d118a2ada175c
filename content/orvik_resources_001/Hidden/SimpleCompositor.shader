# Lays a layer in the world's pixels over the picture.
from: Orvik/Internal/PartialCopy
properties: {_BaseTex: black}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec4 layer = LargePixels(InWorld());
          fragColor = vec4(texture(_BaseTex, v_uv).rgb * (1.0 - layer.a) + layer.rgb, 1.0);
      }
