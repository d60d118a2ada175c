# Adds one light to the buffer that it is drawn over; the second pass adds the light that falls on everything.
properties:
  _MainTex: black
  _CameraWS: [0, 0, 0, 0]
  _CameraOrthoSize: 8.4375
  _CameraOrthoSizeX: 15
  _LightPos: [0, 0, 0, 0]
  _LightColor: [1, 1, 1, 1]
  _LightRadius: 5
  _LightIntensity: 1
functions: |
  // From the light to this place, in units of the world.
  vec2 Way() { return _CameraWS.xy + (v_uv * 2.0 - 1.0) * vec2(_CameraOrthoSizeX, _CameraOrthoSize) - _LightPos.xy; }
  vec4 PointLight() {
      vec2 way = Way() / max(_LightRadius, 0.001);
      float nearness = clamp(1.0 - dot(way, way), 0.0, 1.0);
      return vec4(_LightColor.rgb * (_LightIntensity * 0.4 * nearness * nearness), 0.0);
  }
passes:
  - blend: Add
    depthTest: Always
    fragment: |
      void main() { fragColor = PointLight(); }
  - blend: Add
    depthTest: Always
    fragment: |
      uniform vec4 _AmbientLight;
      void main() { fragColor = vec4(_AmbientLight.rgb, 1.0); }
