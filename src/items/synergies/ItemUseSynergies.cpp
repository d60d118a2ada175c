// Synergies of using an active item, of reloading, and of how a gun behaves.
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/LastingEffects.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/active/PlayerItem.h"
#include "items/allies/HoveringGunController.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "player/PlayerController.h"
#include "run/ResourceCache.h"

namespace {
// --- Using an item ---

class OnActiveItemUsedSynergyProcessor : public Component {
public:
    CustomSynergyType SynergyToCheck{};
    bool FiresOnActivation = false;
    RadialBurstInterface ActivationBurst;
    // Seconds after a burst in which a new activation makes none; at 0 there is no wait between
    // bursts.
    float ActivationBurstCooldown = 0;
    bool CreatesHoveringGun = false;  // for as long as the item works
    HoveringGunController::HoverPosition PositionType{};
    HoveringGunController::AimType AimType{};
    HoveringGunController::FireType FireType{};
    // Read twice: as the hovering gun's ShootDuration, and as the delay before the gun goes when a
    // used-up item is destroyed.
    float HoverDuration = 5;

    void WhenCreated() override {
        m_item = GetComponent<PlayerItem>();
        m_item->OnActivationStatusChanged.Add<&OnActiveItemUsedSynergyProcessor::HandleActivationStatusChanged>(this);
        // The gun must not stay behind with a player who drops the item, so it ends before the
        // drop.
        m_item->OnPreDropEvent.Add<&OnActiveItemUsedSynergyProcessor::DisableHoveringGun>(this);
    }
    void EachFrame() override {
        m_internalCooldown -= OrvikTime::DeltaTime();
        const PlayerController* owner = m_item->LastOwner;
        // A used-up consumable may no longer be the current item and still keeps its gun; another
        // item loses it once the holder switches away. No owner, or a ghost, ends it in either
        // case.
        if (!owner || (owner->CurrentItem() != m_item && !IsUsedUp()) || owner->IsGhost) DisableHoveringGun();
    }
    void WhenDestroyed() override {
        // A consumable destroyed while still active leaves its gun for HoverDuration seconds more;
        // otherwise both go together.
        if (m_hover && IsUsedUp())
            m_hover->gameObject()->Destroy(HoverDuration);
        else
            DisableHoveringGun();
    }

private:
    // What it has begun goes on without it, and so does the gun.
    bool IsUsedUp() const { return m_item->consumable && m_item->IsCurrentlyActive(); }
    void HandleActivationStatusChanged(PlayerItem*) {
        const PlayerController* owner = m_item->LastOwner;
        if (!owner || !owner->HasActiveBonusSynergy(SynergyToCheck)) return;
        if (m_item->IsCurrentlyActive())
            HandleActivated();
        else
            DisableHoveringGun();
    }
    void HandleActivated() {
        if (FiresOnActivation && m_internalCooldown <= 0) {
            ActivationBurst.DoBurst(m_item->LastOwner);
            m_internalCooldown = ActivationBurstCooldown;
        }
        // The check on m_hover keeps it to one gun at a time, and a player with empty hands gets
        // none, since EnableHoveringGun passes the current gun on to Initialize.
        if (CreatesHoveringGun && !m_hover && m_item->LastOwner->CurrentGun()) EnableHoveringGun(m_item->LastOwner);
    }
    void EnableHoveringGun(PlayerController* owner) {
        constexpr float kCooldown = 10;
        m_hover =
            GameObject::Instantiate(ResourceCache::Acquire("Global Prefabs/HoveringGun"),
                                    Vector2Extensions::ToVector3ZisY(owner->CenterPosition()), {}, owner->transform())
                ->GetComponent<HoveringGunController>();
        m_hover->Position = PositionType;
        m_hover->Aim = AimType;
        m_hover->Trigger = FireType;
        m_hover->CooldownTime = kCooldown;
        m_hover->ShootDuration = HoverDuration;
        m_hover->Initialize(owner->CurrentGun(), owner);
    }
    // Does nothing when no gun hovers, which lets EachFrame call it again and again.
    void DisableHoveringGun() {
        if (m_hover) m_hover->gameObject()->Destroy();
        m_hover = nullptr;
    }

    Ref<PlayerItem> m_item;
    float m_internalCooldown = 0;
    Ref<HoveringGunController> m_hover;
};
CLASS(OnActiveItemUsedSynergyProcessor, Component, SynergyToCheck, FiresOnActivation, ActivationBurst,
      ActivationBurstCooldown, CreatesHoveringGun, PositionType, AimType, FireType, HoverDuration);

// --- Reloading ---

// What it does to all near the holder meanwhile.
class AuraSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    // Without it the processor does nothing, as the reload handler is the only place that starts
    // the aura.
    bool TriggeredOnReload = false;
    float AuraRadius = 5;
    bool HasOverrideDuration = false;  // instead of the whole reload
    // Frames count whole: with frames of 0.02 s the loop runs at 0, 0.02 and 0.04 and stops at
    // 0.06, so enemies in range are touched three times.
    float OverrideDuration = 0.05f;
    bool DoPoison = false;
    Ref<GameActorHealthEffect> PoisonEffect;
    bool DoFreeze = false;
    Ref<GameActorFreezeEffect> FreezeEffect;
    bool DoBurn = false;
    Ref<GameActorFireEffect> FireEffect;
    bool DoCharm = false;
    Ref<GameActorCharmEffect> CharmEffect;
    bool DoSlow = false;
    Ref<GameActorSpeedEffect> SpeedEffect;
    bool DoStun = false;
    float StunDuration = 1;

    void WhenCreated() override {
        // This class never sets m_gun itself, so the base's setup has to come before the line that
        // uses it.
        SynergyProcessor::WhenCreated();
        m_gun->OnReloadPressed.Add<&AuraSynergyProcessor::HandleReload>(this);
    }

private:
    void HandleReload(PlayerController* sourcePlayer, Gun*, bool) {
        if (TriggeredOnReload && sourcePlayer && sourcePlayer->HasActiveBonusSynergy(RequiredSynergy))
            StartRoutine(HandleReloadTrigger());
    }
    Routine HandleReloadTrigger() {
        // Checked again each frame, so a reload cut short, a disabled gun or a level being
        // generated ends the aura early; a press that starts no reload does not enter the loop.
        for (float elapsed = 0; m_gun->IsReloading() && m_gun->IsEnabled() && !Dungeon::IsGenerating &&
                                (!HasOverrideDuration || elapsed < OverrideDuration);) {
            elapsed += OrvikTime::DeltaTime();
            const PlayerController* owner = Owner();
            if (!owner || !owner->CurrentRoom()) co_return;
            // The centre is read anew each frame, so the aura follows the player.
            owner->CurrentRoom()->ApplyActionToNearbyEnemies(owner->CenterPosition(), AuraRadius,
                                                             [this](AIActor* enemy, float) { ProcessEnemy(enemy); });
            co_await NextFrame();
        }
    }
    void ProcessEnemy(AIActor* enemy) const {
        if (DoPoison) enemy->ApplyEffect(PoisonEffect);
        // Passing the frame time makes the total independent of the frame rate: 50 frames of 0.02
        // s add up to 1, as do 25 of 0.04 s.
        if (DoFreeze) enemy->ApplyEffect(FreezeEffect, OrvikTime::DeltaTime());  // little by little
        if (DoBurn) enemy->ApplyEffect(FireEffect);
        if (DoCharm) enemy->ApplyEffect(CharmEffect);
        if (DoSlow) enemy->ApplyEffect(SpeedEffect);
        BehaviorSpeculator* mind = DoStun ? enemy->behaviorSpeculator() : nullptr;
        if (!mind) return;
        if (mind->IsStunned())
            mind->UpdateStun(StunDuration);
        else
            mind->Stun(StunDuration);
    }
};
CLASS(AuraSynergyProcessor, SynergyProcessor, RequiredSynergy, TriggeredOnReload, AuraRadius, HasOverrideDuration,
      OverrideDuration, DoPoison, PoisonEffect, DoFreeze, FreezeEffect, DoBurn, FireEffect, DoCharm, CharmEffect,
      DoSlow, SpeedEffect, DoStun, StunDuration);

// --- Odd guns ---

class ExoticSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    bool SnapsToAngleMultiple = false;
    float AngleMultiple = 90;
    bool HasChanceToGainAmmo = false;
    float ChanceToGainAmmo = 0;
    bool SetsFlying = false;
    bool SetsGoopReloadFree = false;

    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        // Hooked once, on creation: setting HasChanceToGainAmmo later changes nothing.
        if (HasChanceToGainAmmo) m_gun->PostProcessProjectile.Add<&ExoticSynergyProcessor::HandleGainAmmo>(this);
    }
    void EachFrame() override {
        // The settings are written in both directions each frame, so losing the synergy takes them
        // back; a setting whose flag is off is left untouched.
        const bool isDue = m_gun->OwnerHasSynergy(RequiredSynergy);
        if (SnapsToAngleMultiple) {
            m_gun->preventRotation = isDue;
            m_gun->OverrideAngleSnap = isDue ? std::optional(AngleMultiple) : std::nullopt;
        }
        if (SetsGoopReloadFree) m_gun->GoopReloadsFree = isDue;
        if (!SetsFlying) return;
        if (!isDue)
            Land();
        else if (!m_cachedPlayer)
            Fly(Owner());
    }
    // Once disabled, EachFrame cannot be relied on to end the flight, so it ends here; a second
    // Land on destruction finds no player and returns.
    void WhenDisabled() override { Land(); }
    void WhenDestroyed() override { Land(); }

private:
    // Flight must be taken back under the same text with which it was given.
    static inline const std::string kReason = "synergy flight";

    void HandleGainAmmo(Projectile*) {
        // Rolled for each projectile: 0.25 gives back one round for about one in four, 0 for none.
        if (m_gun->OwnerHasSynergy(RequiredSynergy) && Random::Value() < ChanceToGainAmmo) m_gun->GainAmmo(1);
    }
    // The player must not be null; EachFrame calls this only while the gun's owner has the
    // synergy.
    void Fly(PlayerController* player) {
        m_cachedPlayer = player;
        player->SetIsFlying(true, kReason);
        player->AdditionalCanBrindlecrestWhileFlying.AddOverride(kReason);
    }
    // Works on the remembered player, not on Owner(), because the gun may have changed hands by
    // then.
    void Land() {
        if (!m_cachedPlayer) return;
        m_cachedPlayer->AdditionalCanBrindlecrestWhileFlying.RemoveOverride(kReason);
        m_cachedPlayer->SetIsFlying(false, kReason);
        m_cachedPlayer = nullptr;
    }

    Ref<PlayerController> m_cachedPlayer;  // who flies
};
CLASS(ExoticSynergyProcessor, SynergyProcessor, RequiredSynergy, SnapsToAngleMultiple, AngleMultiple,
      HasChanceToGainAmmo, ChanceToGainAmmo, SetsFlying, SetsGoopReloadFree);
}  // namespace
