/*
 * Lets a player steer an enemy and fire its attacks. The start makes an invisible target and ties
 * owner and enemy with a cable; each frame the target moves to the owner's aim point, the enemy
 * aims at it, and the owner's input drives movement and attacks. The enemy's own targeting and
 * movement behaviours are removed, while its attacks stay and wait for a press. The owner has to
 * be set before WhenStarted, which reads it at once.
 */
#include "actors/MindControlEffect.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/GameActor.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootGunBehavior.h"
#include "ai/TeleportBehavior.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/ResourceCache.h"
#include "world/effects/ArbitraryCableDrawer.h"

// An invisible target for enemies that somebody steers.
class NonActor : public GameActor {
public:
    Gun* CurrentGun() const override { return nullptr; }
    Transform* GunPivot() const override { return nullptr; }
    bool SpriteFlipped() const override { return false; }
    Vector3 SpriteDimensions() const override { return {}; }

    // Empty, so that GameActor's own versions don't run on what is only a place to aim at.
    void WhenCreated() override {}
    void EachFrame() override {}
};
CLASS(NonActor, GameActor);

CLASS(MindControlEffect, OrvikBehaviour);

void MindControlEffect::WhenStarted() {
    CreateFakeTarget();
    auto* cable = gameObject()->AddComponent<ArbitraryCableDrawer>();
    // The cable wants offsets from each transform, so the centres of both actors are converted
    // here, once.
    cable->Attach1Offset = owner->CenterPosition() - Vector2(owner->transform()->Position());
    cable->Attach2Offset = aiActor()->CenterPosition() - Vector2(transform()->Position());
    cable->Initialize(owner->transform(), transform());
    aiActor()->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Controller_Status"),
                                 {0, specRigidbody()->HitboxPixelCollider()->UnitHeight()}, true, false, true);
}

void MindControlEffect::CreateFakeTarget() {
    GameObject* target = GameObject::Create("fake target");
    auto* body = target->AddComponent<SpeculativeRigidbody>();
    // The target follows the aim anywhere, so it must neither block, push nor carry what it meets
    // there.
    body->CollideWithTileMap = body->CollideWithOthers = false;
    body->CanBeCarried = body->CanBePushed = body->CanCarry = false;
    body->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::TileBlocker, 0, 0, 4, 4)};
    body->Initialize();
    m_fakeActor = target->AddComponent<NonActor>();
    m_fakeActor->HasShadow = false;
}

void MindControlEffect::WhenDestroyed() {
    // The target is an object of its own and wouldn't go with this one.
    if (m_fakeActor) m_fakeActor->gameObject()->Destroy();
    OrvikBehaviour::WhenDestroyed();
}

void MindControlEffect::EachFrame() {
    if (aiActor()) AimEnemy();
    const TombrelActions* actions =
        behaviorSpeculator() ? OrvikInput::GetInstanceForPlayer(owner->PlayerIDX)->ActiveActions() : nullptr;
    if (!actions) return;
    GateAttacks(*actions);
    TakeOverBehaviors();
    // Added rather than assigned, which keeps what others have imparted.
    aiActor()->ImpartedVelocity += actions->Move.Value() * aiActor()->MovementSpeed;
}

void MindControlEffect::AimEnemy() {
    AIActor* enemy = aiActor();
    // Set again each frame, so that a change made elsewhere doesn't last.
    enemy->SetCanTargetEnemies(true);
    enemy->SetCanTargetPlayers(false);
    enemy->PlayerTarget = m_fakeActor;
    enemy->OverrideTarget = nullptr;
    m_fakeActor->transform()->SetPosition(owner->unadjustedAimPoint);
    // The transform was moved directly, so the body is set up again at the new place before the
    // aim is taken.
    m_fakeActor->specRigidbody()->Reinitialize();
    if (aiShooter()) aiShooter()->AimAtPoint(m_fakeActor->CenterPosition());
}

// After an attack the enemy waits for the next press.
void MindControlEffect::GateAttacks(const TombrelActions& actions) {
    BehaviorSpeculator* speculator = behaviorSpeculator();
    bool isAttacking = speculator->ActiveContinuousAttackBehavior();
    // A press clears both the cooldown and the flag. The flag is set once a continuous attack is
    // seen running, and when that attack is over the cooldown becomes the largest float, which no
    // waiting outlasts, so only another press opens the next cycle.
    if (speculator->AttackCooldown() > 0) {
        if (!actions.ShootAction.WasPressed()) return;
        m_attackedThisCycle = false;
        speculator->SetAttackCooldown(0);
    } else if (!m_attackedThisCycle) {
        m_attackedThisCycle = isAttacking;
    } else if (!isAttacking) {
        speculator->SetAttackCooldown(std::numeric_limits<float>::max());
    }
}

void MindControlEffect::TakeOverBehaviors() {
    BehaviorSpeculator* speculator = behaviorSpeculator();
    if (!speculator->TargetBehaviors.empty() || !speculator->MovementBehaviors.empty()) {
        // Interrupted while the behaviours are still listed, then cleared. The lists are empty
        // afterwards, so this block runs again only if something refills them.
        speculator->Interrupt();
        aiActor()->BehaviorOverridesVelocity = false;  // some movements set it each time anew
        speculator->TargetBehaviors.clear();
        speculator->MovementBehaviors.clear();
        speculator->RefreshBehaviors();
    }
    for (AttackBehaviorBase* attack : speculator->AttackBehaviors) AdjustAttack(attack);
}

void MindControlEffect::AdjustAttack(AttackBehaviorBase* attack) {
    if (auto* group = As<AttackBehaviorGroup>(attack))
        for (int i = 0; i < group->Count(); ++i) AdjustAttack(group->GetAttackBehavior(i));
    auto* basic = As<BasicAttackBehavior>(attack);
    if (!basic) return;
    // Without a cooldown of its own the attack is paced by GateAttacks alone.
    basic->Cooldown = 0;
    basic->RequiresLineOfSight = false;
    basic->MinRange = basic->Range = -1;
    if (auto* teleport = As<TeleportBehavior>(attack)) {  // which he can't do for it
        teleport->RequiresLineOfSight = true;
        // Replaces the -1 set above: no distance is both at least 1000 and at most 0.1.
        teleport->MinRange = 1000;
        teleport->Range = 0.1f;
    }
    if (auto* gun = As<ShootGunBehavior>(attack)) gun->LineOfSight = gun->EmptiesClip = gun->RespectReload = false;
}
