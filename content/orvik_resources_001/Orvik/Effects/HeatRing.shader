# A ring on the floor, of whole pixels, with a faint glow inside.
from: spk/BlendVertexColor
queue: 2470
tags: [UnlitTilted]
properties: {_Perpendicular: 0, _WorldCenter: [0, 0, 0, 0], _Radius: 5, _RingColor: [1, 0, 0, 1]}
passes:
  - fragment: |
      void main() {
          vec2 way = (floor(v_world.xy * 16.0) + 0.5) / 16.0 - _WorldCenter.xy;
          float inside = _Radius - length(way);
          float dash = step(-0.55, sin(atan(way.y, way.x) * floor(_Radius * 6.0) + _Time.y * 2.0));
          float ring = step(0.0, inside) * step(inside, 0.125) * dash;
          float glow = step(0.0, inside) * (step(inside, 0.5) * 0.12 + 0.06);
          fragColor = vec4(_RingColor.rgb, _RingColor.a * max(ring, glow));
          if (fragColor.a < 0.004) discard;
      }
