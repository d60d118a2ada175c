/*
 * Takes a toadie from standing beside the boss to being crazed or crying. WhenStarted attaches the
 * handlers and takes the first boss among the room's active enemies as MyKing. A player's shot,
 * damage or the timer in EachFrame then leads to GoCrazy, which changes the base animation and
 * switches the behaviours on. If ShouldCry is set and the king is dead, StartCrying halts it and
 * switches them off again. The flags m_isCrazed and m_isCrying keep the timer from running after
 * either change.
 */
#include "bosses/king/ZivudaZivaToadieController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/RunData.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(ZivudaZivaToadieController, OrvikBehaviour, ShouldCry, CanReturnAngry, AutoCrazeTime, PostCrazeHealth,
      scepterAnimator, hatPoint, hatVfx);

void ZivudaZivaToadieController::WhenStarted() {
    specRigidbody()->OnPreRigidbodyCollision.Add<&ZivudaZivaToadieController::HandlePreCollision>(this);
    healthHaver()->OnDamaged.Add<&ZivudaZivaToadieController::HandleDamaged>(this);
    // It has to outlive the king, because EachFrame can start the crying only after his death.
    if (ShouldCry) aiActor()->PreventAutoKillOnBossDeath = true;
    if (CanReturnAngry) healthHaver()->OnDeath.Add<&ZivudaZivaToadieController::HandleDeath>(this);
    // Without a room MyKing stays null, which IsFightOn counts as a fight in progress.
    if (!aiActor()->parentRoom) return;
    for (AIActor* enemy : aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || !enemy->healthHaver() || !enemy->healthHaver()->IsBoss()) continue;
        MyKing = enemy;
        return;
    }
}

void ZivudaZivaToadieController::WhenDestroyed() {
    StopListening();
    OrvikBehaviour::WhenDestroyed();
}

void ZivudaZivaToadieController::StopListening() {
    // Runs from GoCrazy and again on destruction, when the other components may already be gone,
    // hence the tests.
    if (specRigidbody())
        specRigidbody()->OnPreRigidbodyCollision.Remove<&ZivudaZivaToadieController::HandlePreCollision>(this);
    if (healthHaver()) healthHaver()->OnDamaged.Remove<&ZivudaZivaToadieController::HandleDamaged>(this);
}

void ZivudaZivaToadieController::EachFrame() {
    if (healthHaver()->IsDead()) return;
    // StartCrying clears MyKing, so this branch is taken once.
    if (ShouldCry && MyKing && MyKing->healthHaver()->IsDead()) {
        StartCrying();
    } else if (!m_isCrazed && !m_isCrying && AutoCrazeTime > 0 && IsFightOn()) {
        // The default AutoCrazeTime of -1 keeps the timer off. With 10, the craze comes on the
        // first frame that brings the sum above 10 seconds of fight.
        m_timer += OrvikTime::DeltaTime();
        if (m_timer <= AutoCrazeTime) return;
        GoCrazy({});
        BecomeVulnerable();
    }
}

bool ZivudaZivaToadieController::IsFightOn() const { return !MyKing || MyKing->State != AIActor::ActorState::Inactive; }

// --- Going crazy ---

// Actors pass through it while it stands there.
void ZivudaZivaToadieController::HandlePreCollision(SpeculativeRigidbody*, PixelCollider*,
                                                    SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    const Projectile* shot = otherRigidbody->projectile();
    // A player's shot counts as a hit by its touch alone, whether or not it does damage, and its
    // velocity gives the direction for the hat.
    if (shot && Is<PlayerController>(shot->Owner()))
        GetHit(otherRigidbody->Velocity);
    else if (otherRigidbody->gameActor())
        PhysicsEngine::SkipCollision = true;
}

void ZivudaZivaToadieController::HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2 damageDirection) {
    GetHit(damageDirection);
}

void ZivudaZivaToadieController::GetHit(Vector2 direction) {
    // A touch and its damage may both report the same shot; the second report must not drop things
    // or start the delay again.
    if (m_isCrazed) return;
    DropScepter();
    GoCrazy(direction);
    StartRoutine(BecomeVulnerableLater());
}

void ZivudaZivaToadieController::GoCrazy(Vector2 hatDirection) {
    LoseHat(hatDirection);
    aiAnimator()->SetBaseAnim("crazed");
    behaviorSpeculator()->SetEnabled(true);
    m_isCrazed = true;
    // This also ends the skipping of collisions with actors, which was HandlePreCollision's work.
    StopListening();
}

void ZivudaZivaToadieController::BecomeVulnerable() {
    healthHaver()->vulnerable = true;
    healthHaver()->ForceSetCurrentHealth(PostCrazeHealth);
}

Routine ZivudaZivaToadieController::BecomeVulnerableLater() {
    // A craze by hit waits a second before the new health is set, whereas the timer in EachFrame
    // sets it at once.
    co_await Seconds(1);
    BecomeVulnerable();
}

void ZivudaZivaToadieController::DropScepter() {
    if (!scepterAnimator) return;
    scepterAnimator->Play("scepter_drop");
    // Under the VFX parent the sceptre no longer moves with the toadie or goes when it does.
    scepterAnimator->transform()->SetParent(SpawnManager::Instance()->VFX);
}

void ZivudaZivaToadieController::LoseHat(Vector2 direction) {
    constexpr float kForce = 10;
    if (!hatPoint || !hatVfx) return;
    // The timer passes a zero direction, which has no length to normalise. One() stands in for it
    // and gives a throw of about (7.07, 7.07), of length 10 like the others.
    if (direction == Vector2()) direction = Vector2::One();
    GameObject* hat = SpawnManager::SpawnVFX(hatVfx, hatPoint->Position());
    hat->transform()->SetParent(SpawnManager::Instance()->VFX);
    auto* debris = GetOrAddComponent<DebrisObject>(hat);
    debris->angularVelocity = 270;
    debris->angularVelocityVariance = 0;
    debris->decayOnBounce = 0.5f;
    debris->bounceCount = 3;
    debris->canRotate = true;
    debris->Trigger(ToVector3ZUp(direction.Normalized() * kForce), 1);
}

// --- Without its king ---

void ZivudaZivaToadieController::StartCrying() {
    if (!m_isCrazed) DropScepter();
    aiAnimator()->LockFacingDirection = true;
    // Needs MyKing, so it must come before the reference is cleared below.
    aiAnimator()->SetFacingDirection(ToAngle(MyKing->CenterPosition() - aiActor()->CenterPosition()));
    aiAnimator()->PlayUntilCancelled("cry");
    aiActor()->DiesOnCollison = true;
    aiActor()->CollisionDamage = 0;
    // Health is set to PostCrazeHealth here too, even if the toadie was crazed and has lost some
    // since.
    BecomeVulnerable();
    aiActor()->ClearPath();
    aiActor()->BehaviorVelocity = {};
    specRigidbody()->Velocity = {};
    behaviorSpeculator()->Interrupt();
    behaviorSpeculator()->SetEnabled(false);
    if (CanReturnAngry) GameManager::Instance()->RunData->SpawnAngryToadie = true;
    MyKing = nullptr;
    // Left on, the handler would keep skipping collisions with actors, and DiesOnCollison needs
    // one to happen.
    specRigidbody()->OnPreRigidbodyCollision.Remove<&ZivudaZivaToadieController::HandlePreCollision>(this);
    m_isCrying = true;
}

// Takes back what StartCrying noted, so a toadie killed while crying does not return.
// StopListening leaves this handler on, so it still works after a craze.
void ZivudaZivaToadieController::HandleDeath(Vector2) { GameManager::Instance()->RunData->SpawnAngryToadie = false; }
