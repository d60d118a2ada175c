# The glow around what is bright. Passes: the bright parts alone, both pictures together, blurred upwards and sideways, and
# the same for all of the glow at once. The picture may be one that is yet to be enlarged.
from: Orvik/Internal/PartialCopy
properties: {_GlowTex: black, _Intensity: 0.05, _BlurSize: 1}
functions: |
  vec3 Glowing(vec3 c, vec2 place) {
      vec3 glow = min(texture(_GlowTex, place).rgb * _Intensity * 8.0, 1.0);
      return 1.0 - (1.0 - c) * (1.0 - glow);
  }
  vec4 Blurred(vec2 direction) {
      vec2 near = direction * _BlurSize / vec2(textureSize(_MainTex, 0)), far = near * 2.0;
      return texture(_MainTex, v_uv) * 0.36 +
             (texture(_MainTex, v_uv + near) + texture(_MainTex, v_uv - near)) * 0.23 +
             (texture(_MainTex, v_uv + far) + texture(_MainTex, v_uv - far)) * 0.09;
  }
  // As Blurred would do with a size of 1 and then of 2. Each reading between two pixels mixes them as they weigh.
  vec4 Glow(vec2 direction) {
      vec2 step = direction / vec2(textureSize(_MainTex, 0)), a = step * 1.47606, b = step * 3.4191, c = step * 5.28125;
      return texture(_MainTex, v_uv) * 0.171 + (texture(_MainTex, v_uv + a) + texture(_MainTex, v_uv - a)) * 0.259 +
             (texture(_MainTex, v_uv + b) + texture(_MainTex, v_uv - b)) * 0.1267 +
             (texture(_MainTex, v_uv + c) + texture(_MainTex, v_uv - c)) * 0.0288;
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = Seen().rgb;
          fragColor = vec4(c * smoothstep(0.6, 1.0, max(c.r, max(c.g, c.b))), 1.0);
      }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(Glowing(texture(_MainTex, v_uv).rgb, v_uv), 1.0); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Blurred(vec2(0.0, 1.0)); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Blurred(vec2(1.0, 0.0)); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Glow(vec2(0.0, 1.0)); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Glow(vec2(1.0, 0.0)); }
