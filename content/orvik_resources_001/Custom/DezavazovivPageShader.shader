# A page whose edges bend while it is turned: each edge is a curve of four heights.
properties:
  _MainTex: white
  _TopBezier: [0, 0, 0, 0]
  _LeftBezier: [0, 0, 0, 0]
  _BottomBezier: [1, 1, 1, 1]
  _RightBezier: [1, 1, 1, 1]
passes:
  - depthTest: Always
    fragment: |
      float Curve(vec4 heights, float t) {
          float s = 1.0 - t;
          return dot(heights, vec4(s * s * s, 3.0 * s * s * t, 3.0 * s * t * t, t * t * t));
      }
      void main() {
          float left = Curve(_LeftBezier, 1.0 - v_uv.y), right = Curve(_RightBezier, 1.0 - v_uv.y);
          float top = Curve(_TopBezier, v_uv.x), bottom = Curve(_BottomBezier, v_uv.x);
          vec2 place = vec2((v_uv.x - left) / (right - left), 1.0 - (1.0 - v_uv.y - top) / (bottom - top));
          if (place != clamp(place, 0.0, 1.0)) discard;
          fragColor = texture(_MainTex, place) * v_color;
      }
