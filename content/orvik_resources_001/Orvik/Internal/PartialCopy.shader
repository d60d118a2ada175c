# A part of the world's picture, from the lower left corner (x, y) to the upper right one (z, w). Who is followed by the
# view stands between the pixels of the others: within an area the second picture shows where he was drawn, and he is
# shown so many pixels aside of there.
from: Orvik/Internal/LargePixels
properties: {_UVRange: [0, 0, 1, 1], _FollowedTex: clear, _FollowedArea: [0, 0, 0, 0], _FollowedShift: [0, 0, 0, 0]}
functions: |
  bool IsFollowed(ivec2 place) { return texelFetch(_FollowedTex, place, 0).a > 0.1; }
  vec4 Followed(ivec2 place) { return IsFollowed(place) ? vec4(Pixel(place).rgb, 1.0) : vec4(0.0); }
  // For what he leaves free and was never drawn stands the pixel beside it.
  vec4 Behind(ivec2 place) {
      if (!IsFollowed(place)) return Pixel(place);
      ivec2 way = ivec2(sign(_FollowedShift.xy));
      ivec2 aside = place - ivec2(way.x, 0);
      return Pixel(IsFollowed(aside) ? place - ivec2(0, way.y) : aside);
  }
  vec4 Seen() {
      vec2 place = mix(_UVRange.xy, _UVRange.zw, v_uv);
      Corners c = CornersAt(place), f = CornersAt(place - _FollowedShift.xy / vec2(textureSize(_MainTex, 0)));
      vec2 inside = step(_FollowedArea.xy, place) * step(place, _FollowedArea.zw);
      if (inside.x * inside.y == 0.0) return LargePixels(c);
      vec4 behind = Mixed(Behind(c.low), Behind(ivec2(c.high.x, c.low.y)), Behind(ivec2(c.low.x, c.high.y)), Behind(c.high), c.share);
      vec4 followed = Mixed(Followed(f.low), Followed(ivec2(f.high.x, f.low.y)), Followed(ivec2(f.low.x, f.high.y)), Followed(f.high), f.share);
      return vec4(behind.rgb * (1.0 - followed.a) + followed.rgb, 1.0);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Seen(); }
