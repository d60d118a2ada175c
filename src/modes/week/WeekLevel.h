#pragma once
#include "modes/week/WeekChallengeService.h"

class ChallengeLayerInfo;
enum class DifficultyAddType : int;

// Rules that hold on all levels of the weekly challenge, each by its own measure; otherwise as WeekRule.
struct WeekLevel {
    static bool Holds();
    static float Added(DifficultyAddType type) {
        return WeekChallengeService::Instnace()->GetTypeCurrentLayerAddData(type);
    }
    // Null for a level that has none.
    static const ChallengeLayerInfo* Info() {
        return WeekChallengeService::Instnace()->GetChallengeDataChallengeLayerInfo();
    }
};
