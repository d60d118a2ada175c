/*
 * Keeps the list of bodies and moves them once a frame. Register puts a body into the list and the
 * trees; each late frame then closes gaps in the list, sorts it, prepares the bodies, moves them
 * and ends contacts that are over. Bodies that are scheduled to leave go after that. Leaving only
 * empties a body's place in the list, so a walk that is under way keeps its indices. The static
 * generators split a move into steps of one pixel.
 */
#include "physics/PhysicsEngine.h"

#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Errors.h"
#include "engine/scene/Scene.h"
#include "physics/BodyRelations.h"
#include "physics/BodyStep.h"
#include "physics/BodyTrees.h"
#include "physics/CollisionData.h"
#include "physics/GameRules.h"
#include "physics/PixelCollider.h"
#include "physics/SolidFloor.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TileGrid.h"

CLASS(SolidTileMap, Component);
CLASS(SolidFloor, Object);
CLASS(PhysicsEngine, OrvikBehaviour, TileMap, PixelsPerUnit);
LATE_FRAME_ORDER(PhysicsEngine, LateFrameOrder::Physics);

using RegistrationState = SpeculativeRigidbodyRegistrationState;

// Cuts off towards zero: 0.99 units are 15.84 pixels and become 15 here, but 16 when rounded.
int PhysicsEngine::UnitToPixel(float unit) { return Mathf::TruncateToInt(unit * 16); }
int PhysicsEngine::UnitRoundToPixel(float unit) { return Mathf::RoundToInt(unit * 16); }

TileGrid& PhysicsEngine::Tiles() {
    m_tiles->Use(GameRules::CurrentFloor(), TileMap);
    return *m_tiles;
}

void PhysicsEngine::ClearCachedTile(int x, int y) { m_tiles->ForgetTile(x, y); }
void PhysicsEngine::ClearAllCachedTiles() { m_tiles->Clear(); }

PhysicsEngine::PhysicsEngine() : m_trees(std::make_unique<BodyTrees>()), m_tiles(std::make_unique<TileGrid>()) {}
PhysicsEngine::~PhysicsEngine() = default;

void PhysicsEngine::WhenCreated() {
    SetInstance(this);
    if (!TileMap) TileMap = FindFirst<SolidTileMap>();
}

void PhysicsEngine::WhenDestroyed() {
    // Another engine may have taken over as the instance by now, and its state must stay.
    if (Instance() == this) {
        SetInstance(nullptr);
        PendingCastResult = nullptr;
    }
    OrvikBehaviour::WhenDestroyed();
}

void PhysicsEngine::InferRegistration(SpeculativeRigidbody* rigidbody) {
    if (rigidbody->PhysicsRegistration != RegistrationState::Unknown) return;
    auto isIn = [&](const auto& bodies) {
        return std::ranges::find(bodies, rigidbody, &Ref<SpeculativeRigidbody>::Identity) != bodies.end();
    };
    // A scheduled body is still in the main list too, so the list of those that leave has to be
    // asked first.
    rigidbody->PhysicsRegistration = isIn(m_deregisterRigidBodies) ? RegistrationState::DeregisterScheduled
                                     : isIn(m_rigidbodies)         ? RegistrationState::Registered
                                                                   : RegistrationState::Deregistered;
}

void PhysicsEngine::Register(SpeculativeRigidbody* rigidbody) {
    if (!rigidbody) return;
    InferRegistration(rigidbody);
    if (rigidbody->PhysicsRegistration == RegistrationState::Deregistered) {
        // Makes the passes at the end of the step run at least once for the new body; they lower
        // the flags again when nothing needs them.
        SpeculativeRigidbody::s_haveGhostExceptions = SpeculativeRigidbody::s_haveTriggerCollisions = true;
        rigidbody->m_transform = rigidbody->gameObject()->transform();
        m_rigidbodies.push_back(rigidbody);
        rigidbody->proxyId = m_trees->Add(*rigidbody);
    } else if (rigidbody->PhysicsRegistration == RegistrationState::DeregisterScheduled) {
        // The body never left the list or the trees, so it is enough to call off its removal.
        std::erase(m_deregisterRigidBodies, rigidbody);
    }
    rigidbody->PhysicsRegistration = RegistrationState::Registered;
}

void PhysicsEngine::DeregisterWhenAvailable(SpeculativeRigidbody* rigidbody) {
    if (!rigidbody) return;
    InferRegistration(rigidbody);
    // Lets a body into the list only once, so that it is not removed twice.
    if (rigidbody->PhysicsRegistration != RegistrationState::Registered) return;
    m_deregisterRigidBodies.push_back(rigidbody);
    rigidbody->PhysicsRegistration = RegistrationState::DeregisterScheduled;
}

void PhysicsEngine::Deregister(SpeculativeRigidbody* rigidbody) {
    if (!rigidbody) return;
    InferRegistration(rigidbody);
    if (rigidbody->PhysicsRegistration == RegistrationState::Deregistered) return;
    // Otherwise the end of the frame would remove it a second time, when its proxyId is already
    // -1.
    std::erase(m_deregisterRigidBodies, rigidbody);
    Remove(rigidbody);
}

void PhysicsEngine::Remove(SpeculativeRigidbody* rigidbody) {
    // The others keep their places, since a step may be walking the list.
    auto found = std::ranges::find(m_rigidbodies, rigidbody, &Ref<SpeculativeRigidbody>::Identity);
    if (found != m_rigidbodies.end()) *found = nullptr;
    m_hasGaps = true;
    m_trees->Remove(rigidbody->proxyId, *rigidbody);
    rigidbody->proxyId = -1;
    rigidbody->PhysicsRegistration = RegistrationState::Deregistered;
}

void PhysicsEngine::UpdatePosition(SpeculativeRigidbody* specRigidbody) {
    if (specRigidbody->proxyId >= 0 && HasInstance())
        Instance()->m_trees->Follow(specRigidbody->proxyId, *specRigidbody, specRigidbody->Box());
}

// Steps along the axis that has done the smaller share of its way, and vertically when both are
// equal. For (3, 2) that gives up, right, right, up, right, each with a fifth of the time. An axis
// without pixels is finished from the start, so its share is never divided by zero.
void PhysicsEngine::PixelMovementGenerator(IntVector2 pixelsToMove, StepList& steps) {
    steps.clear();
    int count = std::abs(pixelsToMove.x) + std::abs(pixelsToMove.y);
    IntVector2 done;
    while (done != pixelsToMove) {
        auto shareOf = [](int part, int whole) { return std::abs(static_cast<float>(part) / whole); };
        bool isHorizontal =
            done.y == pixelsToMove.y ||
            (done.x != pixelsToMove.x && shareOf(done.x, pixelsToMove.x) < shareOf(done.y, pixelsToMove.y));
        IntVector2 step =
            isHorizontal ? IntVector2(pixelsToMove.x > 0 ? 1 : -1, 0) : IntVector2(0, pixelsToMove.y > 0 ? 1 : -1);
        steps.push_back({step, 1.0f / count});
        done += step;
    }
}

namespace {
// The borders between pixels that a motion crosses along one axis.
struct Crossings {
    float remainder;  // from the middle of the pixel
    float velocity;
    int left;
    // Half a pixel of 1/16 unit, signed by the direction.
    float toBorder;

    Crossings(float remainder, float velocity, int pixels)
        : remainder(remainder),
          velocity(velocity),
          left(std::abs(pixels)),
          toBorder(pixels > 0 ? 1 / 32.0f : -1 / 32.0f) {}
    // Counts from the last step, not from the start of the move. A remainder already past the
    // border gives 0 rather than a negative time.
    float Time() const { return std::max(0.0f, (toBorder - remainder) / velocity); }
    int Cross() {
        --left;
        // Now at the near edge of the next pixel, so the following border is a whole pixel away.
        remainder = -toBorder;
        return toBorder > 0 ? 1 : -1;
    }
};
}  // namespace

// Takes whichever border comes first and moves the other axis along for the same time. From the
// middle of a pixel with velocity (2, 1) and pixels (2, 1), the steps are right, up, right, each
// after 1/64 second. The time of an axis with no pixels left is ignored.
void PhysicsEngine::PixelMovementGenerator(Vector2 remainder, Vector2 velocity, IntVector2 pixelsToMove,
                                           StepList& steps) {
    steps.clear();
    Crossings x(remainder.x, velocity.x, pixelsToMove.x), y(remainder.y, velocity.y, pixelsToMove.y);
    while (x.left || y.left) {
        float timeX = x.Time(), timeY = y.Time();
        if (x.left && (!y.left || timeX < timeY)) {
            steps.push_back({{x.Cross(), 0}, timeX});
            y.remainder += velocity.y * timeX;
        } else {
            steps.push_back({{0, y.Cross()}, timeY});
            x.remainder += velocity.x * timeY;
        }
    }
}

// Walks by index and reads the size anew, so bodies registered meanwhile are reached too. Since
// next moves on before the callback, a walk that breaks off resumes with the following body
// instead of repeating the same one.
template <class Callback>
void PhysicsEngine::ForEachActiveRigidbody(Callback&& callback) {
    size_t next = 0;
    auto callRest = [&] {
        while (next < m_rigidbodies.size()) {
            SpeculativeRigidbody* rigidbody = m_rigidbodies[next++].operator->();
            if (rigidbody && rigidbody->m_isAwake) callback(rigidbody);
        }
    };
    while (next < m_rigidbodies.size()) GuardCallback(callRest);
}

void PhysicsEngine::EachFrameLate() {
    constexpr int kFramesAtRest = 5;
    if (Time::TimeScale() == 0 || OrvikTime::DeltaTime() == 0 || !GameRules::CurrentFloor()) return;
    // The first five frames that get this far move nothing; paused ones are not counted. Removals
    // below happen either way.
    if (++m_frameCount > kFramesAtRest) MoveRigidbodies();
    for (SpeculativeRigidbody* rigidbody : m_deregisterRigidBodies) Remove(rigidbody);
    m_deregisterRigidBodies.clear();
}

void PhysicsEngine::MoveRigidbodies() {
    // Has to come before sorting, which reads each entry without a check for null.
    if (m_hasGaps) std::erase_if(m_rigidbodies, [](const auto& rigidbody) { return !rigidbody.Identity(); });
    m_hasGaps = false;
    SortRigidbodies();
    Tiles();  // from here on those of the current floor
    OnPreRigidbodyMovement();
    // All bodies are prepared before the first one moves, so none runs into another that is not
    // ready.
    ForEachActiveRigidbody([&](SpeculativeRigidbody* rigidbody) {
        if (!rigidbody->NeedsPreparation()) return;
        InferRegistration(rigidbody);
        rigidbody->PrepareForStep();
    });
    ForEachActiveRigidbody([&](SpeculativeRigidbody* rigidbody) {
        if (!rigidbody->IsIdle() && !BodyStep::FlyFreely(*this, *rigidbody)) BodyStep(*this, rigidbody).Run();
    });
    OnPostRigidbodyMovement();
    if (SpeculativeRigidbody::s_haveTriggerCollisions) EndTriggerCollisions();
    if (SpeculativeRigidbody::s_haveGhostExceptions) EndGhostExceptions();
}

void PhysicsEngine::EndTriggerCollisions() {
    // Lowered before the walk and not written after it, so a handler that registers a body can
    // raise it again for the next frame.
    SpeculativeRigidbody::s_haveTriggerCollisions = false;
    for (size_t i = 0; i < m_rigidbodies.size(); ++i) {
        SpeculativeRigidbody* rigidbody = m_rigidbodies[i];
        if (!rigidbody || !rigidbody->HasTriggerCollisions) continue;
        SpeculativeRigidbody::s_haveTriggerCollisions = true;
        EndTriggerCollisions(rigidbody);
    }
}

void PhysicsEngine::EndGhostExceptions() {
    SpeculativeRigidbody::s_haveGhostExceptions = false;
    // Walks with iterators, so updating the exceptions must not register bodies. Those asleep are
    // not updated, but what they still hold keeps the flag raised.
    for (SpeculativeRigidbody* rigidbody : m_rigidbodies) {
        if (!rigidbody || !rigidbody->m_relations) continue;
        if (rigidbody->m_isAwake) rigidbody->UpdateGhostCollisionExceptions();
        if (!rigidbody->m_relations->ghostExceptions.empty()) SpeculativeRigidbody::s_haveGhostExceptions = true;
    }
}

// Carriers move before what they carry, and pushers before what they push.
void PhysicsEngine::SortRigidbodies() {
    int last = 0;
    bool isSorted = true;
    for (size_t i = 0; i < m_rigidbodies.size(); ++i) {
        SpeculativeRigidbody* rigidbody = m_rigidbodies[i].operator->();
        // Lower goes first: 0 pushes and cannot be pushed, 1 does both, 2 cannot push. Those that
        // carry nothing come 3 later, so one of them that pushes and can be pushed gets 4.
        int rank = !rigidbody->CanPush ? 2 : rigidbody->CanBePushed ? 1 : 0;
        rigidbody->SortHash = static_cast<int8_t>(rigidbody->CanCarry ? rank : rank + 3);
        isSorted = isSorted && last <= rigidbody->SortHash;
        last = rigidbody->SortHash;
    }
    // A stable sort keeps bodies of equal rank in their former order, so their turns do not change
    // from frame to frame.
    if (!isSorted)
        std::ranges::stable_sort(m_rigidbodies, {}, [](const auto& rigidbody) { return rigidbody->SortHash; });
}

void PhysicsEngine::EndTriggerCollisions(SpeculativeRigidbody* rigidbody) {
    for (size_t i = 0; i < rigidbody->PixelColliders.size(); ++i) {
        Ref<PixelCollider> collider = rigidbody->PixelColliders[i];
        // Handlers may change the list.
        for (size_t left = collider->TriggerCollisions().size(); left > 0; --left) {
            // If a handler cuts a list of three down to one, the second place is skipped and the
            // first still gets its turn.
            if (left > collider->TriggerCollisions().size()) continue;
            // A copy, since handlers may change the list while the contact is still needed.
            TriggerCollisionData contact = collider->TriggerCollisions()[left - 1];
            // Who is switched off notices nothing, but must not keep somebody who is gone until he is on again.
            const bool isGone = !contact.SpecRigidbody;
            const bool hasEnded = isGone || (!contact.FirstFrame && !contact.ContinuedCollision);
            SpeculativeRigidbody* other = contact.SpecRigidbody.operator->();
            if (hasEnded && (isGone || !contact.Notified)) {
                rigidbody->OnExitTrigger(other, rigidbody);
                // Checked only now, because the first handler may have destroyed the other body.
                if (IsAlive(other)) other->OnExitTrigger(rigidbody, other);
            }
            if (!contact.Notified) PixelCollider::MarkTriggerCollision(collider, contact.PixelCollider);
            if (hasEnded) PixelCollider::EndTriggerCollision(collider, contact.PixelCollider);
        }
    }
}
