/*
 * Keeps one ally in step with a synergy by polling: each frame compares the present holder with
 * the cached one and switches the ally on, off or over to another player. Subclasses supply the
 * ally through CreateAlly, and a new floor replaces it without touching the active state.
 */
#include "items/synergies/AllySynergyProcessor.h"

#include "items/allies/PlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

CLASS(AllySynergyProcessor, SynergyProcessor, RequiredSynergy, RequiresNoSynergy);

bool AllySynergyProcessor::IsDue(const PlayerController* holder) const {
    return holder && (RequiresNoSynergy || holder->HasActiveBonusSynergy(RequiredSynergy));
}

void AllySynergyProcessor::EachFrame() {
    PlayerController* holder = Holder();
    if (!IsDue(holder)) return DeactivateSynergy();
    // Asks for the active state and not for the ally, so a CreateAlly that returned null isn't
    // tried again every frame.
    if (m_active && holder == m_cachedPlayer) return;
    DeactivateSynergy();
    ActivateSynergy(holder);
}

void AllySynergyProcessor::ActivateSynergy(PlayerController* player) {
    m_active = true;
    m_cachedPlayer = player;
    player->OnNewFloorLoaded.Add<&AllySynergyProcessor::HandleNewFloor>(this);
    m_extantAlly = CreateAlly(player);
}

void AllySynergyProcessor::DeactivateSynergy() {
    // Makes repeated calls harmless, as disabling, destruction and each frame that isn't due all
    // end up here.
    if (!m_active) return;
    m_active = false;
    if (m_cachedPlayer) m_cachedPlayer->OnNewFloorLoaded.Remove<&AllySynergyProcessor::HandleNewFloor>(this);
    m_cachedPlayer = nullptr;
    DestroyAlly();
}

void AllySynergyProcessor::HandleNewFloor(PlayerController* player) {
    DestroyAlly();
    m_extantAlly = CreateAlly(player);
}

void AllySynergyProcessor::DestroyAlly() {
    if (m_extantAlly) m_extantAlly->Destroy();
    m_extantAlly = nullptr;
}

namespace {
class OrbitalSynergyProcessor : public AllySynergyProcessor {
public:
    Ref<PlayerOrbital> OrbitalPrefab;
    Ref<PlayerOrbitalFollower> OrbitalFollowerPrefab;

protected:
    GameObject* CreateAlly(PlayerController* owner) override {
        // The plain orbital goes first; the follower must be set whenever that one is missing.
        return OrbitalPrefab ? PlayerOrbitalItem::CreateOrbital(owner, OrbitalPrefab->gameObject(), false)
                             : PlayerOrbitalItem::CreateOrbital(owner, OrbitalFollowerPrefab->gameObject(), true);
    }
};
CLASS(OrbitalSynergyProcessor, AllySynergyProcessor, OrbitalPrefab, OrbitalFollowerPrefab);
}  // namespace
