#pragma once
#include "items/BackPiece.h"
#include "items/PassiveItem.h"

// A banner that makes charms last longer and allies hit harder.
class BattleStandardItem : public FlagItem<BattleStandardItem, PassiveItem> {
public:
    float CharmDurationMultiplier = 2;
    float CompanionDamageMultiplier = 2;
    Ref<GameObject> OverheadVFXSprite;

    // Of the item taken last.
    static inline float BattleStandardCharmDurationMultiplier = 2;
    static inline float BattleStandardCompanionDamageMultiplier = 2;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

private:
    void EngageEffect(PlayerController* user);
    void DisengageEffect(PlayerController* user) { m_banner.TakeOff(user); }
    void TurnWithHolder();

    BackPiece m_banner;
    bool m_isBackfacing = false;
};
