# Looks down a tunnel of hours that fly past. Displacement bends it a little; far below zero it breaks into splinters.
properties: {_Displacement: 0}
functions: |
  float Random(vec2 place) { return fract(sin(dot(place, vec2(12.9898, 78.233))) * 43758.5453); }
  vec3 Ramp(float light) {
      vec3 dark = vec3(0.094, 0.071, 0.122), violet = vec3(0.227, 0.118, 0.361), bright = vec3(0.455, 0.204, 0.643);
      vec3 ember = vec3(0.816, 0.416, 0.188), gold = vec3(0.965, 0.690, 0.243), white = vec3(1.0, 0.98, 0.925);
      if (light < 0.22) return dark;
      if (light < 0.42) return violet;
      if (light < 0.60) return bright;
      if (light < 0.76) return ember;
      return light < 0.92 ? gold : white;
  }
passes:
  - blend: None
    fragment: |
      void main() {
          vec2 place = (floor(v_uv * 640.0) + 0.5) / 640.0 - 0.5;
          float broken = clamp(-_Displacement / 100.0, 0.0, 1.0);
          float far = length(place) + 0.002;
          float angle = atan(place.y, place.x) / 6.2831853 + 0.5;
          float depth = 0.12 / far + _Time.y * 0.9;
          float turn = angle + 0.05 * depth + _Displacement * (broken > 0.0 ? 0.002 : 0.3) * sin(depth * 2.0);
          vec2 stone = vec2(floor(depth * 2.0), floor(fract(turn) * 24.0));
          float light = 0.12 + 0.2 * Random(stone) + 0.016 / far;
          float ring = fract(depth * 2.0), mark = fract(fract(turn) * 12.0);
          if (ring < 0.1) light -= 0.14;
          if (mark < 0.06 && fract(depth * 0.5) < 0.5) light += 0.26;
          if (Random(stone + 7.0) > 0.97) light += 0.3;
          vec2 splinter = vec2(floor(angle * 18.0), floor(far * 14.0));
          if (broken > Random(splinter) * 0.8 + far * 0.3) light = 0.0;
          fragColor = vec4(Ramp(light), 1.0);
      }
