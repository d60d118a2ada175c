# For images that are switched off.
properties: {_MainTex: white, _Color: [1, 1, 1, 1]}
passes:
  - fragment: |
      void main() {
        vec4 color = texture(_MainTex, v_uv) * v_color * _Color;
        fragColor = vec4(vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), color.a);
      }
