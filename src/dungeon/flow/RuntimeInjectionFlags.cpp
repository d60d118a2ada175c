#include "dungeon/flow/RuntimeInjectionFlags.h"

RECORD(RuntimeInjectionFlags, ShopAnnexed, CastleFireplace);

bool RuntimeInjectionFlags::Merge(const RuntimeInjectionFlags& flags) {
    bool isNewFireplace = flags.CastleFireplace && !CastleFireplace;
    ShopAnnexed |= flags.ShopAnnexed;
    CastleFireplace |= flags.CastleFireplace;
    return isNewFireplace;
}
