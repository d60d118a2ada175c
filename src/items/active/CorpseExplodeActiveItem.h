#pragma once
#include "items/active/PlayerItem.h"
#include "view/ScreenShakeSettings.h"

class ExplosionData;

// Blows up all corpses of the room. While somebody holds it, corpses are too valuable to be cleaned away: it counts
// among the flags of PassiveItem.
class CorpseExplodeActiveItem : public PlayerItem {
public:
    ScreenShakeSettings ScreenShake;  // when there was a corpse
    Ref<ExplosionData> CorpseExplosionData;
    Ref<GameObject> ShieldForCrisisStoneSynergy;  // left in the place of each corpse

    void Pickup(PlayerController* player) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void AfterCooldownApplied(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void ExplodeCorpse(PlayerController* user, Vector2 place);
    void FireBullet(Vector2 shootPoint, Vector2 direction);

    void StopCounting(PlayerController* owner);

    bool m_isCounted = false;    // among the owner's flags
    bool m_foundCorpse = false;  // by the latest use
};
