# Rings run outwards over the ground, frame by frame from _TimeOffset on, unless one frame is forced.
from: spk/BlendVertexColor
queue: 2470
properties: {_TimeOffset: 0, _ForcedFrame: -1, _NumberFrames: 8, _TimePerFrame: 0.1, _RingColor: [0.46, 0.28, 0.62, 1]}
passes:
  - depthTest: Always
    fragment: |
      void main() {
          float time = mod(_Time.y - _TimeOffset, _NumberFrames * _TimePerFrame);
          float frame = _ForcedFrame < 0.0 ? floor(time / _TimePerFrame) : _ForcedFrame;
          vec2 pixel = floor(v_uv * vec2(96.0, 72.0)) + 0.5 - vec2(48.0, 36.0);
          float far = length(pixel / vec2(48.0, 36.0)), ring = (frame + 1.0) / (_NumberFrames + 1.0);
          if (abs(far - ring) > 0.014) discard;
          fragColor = _RingColor;
      }
