/*
 * Gives the holder of an item a growing group of companions. EnableEffect calls the first, and
 * cleared rooms or kills call more through the same CreateNewCompanion, which picks kind and limit
 * by m_synergyActive. EachFrame removes the dead, then compares that flag with the player's
 * synergies; a change dismisses the whole group, and the next event begins one of the other kind.
 * Just the size of the group is saved.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "items/PassiveItem.h"
#include "items/allies/CompanionController.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

namespace {
// A band of companions that grows with each victory, and begins anew on each floor.
class MulticompanionItem : public PassiveItem {
public:
    std::string CompanionGuid;
    bool HasSynergy = false;  // then others come
    CustomSynergyType RequiredSynergy{};
    std::string SynergyCompanionGuid;
    int SynergyMaxNumberOfCompanions = 3;
    int MaxNumberOfCompanions = 8;  // below 0 there is no limit
    bool TriggersOnRoomClear = false;
    bool TriggersOnEnemyKill = false;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&MulticompanionItem::HandleNewFloor>(player->OnNewFloorLoaded);
        if (TriggersOnRoomClear) Subscribe<&MulticompanionItem::CreateNewCompanion>(player->OnRoomClearEvent);
        if (TriggersOnEnemyKill) Subscribe<&MulticompanionItem::CreateNewCompanion>(player->OnKilledEnemy);
        CreateNewCompanion(player);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        DestroyAllCompanions();
        PassiveItem::DisableEffect(disablingPlayer);
    }
    void EachFrame() override {
        PassiveItem::EachFrame();
        // Comes before new arrivals are counted, so the dead do not take up places under the
        // limit.
        BuryTheDead();
        LookForSynergy();
    }

    void MidGameSerialize(std::vector<Value>& data) override {
        PassiveItem::MidGameSerialize(data);
        data.emplace_back(static_cast<int>(m_companions.size()));
    }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PassiveItem::MidGameDeserialize(data);
        // The synergy has to be known before the group is refilled, or companions of the wrong
        // kind would come and be dismissed in the next frame.
        LookForSynergy();
        // EnableEffect may have called one already: with 4 saved and 1 present, 3 are missing. The
        // loop counts attempts and not successes, so it ends even if the limit refuses some.
        const auto missing = data.empty() ? 0 : data[0].AsInt() - std::ssize(m_companions);
        for (int64_t i = 0; m_owner && i < missing; ++i) CreateNewCompanion(m_owner);
    }

private:
    // Acts only when the player's synergy and the flag differ, so the group is dismissed once for
    // each change.
    void LookForSynergy() {
        if (!m_owner || !HasSynergy || m_owner->HasActiveBonusSynergy(RequiredSynergy) == m_synergyActive) return;
        m_synergyActive = !m_synergyActive;
        DestroyAllCompanions();
    }
    void HandleNewFloor(PlayerController* player) {
        DestroyAllCompanions();
        CreateNewCompanion(player);
    }
    void CreateNewCompanion(PlayerController* owner) {
        int limit = m_synergyActive ? SynergyMaxNumberOfCompanions : MaxNumberOfCompanions;
        // A limit of 0 lets nobody come, while -1 skips the test.
        if (limit >= 0 && static_cast<int>(m_companions.size()) >= limit) return;
        CompanionController* companion = CompanionController::Create(
            m_synergyActive ? SynergyCompanionGuid : CompanionGuid, owner, CompanionController::OffsetInHub());
        // A companion that could not be made takes no place.
        if (companion) m_companions.emplace_back(companion);
    }
    void BuryTheDead() {
        // Entries whose companion has vanished go too. One without health does not count as dead.
        std::erase_if(m_companions, [](const Ref<CompanionController>& companion) {
            bool isDead = companion && companion->healthHaver() && companion->healthHaver()->IsDead();
            if (isDead) companion->gameObject()->Destroy();
            return isDead || !companion;
        });
    }
    void DestroyAllCompanions() {
        // The list is emptied before the first is destroyed, so whatever that sets off finds no
        // half-destroyed group.
        for (CompanionController* companion : std::exchange(m_companions, {}))
            if (companion) companion->gameObject()->Destroy();
    }

    std::vector<Ref<CompanionController>> m_companions;
    bool m_synergyActive = false;
};
CLASS(MulticompanionItem, PassiveItem, CompanionGuid, HasSynergy, RequiredSynergy, SynergyCompanionGuid,
      SynergyMaxNumberOfCompanions, MaxNumberOfCompanions, TriggersOnRoomClear, TriggersOnEnemyKill);
}  // namespace
