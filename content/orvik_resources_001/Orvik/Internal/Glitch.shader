# Now and then, rows of the picture jump aside and its colours part.
from: Orvik/LitCutoutUber
properties: {_GlitchInterval: 0.1, _DispProbability: 0.4, _DispIntensity: 0.01, _ColorProbability: 0.4, _ColorIntensity: 0.04}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      float Chance(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }
      void main() {
          float moment = floor(_Time.y / max(_GlitchInterval, 0.001));
          float row = floor(v_world.y * 4.0);
          float jumps = step(Chance(vec2(moment, row)), _DispProbability);
          vec2 place = v_uv + vec2((Chance(vec2(row, moment)) - 0.5) * 2.0 * _DispIntensity * jumps, 0.0);
          vec2 apart = vec2(_ColorIntensity * 0.1 * step(Chance(vec2(moment, 7.0)), _ColorProbability), 0.0);
          vec4 c = Sprite(place);
          c.r = mix(c.r, texture(_MainTex, place + apart).r, step(0.5, texture(_MainTex, place + apart).a));
          c.b = mix(c.b, texture(_MainTex, place - apart).b, step(0.5, texture(_MainTex, place - apart).a));
          if (c.a < 0.5) discard;
          fragColor = vec4(c.rgb, 1.0);
      }
