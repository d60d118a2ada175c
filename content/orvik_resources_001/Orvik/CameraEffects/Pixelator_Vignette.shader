# Light and hidden rooms, on the world's own pixels; a part of them is on the screen, from the lower left corner (x, y) to
# the upper right one (z, w). Also begins the shaders that darken the picture's edge.
from: Orvik/Internal/PartialCopy
properties:
  _GBuffer: white
  _LightMaskTex: white
  _OcclusionMap: white
  _OcclusionUV: [0, 0, 1, 1]
  _OcclusionFallbackColor: [0, 0, 0, 0]
  _TextureOcclusionTex: clear
  _VignettePower: 0
  _VignetteColor: [0, 0, 0, 1]
functions: |
  vec2 OnScreen() { return (v_uv - _UVRange.xy) / (_UVRange.zw - _UVRange.xy); }

  // Lamps reach only what the mask shows, by its red; elsewhere there is the light that falls on everything. What shines
  // by itself, by its green, is never dark.
  uniform vec4 _AmbientLight;
  vec3 Light() {
      vec3 light = texture(_GBuffer, OnScreen()).rgb;
      vec4 mask = texture(_LightMaskTex, v_uv);
      return max(mix(min(light, _AmbientLight.rgb), light, mask.r), mask.g);
  }

  // Many lamps together don't burn out the colours.
  vec3 Lit() {
      vec3 light = Light();
      float most = max(max(light.r, light.g), max(light.b, 1.0));
      return texture(_MainTex, v_uv).rgb * light * ((1.5 - 0.5 * exp(1.0 - most)) / most);
  }

  // Red covers a room, alpha tells how bright a cell is.
  vec3 Occluded(vec3 c, vec3 hidden) {
      vec4 cell = texture(_OcclusionMap, mix(_OcclusionUV.xy, _OcclusionUV.zw, OnScreen()));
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
      void main() {
          vec4 cover = texture(_TextureOcclusionTex, OnScreen());
          fragColor = vec4(Occluded(Lit(), mix(_OcclusionFallbackColor.rgb, cover.rgb, cover.a)), 1.0);
      }
