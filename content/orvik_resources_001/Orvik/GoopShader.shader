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
          float shine = pow(0.5 + 0.5 * sin(v_world.x * 3.0 + v_world.y * 2.0 + _Time.y), 8.0);
          fragColor.rgb += _OilGoop * shine * vec3(0.15, 0.1, 0.2);
          fragColor.a = clamp(fragColor.a * _OpaquenessMultiply, 0.0, 1.0);
      }
