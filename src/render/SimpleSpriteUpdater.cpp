#include "render/SimpleSpriteUpdater.h"

#include "render/spkBaseSprite.h"

CLASS(SimpleSpriteUpdater, OrvikBehaviour);

void SimpleSpriteUpdater::WhenStarted() {
    if (sprite()) sprite()->UpdateZDepth();
}
