# Light, hidden rooms and the dark edge of the picture.
from: Orvik/Internal/PartialCopy
properties:
  _GBuffer: white
  _OcclusionMap: white
  _OcclusionUV: [0, 0, 1, 1]
  _OcclusionFallbackColor: [0, 0, 0, 0]
  _TextureOcclusionTex: clear
  _VignettePower: 0
  _VignetteColor: [0, 0, 0, 1]
functions: |
  // Many lamps together don't burn out the colours.
  vec3 Lit() {
      vec3 light = texture(_GBuffer, v_uv).rgb;
      float most = max(max(light.r, light.g), max(light.b, 1.0));
      return Seen().rgb * light * ((1.5 - 0.5 * exp(1.0 - most)) / most);
  }

  // Red covers a room, alpha tells how bright a cell is.
  vec3 Occluded(vec3 c) {
      vec4 cell = texture(_OcclusionMap, mix(_OcclusionUV.xy, _OcclusionUV.zw, v_uv));
      vec4 cover = texture(_TextureOcclusionTex, v_uv);
      vec3 hidden = mix(_OcclusionFallbackColor.rgb, cover.rgb, cover.a);
      return mix(hidden, c, cell.a * (1.0 - cell.r));
  }

  vec3 Edged(vec3 c) {
      float toEdge = length(v_uv - 0.5) * 1.41421356;
      return mix(c, _VignetteColor.rgb, clamp(pow(toEdge, 3.0) * _VignettePower, 0.0, 1.0));
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(Edged(Occluded(Lit())), 1.0); }
