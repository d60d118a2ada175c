// Items that keep wounds from their holder, and that no other code names.
#include "actors/DamageTypeModifier.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/TemporaryStat.h"
#include "items/passive/ShotChangingItem.h"
#include "items/synergies/SynergyNumbers.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"
#include "world/effects/VFXPool.h"

namespace {
// Some kinds of damage are more or less for its holder.
class DamageTypeModifierItem : public PassiveItem {
public:
    std::vector<Ref<DamageTypeModifier>> modifiers;

    void EnableEffect(PlayerController* player) override {
        // The player's list gets references to this item's own modifier objects, and DisableEffect
        // finds them there again by comparing those references.
        auto& all = player->healthHaver()->damageTypeModifiers;
        all.insert(all.end(), modifiers.begin(), modifiers.end());
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer)
            for (const Ref<DamageTypeModifier>& modifier : modifiers)
                std::erase(disablingPlayer->healthHaver()->damageTypeModifiers, modifier);
        PassiveItem::DisableEffect(disablingPlayer);
    }
};
CLASS(DamageTypeModifierItem, PassiveItem, modifiers);

// Nothing hurts while an empty clip is reloaded.
class CrisisStoneItem : public PassiveItem {
public:
    std::string ReloadAudioEvent;
    VFXPool ImpactVFX;
    Ref<GameObject> WallVFX;

    // The first two handlers ask IsProtected at the moment they are called, so no shield state is
    // stored that could get out of step with the gun. The third only shows and sounds the shield.
    void EnableEffect(PlayerController* player) override {
        Subscribe<&CrisisStoneItem::HandleDamageModification>(player->healthHaver()->ModifyDamage);
        Subscribe<&CrisisStoneItem::HandleRigidbodyCollision>(player->specRigidbody()->OnRigidbodyCollision);
        Subscribe<&CrisisStoneItem::HandleReloadedGun>(player->OnReloadedGun);
    }
    void EachFrame() override {
        PassiveItem::EachFrame();
        const Gun* gun = m_owner ? m_owner->CurrentGun() : nullptr;
        if (!gun) return;
        // The sound is posted on the frame when the clip is first seen empty, and not again until
        // a frame has seen shots in it. For shots of 1, 0, 0, 6, 0 it plays twice. Changing from
        // one empty gun to another doesn't repeat it, as the flag belongs to the item and not to
        // the gun.
        bool isEmpty = gun->ClipShotsRemaining() == 0;
        if (isEmpty && !m_hasPlayedAudioForOutOfAmmo && !ReloadAudioEvent.empty())
            Audio::Post(ReloadAudioEvent, gameObject());
        m_hasPlayedAudioForOutOfAmmo = isEmpty;
    }

private:
    // Both conditions are needed: a reload begun with shots left doesn't count, nor does an empty
    // clip that isn't being reloaded yet. A null gun gives false.
    static bool IsReloadingEmptyClip(const Gun* gun) {
        return gun && gun->IsReloading() && gun->ClipShotsRemaining() == 0;
    }
    bool IsProtected() const {
        const Gun* gun = m_owner ? m_owner->CurrentGun() : nullptr;
        // The order matters: the first call is false for a null gun, so IsHeroSword is read only
        // from a gun that exists.
        return IsReloadingEmptyClip(gun) && !gun->IsHeroSword;
    }

    void HandleDamageModification(HealthHaver* source, HealthHaver::ModifyDamageEventArgs& args) {
        if (args.ModifiedDamage > 0 && source->IsVulnerable() && IsProtected()) args.ModifiedDamage = 0;
    }

    void HandleRigidbodyCollision(CollisionData* collision) {
        // Only hits by projectiles show the impact; walls and other bodies are passed over.
        if (!IsProtected() || !collision->OtherRigidbody || !collision->OtherRigidbody->projectile()) return;
        ImpactVFX.SpawnAtPosition(collision->Contact);
        Audio::Post("Play_ITM_Crisis_Stone_Impact_01", gameObject());
    }

    void HandleReloadedGun(PlayerController* player, Gun* gun) {
        if (!gun || gun->IsHeroSword) return;
        if (WallVFX) player->StartRoutine(HandleWallVFX(player, gun, WallVFX));
        Audio::Post("Play_ITM_Crisis_Stone_Shield_01", gameObject());
    }

    // The routine goes on over many frames, so it takes its references by value. It is static and
    // gets all it needs as parameters, and so doesn't depend on the item after the start.
    static FreeRoutine HandleWallVFX(Ref<PlayerController> player, Ref<Gun> gun, Ref<GameObject> original) {
        constexpr float kTimeToGo = 0.15f;
        Ref<GameObject> wall = player->PlayEffectOnActor(original, {0, -0.5f, 0});
        float left = gun->AdjustedReloadTime();
        // The gun is tested again each time round, as it may be gone after a wait. The wall goes
        // when the reload ends, the clip is filled or less than 0.15 seconds are left: with a
        // reload time of 1 second it stands for about 0.85.
        while (gun && IsReloadingEmptyClip(gun)) {
            left -= OrvikTime::DeltaTime();
            if (left < kTimeToGo) break;
            co_await NextFrame();
        }
        if (wall) SpawnManager::Despawn(wall);
    }

    bool m_hasPlayedAudioForOutOfAmmo = false;  // of this clip
};
CLASS(CrisisStoneItem, PassiveItem, ReloadAudioEvent, ImpactVFX, WallVFX);

// Strong shots, and luck with the last heart.
class EyeOfTheTigerItem : public ShotChangingItem {
public:
    float HealthThreshold = 1;
    float ChanceToIgnoreDamage = 0.5f;
    float DamageMultiplier = 2;
    bool ModifiesBrindlecrest = false;
    float BrindlecrestTimeMultiplier = 1;
    float BrindlecrestDistanceMultiplier = 1;
    bool DoesFullHeal = false;
    Ref<GameObject> OnIgnoredDamageVFX;
    bool HasTimedStatSynergyBuffOnKill = false;
    TimedSynergyStatBuff KillTimedSynergyBuff;

    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        // The heal is for the first pickup of a run, so dropping the item and taking it again
        // doesn't heal once more.
        if (DoesFullHeal && !m_pickedUpThisRun) player->healthHaver()->FullHeal();
        ShotChangingItem::Pickup(player);
    }
    void EnableEffect(PlayerController* player) override {
        ShotChangingItem::EnableEffect(player);
        Subscribe<&EyeOfTheTigerItem::ModifyIncomingDamage>(player->healthHaver()->ModifyDamage);
        Subscribe<&EyeOfTheTigerItem::HandleKilledEnemy>(player->OnKilledEnemy);
        if (!ModifiesBrindlecrest) return;
        // The factors are multiplied in here and divided out in DisableEffect, so other items can
        // change the same fields in between. A roll time multiplier of 1.2 with a factor of 0.5
        // becomes 0.6 and then 1.2 again. This needs factors that aren't zero and stay the same
        // while the item is held.
        player->rollStats.rollTimeMultiplier *= BrindlecrestTimeMultiplier;
        player->rollStats.rollDistanceMultiplier *= BrindlecrestDistanceMultiplier;
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer && ModifiesBrindlecrest) {
            disablingPlayer->rollStats.rollTimeMultiplier /= BrindlecrestTimeMultiplier;
            disablingPlayer->rollStats.rollDistanceMultiplier /= BrindlecrestDistanceMultiplier;
        }
        ShotChangingItem::DisableEffect(disablingPlayer);
    }

private:
    void ChangeProjectile(Projectile* projectile) override { projectile->baseData.damage *= DamageMultiplier; }

    void ModifyIncomingDamage(HealthHaver* source, HealthHaver::ModifyDamageEventArgs& args) {
        // Chance is drawn only at or below the health threshold. With the defaults, a holder with
        // 1 health ignores the damage on a draw of 0.3 and takes it on 0.5; with more than 1
        // health the damage stands.
        if (source->GetCurrentHealth() > HealthThreshold || Random::Value() >= ChanceToIgnoreDamage) return;
        if (OnIgnoredDamageVFX) m_owner->PlayEffectOnActor(OnIgnoredDamageVFX, {});
        args.ModifiedDamage = 0;
    }

    void HandleKilledEnemy(PlayerController* player) {
        if (!HasTimedStatSynergyBuffOnKill || !player->HasActiveBonusSynergy(KillTimedSynergyBuff.RequiredSynergy))
            return;
        // Must be read before the time is set again. A kill while time is left only refills it and
        // starts no second routine, so the boost doesn't stack: with a duration of 5 and 3 left,
        // it goes back to 5, not to 8.
        bool isRunning = m_remainingKillModifierTime > 0;
        m_remainingKillModifierTime = KillTimedSynergyBuff.duration;
        if (!isRunning) player->StartRoutine(HandleTimedKillStatBoost(this, player));
    }

    static FreeRoutine HandleTimedKillStatBoost(Ref<EyeOfTheTigerItem> item, Ref<PlayerController> player) {
        const TimedSynergyStatBuff& buff = item->KillTimedSynergyBuff;
        // Lives in the routine's frame across the waits, until End is called after the loop.
        TemporaryStat boost(player, StatModifier::Create(buff.statToBoost, buff.modifyType, buff.amount));
        Ref<GameObject> effect =
            player->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Buff_Status"), {0, 1.25f, 0});
        // The time is a field of the item and not a local, so that HandleKilledEnemy can lengthen
        // the loop while it runs.
        while (item->m_remainingKillModifierTime > 0) {
            item->m_remainingKillModifierTime -= OrvikTime::DeltaTime();
            co_await NextFrame();
        }
        // The effect may never have been made, or may have gone during the waits.
        if (effect) SpawnManager::Despawn(effect);
        boost.End();
    }

    float m_remainingKillModifierTime = 0;
};
CLASS(EyeOfTheTigerItem, ShotChangingItem, HealthThreshold, ChanceToIgnoreDamage, DamageMultiplier,
      ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier, DoesFullHeal,
      OnIgnoredDamageVFX, HasTimedStatSynergyBuffOnKill, KillTimedSynergyBuff);
}  // namespace
