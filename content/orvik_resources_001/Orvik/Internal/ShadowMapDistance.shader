# From a picture of what stands around a light, which is in its middle, to one of the shadows. The first pass finds for
# each direction, from left to right in the target, how far the light comes; distances are shares of half the picture. The
# other two show where it gets: with hard edges, and with soft ones.
properties: {_MainTex: clear, _MinLuminance: 0.01, _ShadowOffset: 0.001, _Resolution: 256, _LightRadius: 10}
functions: |
  const float kTurn = 6.28318531;

  float Reach(vec2 way, float turn) {
      float direction = fract(atan(way.y, way.x) / kTurn + turn);
      return texture(_MainTex, vec2(direction, 0.5)).r;
  }
  // Behind the nearest thing, which is itself in the light.
  float Lit(vec2 way, float turn) { return step(length(way), Reach(way, turn) + _ShadowOffset + 0.5 / _LightRadius); }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 direction = vec2(cos(v_uv.x * kTurn), sin(v_uv.x * kTurn));
          float steps = _Resolution * 0.5, found = 1.0;
          for (float i = 2.0; i < steps; ++i) {
              vec4 c = texture(_MainTex, 0.5 + direction * (i / steps) * 0.5);
              if (dot(c.rgb, vec3(0.299, 0.587, 0.114)) * c.a <= _MinLuminance) continue;
              found = i / steps;
              break;
          }
          fragColor = vec4(found, 0.0, 0.0, 1.0);
      }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(vec3(Lit(v_uv * 2.0 - 1.0, 0.0)), 1.0); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 way = v_uv * 2.0 - 1.0;
          float lit = 0.0;
          for (float i = -3.0; i <= 3.0; ++i) lit += Lit(way, i * 0.0015 * length(way) * 4.0);
          fragColor = vec4(vec3(lit / 7.0), 1.0);
      }
