# One colour over everything.
queue: 4000
properties: {_Color: [0, 0, 0, 0]}
passes:
  - depthTest: Always
    fragment: |
      void main() { fragColor = _Color; }
