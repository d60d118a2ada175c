# The end of time, as far as a gate shows it: a window, whose view moves as players pass it.
from: spk/BlendVertexColor
queue: 2440
properties: {_PortalTex: black, _PlayerPos: [0, 0, 0, 0]}  # of both players
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          vec2 first = v_world.xy - _PlayerPos.xy, second = v_world.xy - _PlayerPos.zw;
          vec2 way = dot(first, first) < dot(second, second) ? first : second;
          vec2 place = v_uv - 0.5;
          float turn = 0.25 * sin(_Time.y * 0.4);
          place = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * place * 0.5 + 0.5;
          fragColor = vec4(texture(_PortalTex, place + clamp(way * 0.03, -0.15, 0.15)).rgb, 1.0);
      }
