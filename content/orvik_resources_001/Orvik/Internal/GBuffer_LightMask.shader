# Lights reach only what the mask shows; elsewhere there is the light that falls on everything.
properties: {_MainTex: black, _LightMaskTex: white}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      uniform vec4 _AmbientLight;
      void main() {
          vec3 light = texture(_MainTex, v_uv).rgb;
          fragColor = vec4(mix(min(light, _AmbientLight.rgb), light, texture(_LightMaskTex, v_uv).r), 1.0);
      }
