/*
 * Registers ScarfAttachmentDoer as a Component, naming its settings for width, length, offsets,
 * speed, material and wave.
 */
#include "world/ScarfAttachmentDoer.h"

CLASS(ScarfAttachmentDoer, Component, StartWidth, EndWidth, AnimationSpeed, ScarfLength, AngleLerpSpeed, ForwardZOffset,
      BackwardZOffset, MinOffset, MaxOffset, CatchUpScale, ScarfMaterial, SinSpeed, AmplitudeMod, WavelengthMod);

void ScarfAttachmentDoer::Initialize(GameActor* target) { NotBuiltYet(); }
