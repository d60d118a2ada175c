#pragma once
#include "engine/Core.h"

// What a floor must not have twice, among the rooms that are added to its plan.
struct RuntimeInjectionFlags {
    bool ShopAnnexed = false;
    bool CastleFireplace = false;

    void Clear() { *this = {}; }
    // Takes over what the other has. True when a fireplace came in that way.
    bool Merge(const RuntimeInjectionFlags& flags);
    // Whether the two have nothing in common.
    bool IsValid(const RuntimeInjectionFlags& other) const {
        return !(ShopAnnexed && other.ShopAnnexed) && !(CastleFireplace && other.CastleFireplace);
    }
};
