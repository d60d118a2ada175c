# Covers the title but for a spot around the figure's eyes, which grows as the threshold falls from 1.25 to 0.
queue: 4000
properties: {_Threshold: 1.25, _UseAddlTex: 0, _AddlTex: black, _Eyes: [0.276, 0.47, 1.7777, 0]}
passes:
  - depthTest: Always
    fragment: |
      void main() {
          vec2 size = vec2(320.0, 180.0);
          vec2 place = (floor(ScreenPlace() * size) + 0.5) / size;
          vec2 away = (place - _Eyes.xy) * vec2(_Eyes.z, 1.0);
          float angle = atan(away.y, away.x);
          float flicker = 0.03 * sin(angle * 7.0 + _Time.y * 3.0) + 0.02 * sin(angle * 13.0 - _Time.y * 5.0);
          float covered = step(1.25 - _Threshold, length(away) / 1.6 * 1.25 + flicker + 0.0001);
          vec3 cover = mix(vec3(0.035, 0.027, 0.047), texture(_AddlTex, ScreenPlace()).rgb, _UseAddlTex);
          fragColor = vec4(cover, covered);
      }
