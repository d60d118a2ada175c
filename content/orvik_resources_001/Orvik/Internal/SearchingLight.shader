# A beam from the light's origin to a disc with hard edges.
from: Orvik/Internal/GBuffer_LightRenderer_Fast
properties: {_LightOrigin: [0, 0, 0, 0]}
passes:
  - blend: Add
    depthTest: Always
    fragment: |
      void main() {
          vec2 way = Way(), toOrigin = _LightOrigin.xy - _LightPos.xy;
          float radius = (_LightRadius - 1.25) * 0.5, strength = min(1.0, _LightIntensity / 92.0);
          float disc = step(length(way), radius);
          float along = clamp(dot(way, toOrigin) / max(dot(toOrigin, toOrigin), 0.01), 0.0, 1.0);
          float beam = step(length(way - toOrigin * along), mix(radius, 0.3, along)) * 0.25;
          fragColor = vec4(mix(_LightColor.rgb, vec3(1.0), 0.6) * max(disc * 1.6, beam * 1.6) * strength, 0.0);
      }
