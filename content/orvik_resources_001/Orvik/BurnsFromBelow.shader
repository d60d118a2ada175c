# Is gone up to a share of its height, and glows there.
from: Orvik/LitSpkCustomFalloffTiltedCutout
properties: {_Threshold: 0, _PixelHeight: 32}
passes:
  - fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          vec2 pixel = floor(v_uv * vec2(textureSize(_MainTex, 0)));
          float height = mod(pixel.y, _PixelHeight) / _PixelHeight + fract(sin(pixel.x * 12.9898) * 43758.5453) * 0.12;
          if (fragColor.a < 0.5 || height < _Threshold * 1.15) discard;
          float glow = step(height, _Threshold * 1.15 + 0.12) * step(0.001, _Threshold);
          fragColor = vec4(mix(fragColor.rgb, vec3(1.0, 0.5, 0.1), glow), 1.0);
      }
