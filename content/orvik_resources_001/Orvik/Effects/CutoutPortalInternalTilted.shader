# The view through a portal, cut out by a mask.
from: spk/CutoutVertexColorTilted
properties: {_MaskTex: white}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          if (texture(_MaskTex, v_uv).r < 0.5) discard;
          fragColor = vec4(texture(_MainTex, v_uv).rgb, 1.0);
      }
