# A picture made of light: scan lines, a slight flicker, and one colour.
from: spk/BlendVertexColorUnlitTilted
properties: {_IsGreen: 0}
passes:
  - fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          vec3 tint = _IsGreen > 0.5 ? vec3(0.35, 1.0, 0.5) : vec3(0.35, 0.75, 1.0);
          float line = 0.75 + 0.25 * sin(v_world.y * 50.0 + _Time.y * 6.0);
          float flicker = 0.9 + 0.1 * sin(_Time.y * 47.0);
          fragColor = vec4(tint * (0.35 + Luminance(c.rgb)) * line * flicker, c.a * 0.8);
      }
