// Synergies that fire by themselves, beside what the gun fires. Times are seconds.
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/modifiers/DirectedBurstInterface.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/active/BarrageModule.h"
#include "items/allies/PlayerOrbital.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// CONTINUOUS needs only a cooldown that has run out; ON_SHOOT also waits until the player is
// firing.
ENUM(ShootVolleyFromObjectSynergyProcessorTriggerType, CONTINUOUS = 0, ON_SHOOT = 1);

namespace {
// Again and again, all around the player, while there is somebody to hit.
class AmbientProjectileSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType SynergyToCheck{};
    float TimeBetweenAmbientProjectiles = 5;
    // With UsesRadius set as well, a burst still needs an enemy within Radius.
    bool ActiveEvenWithoutEnemies = false;
    bool UsesRadius = false;  // an enemy has to be so near
    float Radius = 5;
    RadialBurstInterface Ambience;

    // Without an owner, the synergy or the required enemies the timer stands still but is not
    // cleared, so time gathered in one fight counts in the next.
    void EachFrame() override {
        PlayerController* owner = Owner();
        if (!owner || !owner->HasActiveBonusSynergy(SynergyToCheck)) return;
        const RoomHandler* room = owner->CurrentRoom();
        bool hasEnemies = room && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
        if (!ActiveEvenWithoutEnemies && !hasEnemies) return;
        m_elapsed += OrvikTime::DeltaTime();
        // Time goes on adding up while nobody is near. After 20 seconds of waiting with an
        // interval of 5, the first enemy in range sets off one burst, not four, because the timer
        // then returns to zero.
        if ((UsesRadius && !IsEnemyNear(*owner)) || m_elapsed <= TimeBetweenAmbientProjectiles) return;
        m_elapsed = 0;
        Ambience.DoBurst(owner);
    }

private:
    // GetNearestEnemy fills in the distance, which is compared only if it found somebody.
    bool IsEnemyNear(const PlayerController& owner) const {
        float distance = 0;
        const RoomHandler* room = owner.CurrentRoom();
        return room && room->GetNearestEnemy(owner.CenterPosition(), distance, true, false) && distance <= Radius;
    }

    float m_elapsed = 0;
};
CLASS(AmbientProjectileSynergyProcessor, SynergyProcessor, SynergyToCheck, TimeBetweenAmbientProjectiles,
      ActiveEvenWithoutEnemies, UsesRadius, Radius, Ambience);

// From an object that accompanies the player.
class ShootVolleyFromObjectSynergyProcessor : public Component {
public:
    using TriggerType = ShootVolleyFromObjectSynergyProcessorTriggerType;

    CustomSynergyType RequiredSynergy{};
    TriggerType trigger = TriggerType::CONTINUOUS;
    bool usePlayerAim = false;
    Ref<ProjectileModule> singleModule;  // without a volley
    // Takes precedence over singleModule when set.
    Ref<ProjectileVolleyData> volley;
    float cooldown = 3;
    // Limits the search for an enemy only; with usePlayerAim the distance does not matter.
    float maxRange = 30;
    Ref<Transform> optionalShootPoint;

    // Starts full, so the first shot comes a whole cooldown after creation at the earliest.
    void WhenCreated() override { m_cooldown = cooldown; }
    // An orbital names its owner; any other object looks for the player among its parents. If no
    // player is found, ON_SHOOT and usePlayerAim never lead to a shot, while CONTINUOUS can still
    // aim at enemies.
    void WhenStarted() override {
        const auto* orbital = GetComponent<PlayerOrbital>();
        m_player = orbital ? orbital->Owner() : gameObject()->GetComponentInParent<PlayerController>();
    }
    void EachFrame() override {
        m_cooldown -= OrvikTime::DeltaTime();
        if (m_cooldown > 0 || (trigger == TriggerType::ON_SHOOT && !(m_player && m_player->IsFiring))) return;
        int count = 0;
        bool hasSynergy = PlayerController::AnyoneHasActiveBonusSynergy(RequiredSynergy, count);
        // CONTINUOUS restarts the cooldown even without the synergy and so asks for it once per
        // cooldown. ON_SHOOT leaves it expired until the synergy is there. Once restarted, the
        // cooldown is spent even if Shoot finds no target.
        if (trigger == TriggerType::CONTINUOUS || hasSynergy) m_cooldown = cooldown;
        if (hasSynergy) Shoot();
    }

private:
    // An empty result means that no shot is fired.
    std::optional<Vector2> FindTarget(Vector2 shootPoint) const {
        if (usePlayerAim) return m_player ? std::optional<Vector2>(m_player->unadjustedAimPoint) : std::nullopt;
        const RoomHandler* room = GetAbsoluteRoom(shootPoint);
        float distance = 0;
        const AIActor* enemy = room ? room->GetNearestEnemy(shootPoint, distance, true, false) : nullptr;
        // Only the nearest enemy is considered, and one at exactly maxRange is already too far
        // away.
        return enemy && distance < maxRange ? std::optional(enemy->CenterPosition()) : std::nullopt;
    }
    void Shoot() const {
        Vector2 shootPoint = (optionalShootPoint ? optionalShootPoint.Get() : transform())->Position();
        std::optional<Vector2> target = FindTarget(shootPoint);
        if (!target) return;
        // The shot is credited to the best active player, who need not be m_player.
        PlayerController* shooter = GameManager::Instance()->BestActivePlayer();
        if (volley)
            VolleyUtility::FireVolley(volley, shootPoint, *target - shootPoint, shooter);
        else
            VolleyUtility::ShootSingleProjectile(singleModule, nullptr, shootPoint,
                                                 OrvikMathCollege::Atan2Degrees(*target - shootPoint), 0, shooter);
    }

    float m_cooldown = 0;
    Ref<PlayerController> m_player;
};
CLASS(ShootVolleyFromObjectSynergyProcessor, Component, RequiredSynergy, trigger, usePlayerAim, singleModule, volley,
      cooldown, maxRange, optionalShootPoint);

// Explosions that sweep across an enemy.
class BarrageSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    BarrageModule Barrage;
    bool BarrageIsAmbient = false;
    // A new cooldown is drawn between these two after each barrage; equal values make it fixed.
    float MinBarrageCooldown = 5;
    float MaxBarrageCooldown = 5;

    // Without this first draw the cooldown would be 0 and the first frame of combat would set off
    // a barrage.
    void WhenStarted() override { DrawCooldown(); }
    void EachFrame() override {
        if (Dungeon::IsGenerating || GameManager::IsBossIntro || !BarrageIsAmbient) return;
        const PlayerController* owner = Owner();
        if (!owner || !owner->HasActiveBonusSynergy(RequiredSynergy) || !owner->IsInCombat()) return;
        m_elapsed += OrvikTime::DeltaTime();
        if (m_elapsed < m_currentCooldown) return;
        // Subtracting keeps the surplus: 5.02 seconds against a cooldown of 5 leave 0.02 for the
        // next round. It has to happen before DrawCooldown overwrites the value.
        m_elapsed -= m_currentCooldown;
        DrawCooldown();
        DoAmbientTargetedBarrage(*owner);
    }

private:
    void DrawCooldown() { m_currentCooldown = Random::Range(MinBarrageCooldown, MaxBarrageCooldown); }
    void DoAmbientTargetedBarrage(const PlayerController& player) const {
        const AIActor* enemy = player.CurrentRoom()->GetRandomActiveEnemy(false);
        // The cooldown is already spent by now, so without an enemy this barrage is dropped, not
        // postponed.
        if (!enemy) return;
        Vector2 direction = Random::InsideUnitCircle().Normalized();
        // Starting half a length before the enemy puts the middle of the sweep on it: with a
        // BarrageLength of 10 and direction (1, 0) it begins 5 units to the left.
        Barrage.DoBarrage(enemy->CenterPosition() - direction * (Barrage.BarrageLength / 2), direction,
                          GameManager::Instance()->Dungeon());
    }

    float m_elapsed = 0;
    float m_currentCooldown = 0;
};
CLASS(BarrageSynergyProcessor, SynergyProcessor, RequiredSynergy, Barrage, BarrageIsAmbient, MinBarrageCooldown,
      MaxBarrageCooldown);

// Once in a reload.
class FireOnReloadSynergyProcessor : public SynergyProcessor {
public:
    bool RequiresNoSynergy = false;
    CustomSynergyType SynergyToCheck{};
    bool OnlyOnEmptyClip = false;
    bool DoesRadialBurst = true;
    RadialBurstInterface RadialBurstSettings;
    bool DoesDirectedBurst = false;
    DirectedBurstInterface DirectedBurstSettings;
    std::string SwitchGroup;
    std::string SFX;

    // On a gun this listens to that gun. On an item it waits for a player to pick the item up and
    // then listens to that player's reloads.
    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        if (m_gun)
            m_gun->OnReloadPressed.Add<&FireOnReloadSynergyProcessor::HandleReloaded>(this);
        else if (m_item)
            m_item->OnPickedUp.Add<&FireOnReloadSynergyProcessor::Hookup>(this);
    }

private:
    void Hookup(PlayerController* player) {
        player->OnReloadPressed.Add<&FireOnReloadSynergyProcessor::HandleReloadedPlayer>(this);
    }
    // If the item no longer has an owner, the handler takes itself off the player at the next
    // reload instead of firing. The false fills a parameter that HandleReloaded ignores.
    void HandleReloadedPlayer(PlayerController* player, Gun* gun) {
        if (m_item->Owner())
            HandleReloaded(player, gun, false);
        else
            player->OnReloadPressed.Remove<&FireOnReloadSynergyProcessor::HandleReloadedPlayer>(this);
    }
    void HandleReloaded(PlayerController* player, Gun* gun, bool) {
        // The exchange has to stay last: it marks the reload as used only once all other tests
        // have passed, so a press that was turned down does not use it up. The mark is on the gun,
        // so other components that react to the same gun share it.
        if ((OnlyOnEmptyClip && gun->ClipShotsRemaining() > 0) || !gun->IsReloading() || !player ||
            (!RequiresNoSynergy && !player->HasActiveBonusSynergy(SynergyToCheck)) ||
            std::exchange(gun->HasFiredReloadSynergy, true))
            return;
        if (!DoesRadialBurst && !DoesDirectedBurst) return;
        // Set for the burst sounds and put back to the gun's own group at the end. A return in
        // between would leave the wrong group on this object.
        Audio::SetSwitch("WPN_Guns", SwitchGroup, gameObject());
        if (DoesRadialBurst) {
            PostAudio();
            RadialBurstSettings.DoBurst(player);
        }
        // With both kinds of burst on, both fire in the same reload and the sound is posted for
        // each.
        if (DoesDirectedBurst) {
            PostAudio();
            DirectedBurstSettings.DoBurst(player, gun->gunAngle);
        }
        Audio::SetSwitch("WPN_Guns", gun->gunSwitchGroup, gameObject());
    }
    void PostAudio() const {
        if (!SFX.empty()) Audio::Post(SFX, gameObject());
    }
};
CLASS(FireOnReloadSynergyProcessor, SynergyProcessor, RequiresNoSynergy, SynergyToCheck, OnlyOnEmptyClip,
      DoesRadialBurst, RadialBurstSettings, DoesDirectedBurst, DirectedBurstSettings, SwitchGroup, SFX);
}  // namespace
