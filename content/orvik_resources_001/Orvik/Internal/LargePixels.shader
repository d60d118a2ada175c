# Begins the shaders that enlarge the game's pixels.
properties: {_MainTex: black}
functions: |
  // All pixels come out equally large, by whatever number they grow: only where two meet within one of the target's
  // are they mixed.
  vec4 LargePixels(vec2 place) {
      ivec2 last = textureSize(_MainTex, 0) - 1;
      vec2 at = place * vec2(last + 1) - 0.5;
      ivec2 low = ivec2(floor(at)), high = min(low + 1, last);
      low = max(low, 0);
      vec2 share = clamp((fract(at) - 0.5) / max(fwidth(at), 0.001) + 0.5, 0.0, 1.0);
      return mix(mix(texelFetch(_MainTex, low, 0), texelFetch(_MainTex, ivec2(high.x, low.y), 0), share.x),
                 mix(texelFetch(_MainTex, ivec2(low.x, high.y), 0), texelFetch(_MainTex, high, 0), share.x), share.y);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = LargePixels(v_uv); }
