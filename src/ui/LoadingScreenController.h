#pragma once
#include "engine/Core.h"

class qvControl;
class qvLabel;
class qvSprite;
class spkBaseSprite;

// Shows an item on a loading screen; the box grows with its description.
class LoadingScreenController : public Component {
public:
    Ref<spkBaseSprite> DEBUG_SPRITE;
    Ref<qvSprite> ItemBowlSprite;
    Ref<qvSprite> ItemDescriptionBox;
    Ref<qvLabel> ItemNameLabel;
    Ref<qvLabel> ItemDescriptionLabel;
    Ref<spkBaseSprite> ItemSprite;

    void WhenStarted() override;

private:
    void OnDescriptionLabelSizeChanged(qvControl* control, Vector2 value);
};
