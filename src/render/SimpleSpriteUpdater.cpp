#include "core/OrvikBehaviour.h"
#include "render/spkBaseSprite.h"

// Puts its sprite at the right depth once.
class SimpleSpriteUpdater : public OrvikBehaviour {
public:
    void WhenStarted() override;
};

CLASS(SimpleSpriteUpdater, OrvikBehaviour);

void SimpleSpriteUpdater::WhenStarted() {
    if (sprite()) sprite()->UpdateZDepth();
}
