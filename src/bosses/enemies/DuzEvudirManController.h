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

    // Drops it now.
    void ForceHandleRewards() { OnHandleRewards(); }

    void WhenStarted() override;

private:
    void OnPreDeath(Vector2 dir);
    void OnHandleRewards();
    bool HasKey() const;
    Vector3 DropPosition() const;
    GameObject* GetReward() const;

    bool m_cachedIsBlackPhantom = false;  // when it began to die
};
