# Appears behind a line of fire that goes from its upper right corner to the lower left one as the fade falls from 1.55
# to 0.35, and glows for a while.
from: Orvik/StoryPicture
properties:
  _RadialFade: 2
  _Emission: 0
  _UVMinMax: [0, 0, 1, 1]  # the lower left and the upper right corner in the texture
passes:
  - fragment: |
      void main() {
          vec2 place = (v_uv - _UVMinMax.xy) / (_UVMinMax.zw - _UVMinMax.xy);
          float behind = (1.55 - _RadialFade) / 1.2 - (2.0 - place.x - place.y) / 2.0;
          float heat = clamp(_Emission * 0.1 * (1.0 - behind), 0.0, 1.0);
          fragColor = Sprite(v_uv);
          fragColor.rgb = mix(fragColor.rgb, vec3(1.0, 0.82, 0.4), heat);
          fragColor.a *= _AlphaMod * step(0.0, behind);
      }
