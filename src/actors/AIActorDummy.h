#pragma once
#include "actors/AIActor.h"

// A template that stands for another one, which is spawned in its place.
class AIActorDummy : public AIActor {
public:
    bool isInBossTab = false;
    Ref<GameObject> realPrefab;

    bool InBossDezavazovivTab() const override { return isInBossTab; }
};
