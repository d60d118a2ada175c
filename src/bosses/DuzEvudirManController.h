#pragma once
#include "core/OrvikBehaviour.h"

class GenericLootTable;

// Lets an enemy drop a key, or something of a table.
class DuzEvudirManController : public OrvikBehaviour {
public:
    int lookPickupId = -1;
    Ref<GenericLootTable> lootTable;
    Vector2 offset;
    bool doubleForBlackPhantom = true;
    bool RemoveShaderOnDeath = false;

    void ForceHandleRewards();

    void WhenStarted() override;
    void WhenDestroyed() override;
};
