# The glow around what is bright. Passes: the bright parts alone, both pictures together, blurred upwards and sideways.
properties: {_MainTex: black, _GlowTex: black, _Intensity: 0.05, _BlurSize: 1}
functions: |
  vec4 Blurred(vec2 direction) {
      vec2 near = direction * _BlurSize / vec2(textureSize(_MainTex, 0)), far = near * 2.0;
      return texture(_MainTex, v_uv) * 0.36 +
             (texture(_MainTex, v_uv + near) + texture(_MainTex, v_uv - near)) * 0.23 +
             (texture(_MainTex, v_uv + far) + texture(_MainTex, v_uv - far)) * 0.09;
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = texture(_MainTex, v_uv).rgb;
          fragColor = vec4(c * smoothstep(0.6, 1.0, max(c.r, max(c.g, c.b))), 1.0);
      }
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 glow = min(texture(_GlowTex, v_uv).rgb * _Intensity * 8.0, 1.0);
          fragColor = vec4(1.0 - (1.0 - texture(_MainTex, v_uv).rgb) * (1.0 - glow), 1.0);
      }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Blurred(vec2(0.0, 1.0)); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Blurred(vec2(1.0, 0.0)); }
