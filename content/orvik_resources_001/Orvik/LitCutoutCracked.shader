# Hide that chars, and cracks through which it glows. The cracks' texture lies over the whole sprite; its alpha falls off
# to their sides, so that amounts above 1 make them ever wider.
from: Orvik/LitCutoutUber
properties: {_CracksTex: clear, _CharAmount: 0, _CrackAmount: 0, _CrackBaseColor: [1, 0.45, 0.2, 1]}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          if (fragColor.a < 0.5) discard;
          fragColor.a = 1.0;
          // What is alive inside, of a light violet, neither chars nor cracks.
          bool isAlive = min(fragColor.r, fragColor.b) > 0.55 && min(fragColor.r, fragColor.b) - fragColor.g > 0.12;
          if (isAlive && _CrackAmount <= 1.0) return;
          float charred = clamp(_CharAmount, 0.0, 1.0) * (1.0 - _OverrideColor.a);
          vec3 coal = vec3(0.13, 0.09, 0.14) + 0.34 * Luminance(fragColor.rgb) * vec3(1.0, 0.8, 0.9);
          fragColor.rgb = mix(fragColor.rgb, coal, charred);
          float crack = texture(_CracksTex, v_uv2).a;
          float needed = _CrackAmount > 1.0 ? 0.5 / _CrackAmount : 1.0 - 0.5 * _CrackAmount;
          if (_CrackAmount > 0.0 && crack > needed) {
              float heat = clamp((crack - needed) / (1.0 - needed) * 1.6, 0.0, 1.0);
              fragColor.rgb = mix(_CrackBaseColor.rgb, vec3(1.0, 0.95, 0.75), step(0.55, heat));
          }
      }
