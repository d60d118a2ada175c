/*
 * Locks the players' guns and moves them on to the next by itself. A reload, a press of the reload
 * button, a spent gun and the timer all lead to QueueLogic, which lifts the lock, reloads, changes
 * the gun and locks again. The lock is held under this modifier's own key, so WhenDestroyed must
 * let go of it with the same one.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/MimicGunController.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeManager.h"
#include "modes/GunOverheatChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Players can't choose their guns: each reload brings the next one.
class GunQueueChallengeModifier : public ChallengeModifier {
public:
    float AutoSwitchTime = 15;

    // One living player with a second gun is enough.
    bool IsValid(RoomHandler* room) const override {
        return !room->IsDezezoroDeroChallengeRoom &&
               std::ranges::any_of(PlayerController::alivePlayerControllers, [](const Ref<PlayerController>& player) {
                   return player->inventory && player->inventory->AllGuns().size() > 1;
               });
    }

    void WhenStarted() override {
        for (PlayerController* player : QueuedPlayers()) {
            player->inventory->GunLocked.Hold(this);
            player->OnReloadPressed.Add<&GunQueueChallengeModifier::HandleReloadPressed>(this);
            player->OnReloadedGun.Add<&GunQueueChallengeModifier::HandleReload>(this);
        }
        m_gunQueueTimer = AutoSwitchTime;
    }
    void EachFrame() override {
        m_elapsed += OrvikTime::DeltaTime();
        m_gunQueueTimer -= OrvikTime::DeltaTime();
        // Makes one step in a frame, so if the next gun is spent too, it goes in the following
        // frame.
        for (PlayerController* player : QueuedPlayers())
            if (IsSpent(player->inventory->CurrentGun())) QueueLogic(player);
        // The timer is common to all players, and a change by one of them resets it. It runs out
        // only after AutoSwitchTime without any change.
        if (m_gunQueueTimer > 0) return;
        for (PlayerController* player : QueuedPlayers()) QueueLogic(player);
    }
    void WhenDestroyed() override {
        // Set first, so that a call to QueueLogic that still arrives can't lock the guns again.
        m_isOver = true;
        for (PlayerController* player : QueuedPlayers()) {
            player->OnReloadPressed.Remove<&GunQueueChallengeModifier::HandleReloadPressed>(this);
            player->OnReloadedGun.Remove<&GunQueueChallengeModifier::HandleReload>(this);
            player->inventory->GunLocked.LetGo(this);
        }
    }

private:
    // In multiplayer each machine handles only its own players.
    static std::vector<Ref<PlayerController>> QueuedPlayers() {
        return GameNetPortal::IsMultiplayerMode() ? OwnPlayers() : PlayerController::alivePlayerControllers;
    }
    static bool IsSpent(const Gun* gun) {
        // Either out of ammo, or a gun that recharges over time and isn't ready yet.
        return gun && (gun->CurrentAmmo() == 0 ||
                       (gun->UsesRechargeLikeActiveItem && gun->RemainingActiveCooldownAmount() > 0));
    }
    void HandleReload(PlayerController* player, Gun*) { QueueLogic(player); }
    void HandleReloadPressed(PlayerController* player, Gun*) {
        // Presses in the first second after a change are ignored, so that quick ones don't skip
        // guns. A reload reported through HandleReload has no such wait.
        if (m_elapsed > 1) QueueLogic(player);
    }

    void QueueLogic(PlayerController* player) {
        if (m_isOver) return;
        GunInventory& guns = *player->inventory;
        // Must come before the test of Value() below, which then tells whether someone else still
        // holds the lock. In that case a mimic gun is made to let go.
        guns.GunLocked.LetGo(this);
        if (Gun* gun = guns.CurrentGun()) {
            auto* mimic = guns.GunLocked.Value() ? gun->GetComponent<MimicGunController>() : nullptr;
            if (mimic) mimic->ForceClearMimic(true);
        }
        // Asked for again, since clearing the mimic may have changed the current gun.
        if (Gun* gun = guns.CurrentGun()) {
            // The clip has to be read before the forced reload on the next line can fill it.
            if (gun->ClipShotsRemaining() == 0) Overheat(player);
            gun->ForceImmediateReload();
        }
        // Held only around the change itself.
        guns.GunChangeForgiveness.Hold(this);
        player->ChangeGun(1);
        guns.GunChangeForgiveness.LetGo(this);
        guns.GunLocked.Hold(this);
        m_elapsed = 0;
        m_gunQueueTimer = AutoSwitchTime;
    }
    static void Overheat(PlayerController* player) {
        if (!ChallengeManager::HasInstance()) return;
        // Has no effect unless the overheat challenge is active as well.
        for (const Ref<ChallengeModifier>& challenge : ChallengeManager::Instance()->ActiveChallenges())
            if (auto* heat = As<GunOverheatChallengeModifier>(challenge.Get())) heat->ForceGoop(player);
    }

    float m_elapsed = 0;  // since the last change
    float m_gunQueueTimer = 0;
    bool m_isOver = false;
};
CLASS(GunQueueChallengeModifier, ChallengeModifier, AutoSwitchTime);
