#pragma once
#include "engine/Core.h"

// The button that gives the item to the other player when it is held long enough.
class ShareItem : public Component {
public:
    bool IsNeedShare = false;  // it was
};
