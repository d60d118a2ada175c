# Portraits: light parts are a window into space, and the whole sways a little.
from: spk/BlendVertexColor
properties: {_ZodovTex: black, _WaveIntensity: 0.1, _ColorIntensity: 0.015}
passes:
  - depthTest: Always
    fragment: |
      void main() {
          vec2 place = v_uv + vec2(sin(v_uv.y * 40.0 + _Time.y * 3.0) * _WaveIntensity * 0.01, 0.0);
          vec4 c = Picture(place);
          c.r = Picture(place + vec2(_ColorIntensity * 0.1, 0.0)).r;
          vec3 space = texture(_ZodovTex, v_uv * 2.0 + _Time.x * vec2(0.3, 0.1)).rgb;
          fragColor = vec4(mix(c.rgb, space + c.rgb * 0.3, smoothstep(0.05, 0.35, Luminance(c.rgb))), c.a);
      }
