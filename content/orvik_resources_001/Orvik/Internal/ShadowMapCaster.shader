# White wherever something stands in the way of light.
from: Orvik/Internal/SimpleSpriteMask
passes:
  - blend: None
    fragment: |
      void main() {
          if (texture(_MainTex, v_uv).a < 0.5) discard;
          fragColor = vec4(1.0);
      }
