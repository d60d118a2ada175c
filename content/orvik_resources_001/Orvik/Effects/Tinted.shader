# In the colour of its material, lighter by a part. The override colour is a tint, too.
from: spk/BlendVertexColorUnlitTilted
properties: {_TintColor: [1, 1, 1, 1], _Tints: 1, _OverrideColor: [1, 1, 1, 1], _Lightness: 0}
passes:
  - fragment: |
      void main() { fragColor = Sprite(v_uv) * vec4(mix(_TintColor.rgb, vec3(1.0), _Lightness), _TintColor.a); }
