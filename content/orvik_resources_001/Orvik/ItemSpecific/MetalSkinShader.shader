# Polished metal: the picture's light and shade in grey, with a band of light that runs over it.
from: Orvik/PlayerShader
passes:
  - depthWrite: true
    stencilAction: Replace
    stencilValue: _StencilVal
    fragment: |
      void main() {
          vec4 c = Player();
          float band = pow(0.5 + 0.5 * sin((v_world.x + v_world.y) * 4.0 - _Time.y * 5.0), 12.0);
          vec3 metal = mix(vec3(0.2, 0.22, 0.27), vec3(0.9, 0.93, 1.0), smoothstep(0.0, 0.8, Luminance(c.rgb)));
          fragColor = vec4(metal + band * 0.6, c.a);
      }
