// Changes thrown guns, or rewards who keeps running. Only content names it.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "items/active/WaitingBoostItem.h"
#include "items/pickups/PickupMover.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "world/debris/DebrisObject.h"

namespace {
// Two independent features share this class. The thrown gun part only reacts to events. The
// momentum part is driven by EachFrame, which counts time in motion and triggers the inherited
// boost, while the roll and damage handlers use it up or cancel it through m_hasUsedBoost.
class ThrownGunPassiveItem : public WaitingBoostItem {
public:
    bool MakeThrownGunsExplode = false;
    // Used only if it is set and not marked as default; otherwise HarmlessExplosion works from a
    // copy of the dungeon's default.
    Ref<ExplosionData> ThrownGunExplosionData;
    bool MakeThrownGunsReturnLikeBoomerangs = false;

    // Whoever runs long enough without a roll has a stronger one to come, and can be touched meanwhile. The account
    // must have the flag.
    bool HasFlagContingentMomentum = false;
    // Matters only with HasFlagContingentMomentum; without that the flag isn't read and momentum
    // stays off.
    TombrelFlags RequiredFlag = TombrelFlags::NONE;
    // Seconds of unbroken movement that must be exceeded before the boost is triggered.
    float TimeInMotion = 5;
    int AdditionalRollDamage = 100;
    float MomentumKnockback = 100;
    Ref<GameObject> MomentumVFX;

    void EnableEffect(PlayerController* player) override {
        // The flag is read here and then kept, so that EachFrame needn't ask the statistics. A
        // flag earned later counts only after another call of UpdateCachedFlag.
        UpdateCachedFlag();
        Subscribe<&ThrownGunPassiveItem::PostProcessThrownGun>(player->PostProcessThrownGun);
        Subscribe<&ThrownGunPassiveItem::HandleRollStarted>(player->OnRollStarted);
        Subscribe<&ThrownGunPassiveItem::HandleRolledIntoEnemy>(player->OnRolledIntoEnemy);
        Subscribe<&ThrownGunPassiveItem::HandleReceivedDamage>(player->OnReceivedDamage);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // UpdateMomentum switches touch damage off, so it must be switched on again here, or the
        // player would stay immune after the item has stopped working.
        if (disablingPlayer) disablingPlayer->SetReceivesTouchDamage(true);
        WaitingBoostItem::DisableEffect(disablingPlayer);
    }
    void UpdateCachedFlag() {
        if (HasFlagContingentMomentum) m_cachedFlag = GameStatsManager::Instance()->GetFlag(RequiredFlag);
    }

    void EachFrame() override {
        // Leaves before the base class gets its frame, so a boost doesn't advance either while a
        // floor is loading or being generated.
        if (IsBetweenFloors()) return LoseMomentum();
        if (m_owner && HasFlagContingentMomentum && m_cachedFlag)
            UpdateMomentum();
        else
            LoseMomentum();
        WaitingBoostItem::EachFrame();
    }

protected:
    Color GlowColor() const override { return {99, 0, 99, 1}; }
    Ref<StatModifier> CreateBoost() const override {
        // Added to the stat rather than multiplied: with the default of 100, a base of 3 becomes
        // 103.
        return StatModifier::Create(PlayerStatsStatType::BrindlecrestDamage, StatModifier::ModifyMethod::ADDITIVE,
                                    static_cast<float>(AdditionalRollDamage));
    }

private:
    // --- Thrown guns ---

    void PostProcessThrownGun(Projectile* thrownGun) {
        if (MakeThrownGunsExplode) {
            auto* explosive = thrownGun->gameObject()->AddComponent<ExplosiveModifier>();
            explosive->explosionData = HarmlessExplosion();
        }
        // The return begins only when the thrown gun has become debris and come to rest on the
        // ground. Both features can be on at once.
        if (MakeThrownGunsReturnLikeBoomerangs)
            thrownGun->OnBecameDebrisGrounded.Add<&ThrownGunPassiveItem::HandleReturnLikeBoomerang>(this);
    }

    Ref<ExplosionData> HarmlessExplosion() const {
        Ref<ExplosionData> explosion = ThrownGunExplosionData;
        if (!explosion || explosion->useDefaultExplosion) {
            explosion = New<ExplosionData>();
            // The default is copied into a new object because the next step changes it. Without
            // the copy, each explosion that uses the shared default would stop hurting players.
            explosion->CopyFrom(GameManager::Instance()->Dungeon()->sharedSettingsPrefab->DefaultExplosionData);
        }
        explosion->damageToPlayer = 0;
        return explosion;
    }

    void HandleReturnLikeBoomerang(DebrisObject* debris) {
        if (!debris || !debris->specRigidbody()) return;
        // The gun must not collide with walls on its way, or it would be held up behind the first
        // one.
        debris->specRigidbody()->CollideWithTileMap = false;
        auto* mover = debris->gameObject()->AddComponent<PickupMover>();
        mover->minRadius = 1;
        // Lets the gun come back during a fight too, not just once the room is cleared.
        mover->moveIfRoomUnclear = true;
        mover->stopPathingOnContact = true;
    }

    // --- Momentum ---

    static bool IsBetweenFloors() {
        // A missing manager counts as being between floors, and the tests below it rely on that
        // being settled first.
        GameManager* manager = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
        return !manager || manager->IsLoadingLevel() || Dungeon::IsGenerating ||
               manager->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES;
    }

    void LoseMomentum() {
        m_motionTimer = 0;
        // Marking the boost as used is what takes it away: HandleRolledIntoEnemy then finds
        // nothing left to spend.
        m_hasUsedBoost = true;
    }

    void UpdateMomentum() {
        constexpr float kStanding = 0.05f;
        // Comes before the movement test, so standing still costs the momentum but not the
        // protection from touch.
        m_owner->SetReceivesTouchDamage(false);
        bool isMoving = m_owner->specRigidbody()->Velocity.Magnitude() > kStanding;
        if (!isMoving) return LoseMomentum();
        // The timer is held at zero during a boost, so the next one can't build up meanwhile. The
        // limit must be exceeded, not just reached: with frames of 0.25 seconds and a limit of 5,
        // twenty frames make exactly 5 and the twenty-first triggers.
        m_motionTimer = IsBoosting() ? 0 : m_motionTimer + OrvikTime::DeltaTime();
        if (m_motionTimer <= TimeInMotion) return;
        m_motionTimer = 0;
        ForceTrigger(m_owner);
    }

    // A roll starts the count afresh but leaves a boost that is already there, since this roll is
    // the one to use it.
    void HandleRollStarted(PlayerController*, Vector2) { m_motionTimer = 0; }

    void HandleRolledIntoEnemy(PlayerController* player, AIActor* enemy) {
        // Only the first enemy hit is knocked away; the boost counts as used from then on.
        if (!m_hasUsedBoost) KnockAway(player, enemy);
        m_hasUsedBoost = true;
    }

    void KnockAway(const PlayerController* player, AIActor* enemy) const {
        constexpr float kInFront = 3.5f;
        // The push follows the player's own velocity, so the enemy flies the way the roll was
        // going.
        if (enemy->knockbackDoer())
            enemy->knockbackDoer()->ApplyKnockback(player->specRigidbody()->Velocity, MomentumKnockback);
        GameObject* effect = MomentumVFX ? enemy->PlayEffectOnActor(MomentumVFX, {}, false, true) : nullptr;
        auto* picture = effect ? effect->GetComponent<spkBaseSprite>() : nullptr;
        if (!picture) return;
        picture->HeightOffGround = kInFront;
        // Needed after the change of height, so that the drawing depth takes it into account.
        picture->UpdateZDepth();
    }

    void HandleReceivedDamage(PlayerController* player) {
        // A hit ends the run at once: the count starts again from zero and an unspent boost is
        // lost.
        LoseMomentum();
        if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(player->sprite()))
            player->healthHaver()->UpdateCachedOutlineColor(outline, Color::Black());
    }

    // Stays false for items without the flag condition, which keeps their momentum off.
    bool m_cachedFlag = false;
    float m_motionTimer = 0;
};
CLASS(ThrownGunPassiveItem, WaitingBoostItem, MakeThrownGunsExplode, ThrownGunExplosionData,
      MakeThrownGunsReturnLikeBoomerangs, HasFlagContingentMomentum, RequiredFlag, TimeInMotion, AdditionalRollDamage,
      MomentumKnockback, MomentumVFX);
}  // namespace
