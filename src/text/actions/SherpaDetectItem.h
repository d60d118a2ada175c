#pragma once
#include "text/actions/OrvikFsmStateAction.h"

class PickupObject;

ENUM(SherpaDetectItemDetectType, SPECIFIC_ITEM = 0, SOMETHING_EXPLOSIVE = 1, SOMETHING_GOOPY = 2, SOMETHING_FLYING = 3);

// Finds what the talking player could give to the guide of the shortcuts.
class SherpaDetectItem : public OrvikFsmStateAction {
public:
    using DetectType = SherpaDetectItemDetectType;

    DetectType detectType = DetectType::SPECIFIC_ITEM;
    ScriptInt pickupId;
    ScriptInt numToTake = 1;
    std::string SuccessEvent, FailEvent;

    std::vector<Ref<PickupObject>> AllValidTargets;  // the player's own

    void OnEnter() override;

private:
    void FindTargets();
    void FindExplosive();
    void FindGoopy();
    void FindFlying();
};
