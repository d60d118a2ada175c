// Guns whose reload button does something else besides. Angles are degrees, times seconds.
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "items/HeldLooks.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

namespace {
// --- Throws or places something in front of the barrel ---

class SpawnObjectOnReloadPressed : public Component {
public:
    // An object with a Projectile component is shot along the aim, and tossForce is then not
    // looked at; the other settings decide between tossing and placing.
    Ref<GameObject> SpawnObject;
    float tossForce = 0;  // 0 places it
    float DelayTime = 0;
    bool canBounce = true;
    bool orphaned = true;  // else it hangs on the barrel
    bool preventRotation = false;
    std::string AnimToPlay;  // no press counts until it has ended
    bool RequiresSynergy = false;
    CustomSynergyType RequiredSynergy{};
    // Without it m_semaphore stays false, so that only firing and the clip in AnimToPlay hold a
    // press back.
    bool RequiresActualReload = false;  // once in a reload, also in one that the gun begins

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        // A reload that raises both events still spawns once, because the first call sets
        // m_semaphore and the second finds it set.
        if (RequiresActualReload) m_gun->OnAutoReload.Add<&SpawnObjectOnReloadPressed::HandleAutoReload>(this);
        m_gun->OnReloadPressed.Add<&SpawnObjectOnReloadPressed::HandleReloadPressed>(this);
    }

private:
    void HandleAutoReload(PlayerController* user, Gun* sourceGun) { HandleReloadPressed(user, sourceGun, false); }
    void HandleReloadPressed(PlayerController* user, Gun* sourceGun, bool manual);
    bool IsAnimating() const { return !AnimToPlay.empty() && m_gun->spriteAnimator()->IsPlaying(AnimToPlay); }
    static FreeRoutine DoSpawn(Ref<SpawnObjectOnReloadPressed> spawner, Ref<PlayerController> user);
    static FreeRoutine HandleReloadTime(Ref<SpawnObjectOnReloadPressed> spawner);
    void Spawn(PlayerController* user) const;
    void Toss(Vector2 aim) const;
    void Place(const PlayerController& user) const;

    Ref<Gun> m_gun;
    bool m_semaphore = false;  // until the reload is over
};
// Only the settings are listed. m_gun and m_semaphore are the state of a running game and start
// afresh with each component.
CLASS(SpawnObjectOnReloadPressed, Component, SpawnObject, tossForce, DelayTime, canBounce, orphaned, preventRotation,
      AnimToPlay, RequiresSynergy, RequiredSynergy, RequiresActualReload);

void SpawnObjectOnReloadPressed::HandleReloadPressed(PlayerController* user, Gun* sourceGun, bool) {
    // A press without the synergy or outside a needed reload returns before it sets the semaphore,
    // so it doesn't use up the reload.
    if (!user || m_semaphore || (RequiresSynergy && !user->HasActiveBonusSynergy(RequiredSynergy)) ||
        (RequiresActualReload && !sourceGun->IsReloading()))
        return;
    // Set even if the clip is still playing and nothing is spawned below: the reload counts as
    // used all the same.
    m_semaphore = RequiresActualReload;
    // Firing holds back only presses that need no reload. The routine runs on the user, and so
    // does the one that clears the semaphore.
    if ((RequiresActualReload || !sourceGun->IsFiring()) && !IsAnimating()) user->StartRoutine(DoSpawn(this, user));
    if (m_semaphore) user->StartRoutine(HandleReloadTime(this));
}

FreeRoutine SpawnObjectOnReloadPressed::HandleReloadTime(Ref<SpawnObjectOnReloadPressed> spawner) {
    // Goes by the gun's reloadTime as it is when the reload starts, not by IsReloading, so a
    // change during the wait doesn't move the end.
    co_await Seconds(spawner->m_gun->reloadTime);
    // The component may have been destroyed during the wait, so the reference is tested again
    // before it is written to.
    if (spawner) spawner->m_semaphore = false;
}

FreeRoutine SpawnObjectOnReloadPressed::DoSpawn(Ref<SpawnObjectOnReloadPressed> spawner, Ref<PlayerController> user) {
    // The clip starts at once and the object follows DelayTime later, so that the throw can be
    // fitted to a moment of the clip. Gun and holder can both vanish in between.
    if (!spawner->AnimToPlay.empty()) spawner->m_gun->spriteAnimator()->Play(spawner->AnimToPlay);
    co_await GameSeconds(spawner->DelayTime);
    if (spawner && user) spawner->Spawn(user);
}

// Chooses one of three ways in a fixed order: a projectile first, then a toss if there is a force,
// else placing.
void SpawnObjectOnReloadPressed::Spawn(PlayerController* user) const {
    constexpr float kIgnitedLength = 2.5f, kIgnitedRadius = 2;
    const Transform* barrel = m_gun->barrelOffset;
    // Runs from the middle of the holder's sprite to the aim point, not from the barrel, and isn't
    // shortened to length 1.
    Vector2 aim = user->unadjustedAimPoint - user->LockedApproximateSpriteCenter();
    if (SpawnObject->GetComponent<Projectile>())
        GameObject::Instantiate(SpawnObject, barrel->Position(),
                                Quaternion::AroundZ(OrvikMathCollege::Atan2Degrees(aim)));
    else if (tossForce != 0)
        Toss(aim);
    else
        Place(*user);
    // Happens after each of the three ways. The line starts at the barrel and follows its
    // direction, not the aim.
    DeadlyDeadlyGoopManager::IgniteGoopsLine(barrel->Position(), barrel->Position() + barrel->Right() * kIgnitedLength,
                                             kIgnitedRadius);
}

void SpawnObjectOnReloadPressed::Toss(Vector2 aim) const {
    // Aiming left starts the toss one unit further left: with the barrel at x 10 and aim.x at -2
    // it starts at x 9. An aim.x of 0 counts as right.
    Vector3 start = m_gun->barrelOffset->Position() - Vector3(aim.x < 0 ? 1 : 0, 0, 0);
    GameObject* object = GameObject::Instantiate(SpawnObject, start);
    DebrisObject* debris = LootEngine::DropItemWithoutInstantiating(object, object->transform()->Position(), aim,
                                                                    tossForce, false, false, true);
    // Without debris there is nothing to set a priority or a bounce on; the object itself stays.
    if (!debris) return;
    debris->Priority = EphemeralObject::EphemeralPriority::Critical;
    debris->bounceCount = canBounce ? 1 : 0;
}

void SpawnObjectOnReloadPressed::Place(const PlayerController& user) const {
    Transform* barrel = m_gun->barrelOffset;
    GameObject* object = GameObject::Instantiate(SpawnObject, barrel->Position());
    // The object appears at the barrel, right beside its holder, so the two bodies are excepted
    // from each other.
    if (auto* body = object->GetComponent<SpeculativeRigidbody>(); body && body->sprite())
        body->RegisterGhostCollisionException(user.specRigidbody());
    Transform* place = object->transform();
    // Without a parent it inherits nothing, so the barrel's rotation and world scale are copied
    // once and it doesn't follow later turns of the gun.
    if (orphaned) {
        if (!preventRotation) place->SetRotation(barrel->Rotation());
        place->SetLocalScale(barrel->WorldScale());
    } else {
        // Parent first, then the local values: they are relative to the barrel, and clearing them
        // puts the object exactly on it.
        place->SetParent(barrel);
        place->SetLocalRotation({});
        place->SetLocalPosition({});
    }
}

// --- Hides the holder ---

class StealthOnReloadPressed : public Component {
public:
    Ref<GameObject> poofVfx;
    bool OnlyOnClipEmpty = true;  // when the gun reloads by itself, not when its button is pressed
    bool SynergyContingent = false;
    CustomSynergyType RequiredSynergy{};

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        // One of the two events is heard, never both, so a gun set to OnlyOnClipEmpty ignores its
        // button here.
        if (OnlyOnClipEmpty)
            m_gun->OnAutoReload.Add<&StealthOnReloadPressed::HandleReloadPressedSimple>(this);
        else
            m_gun->OnReloadPressed.Add<&StealthOnReloadPressed::HandleReloadPressed>(this);
    }
    // Nobody else would show him again.
    void WhenDestroyed() override {
        // Does nothing when the game manager is gone or the player has no sprite left, since
        // BreakStealth plays an effect on him.
        if (GameManager::HasInstance() && m_hidden && m_hidden->sprite()) BreakStealth(m_hidden);
    }

private:
    void HandleReloadPressedSimple(PlayerController* user, Gun* sourceGun) {
        HandleReloadPressed(user, sourceGun, false);
    }
    void HandleReloadPressed(PlayerController* user, Gun* sourceGun, bool) {
        constexpr float kSneakAttack = 4;
        if (!user) return;
        // The sneak attack belongs to the synergy alone. It is set before the check for firing, so
        // it holds even when this press hides nobody.
        if (SynergyContingent) {
            if (!user->HasActiveBonusSynergy(RequiredSynergy)) return;
            m_gun->CanSneakAttack = true;
            m_gun->SneakAttackDamageMultiplier = kSneakAttack;
        }
        if (!OnlyOnClipEmpty && sourceGun->IsFiring()) return;
        if (!user->IsRemotePlayer()) Hide(user);  // his copy's clip is empty at other times
    }
    // m_hidden doubles as the mark that the handlers are added. Hiding someone already hidden
    // repeats the effect and the message but doesn't add them twice.
    void Hide(PlayerController* user) {
        if (!m_hidden) {
            m_hidden = user;
            user->OnDidUnstealthyAction.Add<&StealthOnReloadPressed::BreakStealth>(this);
            user->healthHaver()->OnDamaged.Add<&StealthOnReloadPressed::OnDamaged>(this);
        }
        SetStealthed(user, true);
        s_isHidden.Tell(user, m_gun->PickupObjectId, true);
    }
    void OnDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
        if (m_hidden) BreakStealth(m_hidden);
    }
    // Undoes Hide step by step, so a handler added there must be removed here. m_hidden is cleared
    // first, so that damage reported meanwhile finds nobody to show again.
    void BreakStealth(PlayerController* player) {
        m_hidden = nullptr;
        player->OnDidUnstealthyAction.Remove<&StealthOnReloadPressed::BreakStealth>(this);
        player->healthHaver()->OnDamaged.Remove<&StealthOnReloadPressed::OnDamaged>(this);
        SetStealthed(player, false);
        s_isHidden.Tell(player, m_gun->PickupObjectId, false);
    }
    // Used for both directions, so the puff is seen on hiding and on showing. The two names are
    // keys and must be the same when switching on and off.
    void SetStealthed(PlayerController* player, bool isStealthed) const {
        if (poofVfx) player->PlayEffectOnActor(poofVfx, {}, false, true);
        HeldLooks::Of(player)->ShowFlag(this, 1, isStealthed);
        player->SetIsStealthed(isStealthed, "box");
        player->SetCapableOfStealing(isStealthed, "StealthOnReloadPressed");
    }

    static const PlayerEvent<int, bool> s_isHidden;
    // The message carries the gun's id because a pointer means nothing on another machine. Showing
    // is skipped for a gun that hides nobody, as its handlers were never added.
    static void ShowOnCopy(PlayerController* copy, int gunId, bool isHidden) {
        for (const Ref<Gun>& gun : copy->inventory->AllGuns()) {
            auto* self = gun->PickupObjectId == gunId ? gun->GetComponent<StealthOnReloadPressed>() : nullptr;
            if (self && isHidden) self->Hide(copy);
            if (self && !isHidden && self->m_hidden) self->BreakStealth(copy);
        }
    }

    Ref<Gun> m_gun;
    Ref<PlayerController> m_hidden;
};
CLASS(StealthOnReloadPressed, Component, poofVfx, OnlyOnClipEmpty, SynergyContingent, RequiredSynergy);

const PlayerEvent<int, bool> StealthOnReloadPressed::s_isHidden("StealthOnReloadPressed.IsHidden",
                                                                &StealthOnReloadPressed::ShowOnCopy);

// --- Blows the holder's own shots ahead ---

class PushNearbyProjectilesOnReloadModifier : public Component {
public:
    float DistanceCutoff = 5;
    // Makes a cone twice as wide: 45 covers 90 degrees in all.
    float AngleCutoff = 45;  // to either side of the aim
    float SpeedMultiplier = 10;
    AnimationCurve NewSlowdownCurve;
    float CurveTime = 1;
    bool IsSynergyContingent = false;
    CustomSynergyType RequiredSynergy = CustomSynergyType::BUBBLE_BUSTER;
    bool OnlyInSpecificForm = false;
    Ref<ProjectileVolleyData> RequiredVolley;

    void WhenCreated() override {
        auto* gun = GetComponent<Gun>();
        gun->CanReloadNoMatterAmmo = true;
        gun->OnReloadPressed.Add<&PushNearbyProjectilesOnReloadModifier::HandleReload>(this);
    }

private:
    void HandleReload(PlayerController* ownerPlayer, Gun* ownerGun, bool) {
        // Pressing the button isn't enough, the gun must really be reloading. The form is told by
        // its volley, which must be the same object as RequiredVolley.
        if (!ownerPlayer || !ownerGun->IsReloading() ||
            (IsSynergyContingent && !ownerPlayer->HasActiveBonusSynergy(RequiredSynergy)) ||
            (OnlyInSpecificForm && ownerGun->rawVolley != RequiredVolley))
            return;
        // The source gun is compared too, so shots from the holder's other guns stay as they are.
        for (Projectile* shot : StaticReferenceManager::AllProjectiles())
            if (shot && shot->Owner() == ownerPlayer && shot->PossibleSourceGun == ownerGun && shot->specRigidbody() &&
                IsAhead(*ownerGun, shot->specRigidbody()->UnitCenter() - ownerPlayer->CenterPosition()))
                Push(shot);
    }
    bool IsAhead(const Gun& gun, Vector2 way) const {
        // DeltaAngle takes the short way round: a gun at 170 and a shot at -170 are 20 degrees
        // apart, not 340. Both limits are exclusive.
        return std::abs(Mathf::DeltaAngle(gun.gunAngle, ToAngle(way))) < AngleCutoff &&
               way.Magnitude() < DistanceCutoff;
    }
    void Push(Projectile* shot) const {
        // Multiplies what is there, so pushes add up: with 10 a speed of 3 becomes 30, and 300 if
        // the same shot is pushed again.
        shot->baseData.speed *= SpeedMultiplier;
        shot->baseData.AccelerationCurve = NewSlowdownCurve;
        // The shot has already flown for this long; leaving that time out lets the curve begin at
        // the push and not at the launch.
        shot->baseData.IgnoreAccelCurveTime = shot->ElapsedTime;
        shot->baseData.CustomAccelerationCurveDuration = CurveTime;
        // Comes last, as it has to work from the values just written.
        shot->UpdateSpeed();
    }
};
CLASS(PushNearbyProjectilesOnReloadModifier, Component, DistanceCutoff, AngleCutoff, SpeedMultiplier, NewSlowdownCurve,
      CurveTime, IsSynergyContingent, RequiredSynergy, OnlyInSpecificForm, RequiredVolley);
}  // namespace
