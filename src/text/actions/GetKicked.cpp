// A character that players kick about the room, and into pits.
#include "actors/AIAnimator.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/TalkDoerLite.h"
#include "text/actions/NpcAction.h"
#include "world/SpawnManager.h"

namespace {
// Each visit to the state gives one kick; the flight that follows is driven by the body's own
// events, after the action has finished.
class GetKicked : public NpcAction {
public:
    ScriptObject gameObject;  // the owner when there is none
    int kickCount = 1;        // the number of the next animation

    void OnAwake() override { ListenToBody(); }

    void OnEnter() override {
        ListenToBody();
        PlayerController* kicker = TalkingOrLeadingPlayer();
        // Without an AIAnimator the target neither plays a kick nor flies; the kicker's own
        // animation still runs.
        if (Target()->GetComponent<AIAnimator>()) {
            PlayKick();
            if (kicker && Body()) FlyFrom(kicker->CenterPosition());
        }
        if (kicker) PlayKickOf(kicker);
        Finish();
    }

private:
    static constexpr int kKickAnimations = 8;

    GameObject* Target() const { return gameObject.Value() ? gameObject.Value().Get() : Owner(); }
    SpeculativeRigidbody* Body() const { return Target()->GetComponent<SpeculativeRigidbody>(); }

    // For the rest of its life.
    void ListenToBody() {
        SpeculativeRigidbody* body = Body();
        // A missing body leaves the flag down, so OnEnter can try again after OnAwake; once it is
        // up, the handlers aren't added twice.
        if (!body || std::exchange(m_isListening, true)) return;
        body->OnPostRigidbodyMovement.Add<&GetKicked::HandleMoved>(this);
        body->OnRigidbodyCollision.Add<&GetKicked::HandleRigidbodyCollision>(this);
        body->OnTileCollision.Add<&GetKicked::Bounce>(this);
    }

    void PlayKick() {
        Target()->GetComponent<AIAnimator>()->PlayUntilCancelled("kick" + std::to_string(kickCount), true);
        // Runs from 1 to 8 and around: 3 % 8 + 1 is 4, and 8 % 8 + 1 is 1.
        kickCount = kickCount % kKickAnimations + 1;
    }

    void FlyFrom(Vector2 kicker) const {
        constexpr float kSpeed = 3;
        // Adds to the velocity it has, so a kick during flight bends the course instead of
        // replacing it.
        Body()->Velocity += (Body()->UnitCenter() - kicker).Normalized() * kSpeed;
        SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/VFX_BrindlecrestHit"), Body()->UnitCenter(), {}, true);
    }

    void PlayKickOf(PlayerController* kicker) const {
        static constexpr const char* kAnimations[] = {"tablekick_down", "tablekick_right", "tablekick_up",
                                                      "tablekick_right"};
        // Points from the character to the kicker; the result is an index into the four names
        // above.
        const int side = OrvikMathCollege::VectorToQuadrant(kicker->CenterPosition() - NpcCenter());
        kicker->QueueSpecificAnimation(kAnimations[side]);
    }

    // --- On the way ---

    void HandleMoved(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta) {
        constexpr float kFriction = 5;
        const float speed = body->Velocity.Magnitude();
        // Takes off 5 units of speed per second and stops at zero: at 3 with a step of 0.02, 2.9
        // remains. The direction is kept, as only the length is scaled.
        const float slower = std::max(speed - kFriction * OrvikTime::DeltaTime(), 0.0f);
        // The test keeps a body at rest from dividing by zero.
        body->Velocity = speed > 0 ? body->Velocity * (slower / speed) : Vector2();
        Dungeon* floor = GameManager::Instance()->Dungeon();
        const Vector2 corners[] = {body->UnitTopLeft(), body->UnitTopRight(), body->UnitBottomLeft(),
                                   body->UnitBottomRight()};
        // All four corners must be over the pit, so a body that only overlaps its edge goes on
        // sliding.
        const bool isOverPit =
            floor && std::ranges::all_of(corners, [floor](Vector2 corner) { return floor->ShouldReallyFall(corner); });
        // The flag is touched only over a pit, and then keeps later movement events from starting
        // a second fall.
        if (isOverPit && !std::exchange(m_isFalling, true)) floor->StartRoutine(HandlePitfall(body));
    }

    void HandleRigidbodyCollision(CollisionData* collision) {
        constexpr float kShotSpeed = 1.5f;
        const Projectile* projectile = collision->OtherRigidbody->projectile();
        if (!projectile) return Bounce(collision);
        collision->MyRigidbody->Velocity += projectile->LastVelocity.Normalized() * kShotSpeed;
        const auto* animator = Target()->GetComponent<AIAnimator>();
        // A hail of shots pushes each time but doesn't restart the animation until the current
        // clip has run through.
        if (animator && animator->CurrentClipProgress() >= 1) PlayKick();
    }

    void Bounce(CollisionData* collision) {
        const Vector2 velocity = collision->MyRigidbody->Velocity;
        const float back = ToAngle(-velocity), normal = ToAngle(collision->Normal);
        // Mirrors the way back about the normal. For a flight right and down at -45 degrees, back
        // is 135; with a normal of 90, 135 + 2 * (90 - 135) gives 45, so it leaves right and up at
        // the same speed.
        const float angle = OrvikMathCollege::ClampAngle360(back + 2 * (normal - back));
        PhysicsEngine::PostSliceVelocity = OrvikMathCollege::DegreesToVector(angle, velocity.Magnitude());
    }

    // It comes down where the pit leads.
    static FreeRoutine HandlePitfall(Ref<SpeculativeRigidbody> body) {
        constexpr float kFallSpeed = 0.125f;
        Ref<RoomHandler> room = GetAbsoluteRoom(body->UnitCenter());
        Ref<TalkDoerLite> npc = body->GetComponent<TalkDoerLite>();
        if (npc && room) room->DeregisterInteractable(npc);
        body->Velocity = body->Velocity.Normalized() * kFallSpeed;
        Ref<AIAnimator> animator = body->aiAnimator();
        if (animator) animator->PlayUntilFinished("pitfall");
        while (animator && animator->IsPlaying("pitfall")) co_await NextFrame();
        // Frames have passed, so the body may be gone; the animator is checked anew for the same
        // reason.
        if (!body) co_return;
        if (animator) animator->PlayUntilCancelled("kick1");
        body->Velocity = {};
        const RoomHandler* below = room ? room->TargetPitfallRoom.Get() : nullptr;
        const Transform* arrival = below && below->hierarchyParent ? FindArrival(*below->hierarchyParent) : nullptr;
        if (!arrival) co_return;
        room->ReleaseContent(body->transform());  // else it would sleep down there once that room is out of sight
        body->transform()->SetPosition(arrival->Position() + Vector3(1, 1, 0));
        // Comes after the move, so that the physics body takes up its new position.
        body->Reinitialize();
        // The old room no longer lists it, so it is entered here to stay open to interaction.
        if (npc) RoomHandler::unassignedInteractableObjects.emplace_back(npc.Get());
    }

    static const Transform* FindArrival(Transform& room) {
        for (const Transform* child : room.gameObject()->GetComponentsInChildren<Transform>(true))
            if (child->gameObject()->Name() == "Arrival") return child;
        return nullptr;
    }

    bool m_isListening = false;
    bool m_isFalling = false;  // for good: it falls only once
};
CLASS(GetKicked, NpcAction, gameObject, kickCount);
}  // namespace
