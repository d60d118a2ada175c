# Shows what lies within the rectangle that the main texture's scale and offset give: positions relative to the object,
# times the scale, plus the offset, are within -1 to 1. A scale of 0 shows everything.
from: Lantern Work/Default UI Shader
isInObjectSpace: true
properties: {_MainTexScaleOffset: [0, 0, 0, 0]}
functions: |
  vec4 Clipped() {
      vec2 place = abs(v_position.xy * _MainTexScaleOffset.xy + _MainTexScaleOffset.zw);
      if (_MainTexScaleOffset.x != 0.0 && max(place.x, place.y) > 1.0) discard;
      return Sprite(v_uv);
  }
passes:
  - depthTest: Always
    fragment: |
      void main() { fragColor = Clipped(); }
