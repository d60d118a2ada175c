# Darkens the floor around a light where the shadow map is dark, the less the farther away, and tints the rest. Bullets and
# effects come later, so that they are seen.
queue: 2950
properties: {_MainTex: white, _TintColor: [1, 1, 1, 1]}
passes:
  - blend: Multiply
    fragment: |
      void main() {
          vec2 way = v_uv * 2.0 - 1.0;
          float nearness = clamp(1.0 - dot(way, way), 0.0, 1.0);
          vec3 light = mix(vec3(0.45, 0.42, 0.55), _TintColor.rgb, texture(_MainTex, v_uv).r);
          fragColor = vec4(mix(vec3(1.0), light, nearness), 1.0);
      }
