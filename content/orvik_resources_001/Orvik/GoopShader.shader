# Liquid on the floor: the second texture coordinates choose between its own look and the world's.
from: spk/BlendVertexColor
queue: 2460
tags: [UnlitTilted]
properties: {_WorldTex: white, _TintColor: [1, 1, 1, 1], _OilGoop: 0, _OpaquenessMultiply: 1, _Perpendicular: 0}
passes:
  - fragment: |
      void main() {
          vec4 own = texture(_MainTex, v_uv);
          vec4 world = texture(_WorldTex, v_world.xy / 4.0);
          fragColor = vec4(mix(own.rgb, world.rgb, v_uv2.x), own.a) * v_color * _TintColor;
          vec2 pixel = floor(v_world.xy * 16.0) / 16.0;
          float film = sin(pixel.x * 3.0 + pixel.y * 2.0 + sin(pixel.y * 5.0) + _Time.y * 0.7);
          fragColor.rgb += _OilGoop * (step(0.86, film) * vec3(0.05, 0.08, 0.12) + step(0.96, film) * vec3(0.06, 0.02, 0.06));
          fragColor.a = clamp(fragColor.a * _OpaquenessMultiply, 0.0, 1.0);
      }
