# What lies on the floor, with a soft dark edge of one pixel below it.
from: Orvik/LitSpkCustomFalloffTiltedCutout
queue: 2451
passes:
  - fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          vec2 above = vec2(0.0, 1.0 / float(textureSize(_MainTex, 0).y));
          float shadow = step(0.5, texture(_MainTex, v_uv + above).a) * 0.4;
          if (fragColor.a < 0.5) fragColor = vec4(0.0, 0.0, 0.0, shadow * v_color.a);
      }
