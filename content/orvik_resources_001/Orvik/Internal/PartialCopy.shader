# A part of the world's picture, from the lower left corner (x, y) to the upper right one (z, w), on the whole screen. The
# second pass is for the area of him whom the view follows, who stands between the pixels of the others: the second picture
# shows where he was drawn, and he is shown so many pixels aside of there.
from: Orvik/Internal/LargePixels
keywords: [EVEN_PIXELS]
properties: {_UVRange: [0, 0, 1, 1], _PixelGrowth: [1, 1, 0, 0], _PictureSize: [1, 1, 1, 1], _FollowedTex: clear, _FollowedShift: [0, 0, 0, 0]}
functions: |
  // The same as LargePixels with a single reading, for a picture that is filtered evenly: it is the only work that is done
  // for each of the screen's pixels. The picture's size in pixels, its inverse, and how much they grow are given. Where all
  // grow alike, none of the screen's lies between two.
  vec4 Seen() {
      vec2 at = mix(_UVRange.xy, _UVRange.zw, v_uv) * _PictureSize.xy;
  #ifdef EVEN_PIXELS
      return texelFetch(_MainTex, ivec2(at), 0);
  #endif
      vec2 seam = floor(at + 0.5);
      return texture(_MainTex, (seam + clamp((at - seam) * _PixelGrowth.xy, -0.5, 0.5)) * _PictureSize.zw);
  }
  bool IsFollowed(ivec2 place) { return texelFetch(_FollowedTex, place, 0).a > 0.1; }
  vec4 Followed(ivec2 place) { return IsFollowed(place) ? vec4(Pixel(place).rgb, 1.0) : vec4(0.0); }
  // For what he leaves free and was never drawn stands the pixel beside it.
  vec4 Behind(ivec2 place) {
      if (!IsFollowed(place)) return Pixel(place);
      ivec2 way = ivec2(sign(_FollowedShift.xy));
      ivec2 aside = place - ivec2(way.x, 0);
      return Pixel(IsFollowed(aside) ? place - ivec2(0, way.y) : aside);
  }
  vec2 InWorld() { return mix(_UVRange.xy, _UVRange.zw, v_uv); }
  vec4 SeenAroundFollowed() {
      vec2 place = InWorld();
      Corners c = CornersAt(place), f = CornersAt(place - _FollowedShift.xy / vec2(textureSize(_MainTex, 0)));
      vec4 behind = Mixed(Behind(c.low), Behind(ivec2(c.high.x, c.low.y)), Behind(ivec2(c.low.x, c.high.y)), Behind(c.high), c.share);
      vec4 followed = Mixed(Followed(f.low), Followed(ivec2(f.high.x, f.low.y)), Followed(ivec2(f.low.x, f.high.y)), Followed(f.high), f.share);
      return vec4(behind.rgb * (1.0 - followed.a) + followed.rgb, 1.0);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Seen(); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = SeenAroundFollowed(); }
