/*
 * Makes a crowd from the template when the effect begins, hands it the player through Initialize,
 * and destroys that same crowd when the effect ends; m_crowd links the two.
 */
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "world/CrowdOfFansSystemController.h"

namespace {
// Has its holder followed by his fans.
class FanMailItem : public PassiveItem {
public:
    Ref<CrowdOfFansSystemController> fans;  // a template

    void EnableEffect(PlayerController* player) override {
        GameObject* crowd = GameObject::Instantiate(fans->gameObject(), player->transform());
        m_crowd = crowd->GetComponent<CrowdOfFansSystemController>();
        m_crowd->Initialize(player);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // The crowd may be absent, and then only the base class has something to end.
        if (m_crowd) m_crowd->gameObject()->Destroy();
        m_crowd = nullptr;
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    Ref<CrowdOfFansSystemController> m_crowd;
};
CLASS(FanMailItem, PassiveItem, fans);
}  // namespace
