# Red wherever a sprite is, and green as far as it shines by itself.
from: Orvik/LitSpkCustomFalloffTiltedCutoutEmissive
properties: {_SelfLight: 0}
passes:
  - blend: None
    fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          if (c.a < 0.5) discard;
          fragColor = vec4(1.0, clamp(_SelfLight + Luminance(Emission(c.rgb)), 0.0, 1.0), 0.0, 1.0);
      }
