/*
 * Wears the table down, breaks it and lets it fall into pits. Damage picks a sprite from the break
 * frames, and reaching the last frame starts a short timer, after which hits other than explosions
 * may finish it. Each move, whether by pushing or through MoveTo, ends in OnPostMovement, which
 * looks for pits and renews the occupied cells. A break and a fall both go through DestroyCover,
 * which frees the cells before an animation, a coroutine or an immediate destruction ends the
 * table.
 */
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/loot/LootEngine.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/PlatformInterface.h"
#include "world/OccupiedCells.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/SurfaceDecorator.h"

// --- Damage ---

void FlippableCover::Damaged(float) {
    constexpr float kTimeToBreakable = 0.5f;
    const bool isStanding = !m_flipped && !prebreakFramesUnflipped.empty();
    // A standing table without frames of its own is measured against the flipped ones: its sprite
    // stays as it is, but the last frame still starts the timer.
    const std::vector<BreakFrame>& frames = isStanding ? prebreakFramesUnflipped : prebreakFrames;
    const float health = m_breakable->GetCurrentHealthPercentage() * 100;
    // Searched from the back: with frames at 75, 50 and 25 and health at 40, 25 is passed over and
    // 50 is taken. The thresholds must fall along the list for this to find the closest one. Above
    // the highest threshold nothing changes.
    auto frame = std::ranges::find_if(frames.rbegin(), frames.rend(),
                                      [health](const BreakFrame& f) { return f.healthPercentage >= health; });
    if (frame == frames.rend()) return;
    if (isStanding)
        sprite()->SetSprite(frame->sprite);
    else if (m_flipped)
        sprite()->SetSprite(GetAnimName(frame->sprite, m_flipDirection));
    // Hits while the timer runs don't prolong it.
    if (frame == frames.rbegin() && m_makeBreakableTimer <= 0) m_makeBreakableTimer = kTimeToBreakable;
}

// For a moment players see that it is about to break; then it may.
void FlippableCover::UpdateMakeBreakableTimer() {
    if (m_makeBreakableTimer <= 0) return;
    m_makeBreakableTimer -= OrvikTime::DeltaTime();
    // Just the frame in which the timer crosses 0 gets past this line; from the next one on the
    // check at the top returns.
    if (m_makeBreakableTimer > 0 || !m_breakable) return;
    m_breakable->MinHitPointsFromNonExplosions = 0;
    const bool isTutorial =
        GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::TUTORIAL;
    // A standing table takes the damage of one slide right away, while a flipped one waits for its
    // next hit.
    if (!m_flipped && !isTutorial) m_breakable->ApplyDamage(DamageReceivedOnSlide, {}, false);
}

void FlippableCover::LetShotsPass(SpeculativeRigidbody* body, PixelCollider*, SpeculativeRigidbody* other,
                                  PixelCollider*) {
    const Projectile* shot = other->projectile();
    if (!shot || !IsShotOverBy(shot->Owner())) return;
    other->RegisterSpecificCollisionException(body);  // also once he steps back
    // The exception serves later contacts of this pair; the flag drops the present one.
    PhysicsEngine::SkipCollision = true;
}

// A fall needs both fellInPit and a direction. Otherwise the table plays its break animation,
// after which the remains stay unless BreaksOnBreakAnimation is set, or it vanishes in a puff if
// it has nothing to play.
void FlippableCover::DestroyCover(bool fellInPit, std::optional<IntVector2> pushDirection) {
    auto* surface = GetComponent<SurfaceDecorator>();
    // Flip has already deregistered a flipped table and thrown off what lay on it.
    if (!m_flipped) {
        if (surface) surface->Destabilize({});
        ClearOutlines();
        Deregister();
    }
    if (m_occupiedCells) m_occupiedCells->Clear();
    spkSpriteAnimator* animator = spriteAnimator();
    if (fellInPit && pushDirection) {
        StartRoutine(StartFallAnimation(*pushDirection));
        if (PlatformInterface* platform = GameManager::Instance()->platformInterface)
            platform->AchievementUnlock(Achievement::PUSH_TABLE_INTO_PIT);
    } else if (animator && (m_flipped || animator->GetClipByName(unflippedBreakAnimation))) {
        animator->Play(m_flipped ? GetAnimName(breakAnimation, m_flipDirection) : unflippedBreakAnimation);
        if (BreaksOnBreakAnimation) animator->AnimationCompleted.Add<&FlippableCover::DestroyBrokenTable>(this);
    } else {
        LootEngine::DoDefaultPurplePoof(sprite()->WorldCenter());
        gameObject()->Destroy();
    }
    if (shadowSprite) shadowSprite->GetComponent<Renderer>()->SetEnabled(false);
    sprite()->SetIsPerpendicular(false);
    // The remains lie flat and low; the depth is updated after both values are set.
    sprite()->HeightOffGround = -1.25f;
    sprite()->UpdateZDepth();
    ForceBlank(2, 0.5f);
}

// Bypasses DestroyCover, so there is no break animation and no blank, but the cells still have to
// be freed.
void FlippableCover::HandleFlightEnded(Projectile*) {
    if (m_occupiedCells) m_occupiedCells->Clear();
    gameObject()->Destroy();
}

void FlippableCover::DestroyBrokenTable(spkSpriteAnimator*, spkSpriteAnimationClip*) { gameObject()->Destroy(); }

// --- Being pushed ---

void FlippableCover::OnRigidbodyCollision(CollisionData* collision) {
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    // A player caught inside the table would be held by it; the exception on his body lets him get
    // out.
    if (collision->Overlap && other && other->GetComponent<PlayerController>())
        other->RegisterGhostCollisionException(specRigidbody());
}

// Pushed against a shut door or a corner, it would stop up the passage, and who stands close to it shoots over it.
void FlippableCover::BreakInPassage(CollisionData* collision) {
    const SpeculativeRigidbody* other = collision->OtherRigidbody;
    // Walls have no body. Actors, minor breakables and shots don't count, since they can move away
    // or break and so don't block the table for good.
    const bool isForGood = !other || (!other->gameActor() && !other->minorBreakable() && !other->projectile());
    if (!collision->IsPushCollision || !isForGood || !m_breakable) return;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const CellData* cell = dungeon ? dungeon->data->GetCellSafe(ToIntVector2(specRigidbody()->UnitCenter())) : nullptr;
    if (cell && cell->isExitCell) m_breakable->Break(-collision->Normal);
}

void FlippableCover::OnPostMovement(SpeculativeRigidbody* body, Vector2 unitOffset, IntVector2 pixelOffset) {
    // The box tested for pits is made of whole pixels, so a move within one pixel can't change the
    // result.
    if (pixelOffset != IntVector2()) CheckForPitDeath();
    if (body->CanBePushed) sprite()->UpdateZDepth();
    if (shadowSprite) {
        shadowSprite->transform()->SetLocalPosition(sprite()->transform()->LocalPosition());
        shadowSprite->UpdateZDepth();
    }
    // The limit is a squared length: it stands for a move of 0.00001 units.
    if (unitOffset.SqrMagnitude() >= 1e-10f) UpdateCells();
}

void FlippableCover::MoveTo(Vector2 place) {
    SpeculativeRigidbody* body = specRigidbody();
    const bool isEnding = !body->IsEnabled();  // it falls or breaks
    if (isEnding || !OccupiedCells::HasCells(*body, place)) return;
    // Taken before the body moves, because both offsets for OnPostMovement are differences from
    // the old position.
    const Position before = body->Position();
    body->SetPosition(place);
    body->transform()->SetPosition(place);
    sprite()->UpdateZDepth();
    OnPostMovement(body, place - before.UnitPosition(), body->Position().PixelPosition() - before.PixelPosition());
}

// It falls to the side on which half of it has no ground.
void FlippableCover::CheckForPitDeath() {
    const SpeculativeRigidbody* body = specRigidbody();
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (body->PixelColliders.empty() || PreventPitFalls || !dungeon) return;
    if (!body->IsEnabled()) return;  // it falls already
    const PixelBox box = body->Box();
    // The upper corner names the last pixel inside the box, hence the 1: from pixel 0 to pixel 15
    // it is 16 pixels wide.
    const Vector2 min = PhysicsEngine::PixelToUnit(box.min),
                  max = PhysicsEngine::PixelToUnit(box.max + IntVector2(1, 1));
    const Vector2 center = (min + max) / 2;
    auto isPit = [&](std::initializer_list<Vector2> points) {
        return std::ranges::all_of(points, [&](Vector2 point) { return dungeon->CellSupportsFalling(point); });
    };
    std::optional<IntVector2> side;
    // Each test takes two corners and the middles of the two adjoining edges, which together bound
    // one half. With a pit under the whole table the first test wins and it falls to the left.
    if (isPit({min, {min.x, max.y}, {center.x, min.y}, {center.x, max.y}}))
        side = IntVector2(-1, 0);
    else if (isPit({max, {max.x, min.y}, {center.x, min.y}, {center.x, max.y}}))
        side = IntVector2(1, 0);
    else if (isPit({max, {min.x, max.y}, {min.x, center.y}, {max.x, center.y}}))
        side = IntVector2(0, 1);
    else if (isPit({min, {max.x, min.y}, {min.x, center.y}, {max.x, center.y}}))
        side = IntVector2(0, -1);
    if (side) DestroyCover(true, side);
}

Routine FlippableCover::StartFallAnimation(IntVector2 dir) {
    constexpr float kDuration = 0.5f, kTurn = -135;
    // The disabled body also marks the fall: CheckForPitDeath and MoveTo return when they see it,
    // so the fall can't start twice.
    specRigidbody()->SetEnabled(false);
    Transform* top = sprite()->transform();
    SetLayerRecursively(top->gameObject(), Layers::BG_Critical);
    const Vector3 spritePosition = top->Position();
    const Vector3 center = sprite()->WorldCenter();
    // The root moves to the middle of the sprite so that turning and shrinking happen around it; a
    // sprite on a child object is then put back where it was.
    transform()->SetPosition(center);
    if (top != transform()) top->SetPosition(spritePosition);
    const float turn = kTurn * static_cast<float>(dir.x);
    // That is 2.5 units a second, or 1.25 units over the fall, to which the pull downwards is
    // added frame by frame. To the right it turns by -135 degrees, to the left by 135, up or down
    // not at all. After 0.25 seconds it has half its size and half its turn.
    Vector3 velocity = dir.ToVector3() * (1.25f / kDuration);
    for (float elapsed = 0; elapsed < kDuration; elapsed += OrvikTime::DeltaTime()) {
        const float share = elapsed / kDuration;
        transform()->SetPosition(transform()->Position() + velocity * OrvikTime::DeltaTime());
        transform()->SetRotation(Quaternion::Euler(0, 0, turn * share));
        transform()->SetLocalScale(Vector3(1, 1, 1) * (1 - share));
        co_await NextFrame();
        velocity.y -= 10 * OrvikTime::DeltaTime();
    }
    GameManager::Instance()->Dungeon()->tileIndices.DoSplashAtPosition(transform()->Position());
    gameObject()->Destroy();
}
