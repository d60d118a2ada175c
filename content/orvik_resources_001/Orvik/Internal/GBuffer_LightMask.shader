# Lights reach only what the mask shows, by its red; elsewhere there is the light that falls on everything. What shines by
# itself, by its green, is never dark.
properties: {_MainTex: black, _LightMaskTex: white}
functions: |
  uniform vec4 _AmbientLight;
  vec4 Masked(vec2 place) {
      vec3 light = texture(_MainTex, v_uv).rgb;
      vec4 mask = texture(_LightMaskTex, place);
      return vec4(max(mix(min(light, _AmbientLight.rgb), light, mask.r), mask.g), 1.0);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Masked(v_uv); }
