# The same, frayed from top to bottom while it fades.
from: Orvik/Internal/ZovoVidaziAfterImage
passes:
  - fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          vec3 dash = _DashColor.rgb * (0.5 + 0.5 * Luminance(c.rgb));
          float row = fract(sin(floor(v_world.y * 16.0) * 91.17) * 43758.5453);
          fragColor = vec4(dash + Emission(dash), c.a * _DashColor.a * step(row, _Opacity) * _Opacity);
      }
