# Lies on the floor, below whoever stands in it, as far as the light would reach.
isInObjectSpace: true
properties: {_Fade: 1}
passes:
  - vertex: |
      void main() {
          vec3 place = WorldPosition();
          v_position = position;
          gl_Position = engineViewProjection * vec4(place.xy, place.y + 1.0, 1.0);
      }
    fragment: |
      void main() { fragColor = vec4(0.0, 0.0, 0.0, 0.85 * _Fade * (1.0 - smoothstep(4.5, 7.5, length(v_position.xy)))); }
