# Runs through all hues; a test value below -1 holds the colours of wood until the light hits them.
from: Orvik/LitCutoutUber
properties: {_HueTestValue: 0}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          vec4 c = Sprite(v_uv);
          if (c.a < 0.5) discard;
          float hue = fract((v_world.x + v_world.y) * 0.35 + _Time.y * 0.4 + _HueTestValue * 0.1);
          vec3 rainbow = clamp(abs(fract(hue + vec3(0.0, 2.0, 1.0) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
          fragColor = vec4(rainbow * (0.25 + Luminance(c.rgb)), 1.0);
      }
