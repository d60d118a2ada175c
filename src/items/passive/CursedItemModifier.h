#pragma once
#include "engine/Core.h"

class StatModifier;

// Makes the passive item on the same object cursed. Of other pickups it changes only the name.
class CursedItemModifier : public Component {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void RecalculateOwnersStats();

    Ref<StatModifier> m_addedModifier;
};
