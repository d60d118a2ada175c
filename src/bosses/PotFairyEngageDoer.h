#pragma once
#include "actors/CustomEngageDoer.h"

// A fairy that hides in a pot.
class PotFairyEngageDoer : public CustomEngageDoer {
public:
    static inline bool InstantSpawn = false;  // new ones come out at once, and of no pot

    std::vector<Ref<GameObject>> PotPrefabs;

    void StartIntro() override;
    bool IsFinished() const override;

    void WhenCreated() override;
    void EachFrame() override;
};
