#pragma once
#include "engine/Core.h"

// Has a stamped object stand a little aside of its cell.
class ObjectStampOptions : public Component {
public:
    Vector2 xPositionRange;  // the least and the most
    Vector2 yPositionRange;

    Vector3 GetPositionOffset() const;
};
