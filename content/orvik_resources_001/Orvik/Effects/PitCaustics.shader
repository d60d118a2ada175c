# Fire that lies deep in a pit and throws its light up in ripples. A higher power leaves less of them.
from: spk/BlendVertexColor
queue: 2470
properties: {_LightCausticPower: 4, _ValueMaximum: 50, _ValueMinimum: 0}
passes:
  - blend: Add
    fragment: |
      float Ripple(vec2 place, float time) {
          vec2 bent = place + vec2(sin(place.y * 1.3 + time), cos(place.x * 1.1 - time * 0.8)) * 0.9;
          return 1.0 - abs(sin(bent.x * 0.8 + time * 0.3) * 0.5 + sin(bent.y * 1.1 - time * 0.2) * 0.5);
      }
      void main() {
          vec2 place = floor(v_world.xy * 16.0) / 16.0;
          float ripple = Ripple(place, _Time.y * 0.6) * 0.6 + Ripple(place.yx * 1.7, _Time.y * 0.45) * 0.4;
          float light = max(pow(ripple, _LightCausticPower) - _ValueMinimum, 0.0) * 50.0 / _ValueMaximum;
          fragColor = vec4(vec3(0.2, 0.07, 0.06) * floor(light * 5.0) / 5.0, 1.0);
      }
