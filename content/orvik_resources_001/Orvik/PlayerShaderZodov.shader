# The silhouette as a window into space, which stays in its place while the player moves.
from: Orvik/PlayerShader
properties: {_ZodovTex: black, _ZodovColor: [1, 1, 1, 1], _LuminanceCutoff: 0}
passes:
  - depthWrite: true
    stencilAction: Replace
    stencilValue: _StencilVal
    fragment: |
      void main() {
          vec4 c = Player();
          vec3 space = texture(_ZodovTex, v_world.xy / 8.0 + _Time.x * vec2(0.3, 0.1)).rgb * _ZodovColor.rgb;
          float isDark = 1.0 - smoothstep(0.05, 0.35, Luminance(c.rgb));
          fragColor = vec4(mix(space + c.rgb * 0.25, c.rgb * 0.3, isDark), c.a);
      }
