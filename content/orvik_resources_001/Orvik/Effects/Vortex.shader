# The end of time, as far as a gate shows it.
from: spk/BlendVertexColor
queue: 2440
functions: |
  uniform sampler2D _EndTimesVortex;
passes:
  - fragment: |
      void main() {
          vec2 place = v_uv - 0.5;
          float turn = 0.25 * sin(_Time.y * 0.4);
          place = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * place * 0.5 + 0.5;
          fragColor = vec4(texture(_EndTimesVortex, place).rgb, 1.0);
      }
