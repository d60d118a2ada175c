# Jammed: black and red, brighter towards the top of the picture.
from: Orvik/LitCutoutUber
properties: {_PhantomGradientScale: 0.75, _PhantomContrastPower: 1.3, _ApplyFade: 1}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          vec2 pixel = floor(v_uv * vec2(textureSize(_MainTex, 0)));
          float resistance = fract(sin(dot(pixel, vec2(12.9898, 78.233))) * 43758.5453);
          if (c.a < 0.5 || resistance < _BurnAmount) discard;
          float light = pow(Luminance(c.rgb), _PhantomContrastPower);
          float wave = 0.5 + 0.5 * sin(v_world.y * 2.0 - _Time.y * 2.0);
          float height = mix(1.0, 0.4 + 0.6 * wave, _ApplyFade * _PhantomGradientScale);
          vec3 phantom = vec3(light * height * 1.2, light * 0.1, light * 0.15);
          float glow = step(resistance, _BurnAmount + 0.1) * step(0.001, _BurnAmount);
          phantom = mix(phantom, _OverrideColor.rgb, _OverrideColor.a);
          fragColor = vec4(mix(phantom, vec3(1.0, 0.5, 0.1), glow), 1.0);
      }
