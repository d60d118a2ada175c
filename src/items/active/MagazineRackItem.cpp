/*
 * Sets down a rack that for some seconds keeps the ammo of players near it from running down.
 * EachFrame measures the distance, notes each near player's gun and ammo, and switches his
 * overrides; EachFrameLate then gives back what that gun lost in between. Both use m_records,
 * which has the same order as AllPlayers. The overrides live on the players, so WhenDestroyed has
 * to take them back.
 */
#include "combat/guns/Gun.h"
#include "combat/modifiers/ViveviVezuriGunController.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "world/pasts/HeatIndicatorController.h"

namespace {
// Players near it don't run out of ammo.
class MagazineRack : public Component {
public:
    float Duration = 10;
    float Radius = 5;

    void WhenStarted() override { StartRoutine(Stand()); }
    void EachFrame() override {
        if (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel()) return;
        const auto& players = GameManager::Instance()->AllPlayers();
        // Grows but never shrinks, so every player index has a record. A new one has the gun id -1
        // until Supply fills it.
        m_records.resize(std::max(m_records.size(), players.size()));
        for (size_t i = 0; i < players.size(); ++i)
            if (players[i]) Supply(*players[i], m_records[i]);
    }
    // What was fired in this frame comes back.
    void EachFrameLate() override {
        const auto& players = GameManager::Instance()->AllPlayers();
        for (size_t i = 0; i < std::min(players.size(), m_records.size()); ++i) {
            Gun* gun = players[i] ? players[i]->CurrentGun() : nullptr;
            if (!gun) continue;
            AmmoRecord& record = m_records[i];
            // The gun must be the one noted in Supply, or a change of weapon would carry one gun's
            // ammo over to another. With 30 noted and 29 left after a shot, the gun is set back to
            // 30, or to its maximum if that is lower.
            if (players[i]->InfiniteAmmo.HasOverride(kKey) && !gun->RequiresFundsToShoot &&
                gun->CurrentAmmo() < record.ammo && gun->PickupObjectId == record.gunId)
                gun->ammo = std::min(gun->AdjustedMaxAmmo(), record.ammo);
            // Also done when nothing was given back, so the record follows ammo that was gained or
            // rightly spent.
            record.ammo = gun->CurrentAmmo();
        }
    }
    void WhenDestroyed() override {
        // At shutdown the manager may already be gone, and then there are no players to reset.
        if (GameManager::HasInstance())
            for (PlayerController* player : GameManager::Instance()->AllPlayers())
                if (player) SetSupplied(*player, false);
        if (m_radialIndicator) m_radialIndicator->EndEffect();
    }

private:
    static constexpr const char* kKey = "MagazineRack";
    struct AmmoRecord {
        int ammo = 1000;
        int gunId = -1;
    };

    Routine Stand() {
        ShowRadius();
        co_await Seconds(Duration);
        // Leads to WhenDestroyed, which ends the supply and the ring on the ground.
        gameObject()->Destroy();
    }
    void ShowRadius() {
        GameObject* ring = GameObject::Instantiate(ResourceCache::Acquire("Global VFX/HeatIndicator"),
                                                   transform()->Position(), {}, transform());
        m_radialIndicator = ring->GetComponent<HeatIndicatorController>();
        m_radialIndicator->CurrentColor = Color::White();
        m_radialIndicator->IsFire = false;
        int count = 0;
        // One player with the synergy is enough to draw the ring wide, and it is drawn once.
        // Supply asks each player for himself: with a Radius of 5, he is reached up to 10 with the
        // synergy and up to 5 without.
        bool isWide = PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::MAGAZINE_CLIPS, count);
        m_radialIndicator->CurrentRadius = isWide ? Radius * 2 : Radius;
    }
    void Supply(PlayerController& player, AmmoRecord& record) const {
        float reach = player.HasActiveBonusSynergy(CustomSynergyType::MAGAZINE_CLIPS) ? Radius * 2 : Radius;
        bool isNear = Vector2::Distance(player.CenterPosition(), transform()->Position()) < reach;
        // Noted before the shots of this frame are settled, as the level to which EachFrameLate
        // returns. Out of reach or without a gun the record stays as it was.
        if (const Gun* gun = player.CurrentGun(); gun && isNear) record = {gun->CurrentAmmo(), gun->PickupObjectId};
        SetSupplied(player, isNear && !IsInShootingGame(player));
    }
    // There every shot has to count.
    static bool IsInShootingGame(const PlayerController& player) {
        const Gun* gun = player.CurrentGun();
        return gun && gun->GetComponent<ViveviVezuriGunController>();
    }
    static void SetSupplied(PlayerController& player, bool value) {
        player.InfiniteAmmo.SetOverride(kKey, value);
        // Tied to value as well, so this override goes whenever the supply of ammo does.
        player.OnlyFinalProjectiles.SetOverride(kKey,
                                                value && player.HasActiveBonusSynergy(CustomSynergyType::JUNK_MAIL));
    }

    Ref<HeatIndicatorController> m_radialIndicator;
    std::vector<AmmoRecord> m_records;  // of the players
};
CLASS(MagazineRack, Component, Duration, Radius);

class MagazineRackItem : public PlayerItem {
public:
    Ref<GameObject> MagazineRackPrefab;

    // One rack at a time: as long as the last one stands, the item can't be used.
    bool CanBeUsed(PlayerController* user) override { return !m_instanceRack && PlayerItem::CanBeUsed(user); }

protected:
    void DoEffect(PlayerController* user) override {
        m_instanceRack = GameObject::Instantiate(MagazineRackPrefab, ToVector3ZisY(user->CenterPosition()));
    }

private:
    Ref<GameObject> m_instanceRack;
};
CLASS(MagazineRackItem, PlayerItem, MagazineRackPrefab);
}  // namespace
