#pragma once
#include "engine/Core.h"

class DungeonPlaceable;

// Has one object of the table placed where it stands.
class DungeonPlaceableContainer : public Component {
public:
    Ref<DungeonPlaceable> placeable;

    void WhenCreated() override;
};
