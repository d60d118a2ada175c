#include "render/spkSpriteAttachPoint.h"

#include "render/spkBaseSprite.h"

CLASS(spkSpriteAttachPoint, Component, sprite, attachPoints, deactivateUnusedAttachPoints,
      disableEmissionOnUnusedParticleSystems, ignorePosition, ignoreScale, ignoreRotation, centerUnusedAttachPoints);

Transform* spkSpriteAttachPoint::GetAttachPointByName(const std::string& name) { return NotBuiltYet(); }
void spkSpriteAttachPoint::ForceAddAttachPoint(const std::string& name) { NotBuiltYet(); }
