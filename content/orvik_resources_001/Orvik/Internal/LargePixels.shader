# Begins the shaders that enlarge the game's pixels.
properties: {_MainTex: black}
functions: |
  // Around a place in the picture: the four nearest pixels, from the lower left to the upper right one, and how much of
  // the upper and right ones is to be seen. All pixels come out equally large, by whatever number they grow: only where
  // two meet within one of the target's are they mixed.
  struct Corners { ivec2 low, high; vec2 share; };
  Corners CornersAt(vec2 place) {
      ivec2 last = textureSize(_MainTex, 0) - 1;
      vec2 at = place * vec2(last + 1) - 0.5;
      ivec2 low = ivec2(floor(at));
      vec2 share = clamp((fract(at) - 0.5) / max(fwidth(at), 0.001) + 0.5, 0.0, 1.0);
      return Corners(clamp(low, ivec2(0), last), clamp(low + 1, ivec2(0), last), share);
  }
  vec4 Mixed(vec4 lowerLeft, vec4 lowerRight, vec4 upperLeft, vec4 upperRight, vec2 share) {
      return mix(mix(lowerLeft, lowerRight, share.x), mix(upperLeft, upperRight, share.x), share.y);
  }
  vec4 Pixel(ivec2 place) { return texelFetch(_MainTex, place, 0); }
  vec4 LargePixels(Corners c) {
      return Mixed(Pixel(c.low), Pixel(ivec2(c.high.x, c.low.y)), Pixel(ivec2(c.low.x, c.high.y)), Pixel(c.high), c.share);
  }
  vec4 LargePixels(vec2 place) { return LargePixels(CornersAt(place)); }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = LargePixels(v_uv); }
