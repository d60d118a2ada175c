#pragma once
#include "app/UIWindowId.h"
#include "engine/scene/Component.h"

class Material;

// Opens and closes the windows of the online layer.
class UIComponent : public Component {
public:
    void CloseWindow(UIWindowId uiWindowId);
    // Whether a window lies over the game.
    bool HasPopWindowOpened() const;

    // For images that are greyed out; the second one also keeps to masks.
    Material* GetUIGreyMaterial() const;
    Material* GetOtherUIGreyMaterial() const;
};
