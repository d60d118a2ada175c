# The whole picture torn into rows and its colours apart.
properties: {_MainTex: black}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      float Chance(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }
      void main() {
          float moment = floor(_Time.y * 12.0);
          float row = floor(v_uv.y * 24.0);
          float jump = (Chance(vec2(row, moment)) - 0.5) * step(Chance(vec2(moment, row)), 0.35) * 0.12;
          vec2 place = v_uv + vec2(jump, 0.0), apart = vec2(0.006, 0.0);
          fragColor = vec4(texture(_MainTex, place + apart).r, texture(_MainTex, place).g,
                           texture(_MainTex, place - apart).b, 1.0);
      }
