/*
 * Lets an object pour goop around itself, either at intervals or when something happens to it.
 * WhenStarted finds the manager for the goop and subscribes to the chosen events; these and the
 * timer in EachFrame all end in GoopItUp. That finds the centre, draws a radius and has the
 * manager lay a circle, at once or over time. GoopPlaceable, a separate and simpler source, pours
 * a circle when its room is entered.
 */
#include "world/goop/GoopDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ArcProjectile.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

CLASS(GoopDoer, OrvikBehaviour, goopDefinition, positionSource, goopCenter, updateTiming, updateFrequency, isTimed,
      goopTime, updateOnPreDeath, updateOnDeath, updateOnAnimFrames, updateOnCollision, updateOnGrounded,
      updateOnDestroy, defaultGoopRadius, suppressSplashes, goopSizeVaries, varyCycleTime, radiusMin, radiusMax,
      goopSizeRandom, UsesDispersalParticles, DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency,
      DispersalParticleSystemPrefab);

void GoopDoer::WhenStarted() {
    m_gooper = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopDefinition);
    // Each subscription needs both its flag and the component, so a flag without the component
    // does nothing.
    if (updateOnAnimFrames && spriteAnimator())
        spriteAnimator()->AnimationEventTriggered.Add<&GoopDoer::HandleAnimationEvent>(this);
    if (updateOnPreDeath && healthHaver()) healthHaver()->OnPreDeath.Add<&GoopDoer::HandleDeath>(this);
    if (updateOnDeath && healthHaver()) healthHaver()->OnDeath.Add<&GoopDoer::HandleDeath>(this);
    if (updateOnCollision && specRigidbody()) specRigidbody()->OnCollision.Add<&GoopDoer::HandleCollision>(this);
    if (updateOnGrounded) {
        if (debris()) debris()->OnGrounded.Add<&GoopDoer::HandleDebrisGrounded>(this);
        // The cast gives null for other projectiles, which then don't pour on landing.
        if (auto* arcing = As<ArcProjectile>(projectile())) arcing->OnGrounded.Add<&GoopDoer::GoopItUp>(this);
    }
    if (UsesDispersalParticles && !m_dispersalParticles)
        m_dispersalParticles = GlobalDispersalParticleManager::GetSystemForPrefab(DispersalParticleSystemPrefab);
}

void GoopDoer::HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frameNum) {
    // Only frames that carry this event text pour; other events of the clip are ignored.
    if (clip->GetFrame(frameNum).eventInfo == "goop") GoopItUp();
}
void GoopDoer::HandleDeath(Vector2 finalDamageDirection) { GoopItUp(); }
void GoopDoer::HandleCollision(CollisionData* collisionData) { GoopItUp(); }
void GoopDoer::HandleDebrisGrounded(DebrisObject* landed) { GoopItUp(); }

void GoopDoer::WhenDestroyed() {
    // Comes before the base class cleans up, since FindCenter still reads the components. Without
    // a manager, as when WhenStarted never ran, it isn't called at all.
    if (updateOnDestroy && m_gooper) GoopItUp();
    OrvikBehaviour::WhenDestroyed();
}

bool GoopDoer::ShouldUpdate() const {
    constexpr float kMoves = 0.0001f;
    // Any timing other than Always and IfMoving gives false, which leaves the pouring to the
    // events.
    if (updateTiming != UpdateTiming::IfMoving) return updateTiming == UpdateTiming::Always;
    Vector2 velocity = specRigidbody() ? specRigidbody()->Velocity : Vector2();
    const bool isLed = aiAnimator() && aiAnimator()->NeedMove;  // by the host, without a speed of its own
    return isLed || std::abs(velocity.x) > kMoves || std::abs(velocity.y) > kMoves;
}

void GoopDoer::EachFrame() {
    // Counts even while the timer rests, because GoopItUp compares it for pours started by events
    // too.
    m_timeSinceLastGoop += OrvikTime::DeltaTime();
    if (!ShouldUpdate()) return;
    // Enemies hold back until they are both engaged and awake. This stops only the timer; their
    // events still pour.
    if (const AIActor* enemy = aiActor(); enemy && (!enemy->HasBeenEngaged() || !enemy->HasBeenAwoken())) return;
    m_updateTimer -= OrvikTime::DeltaTime();
    if (m_updateTimer > 0) return;
    GoopItUp();
    // Starts again even if GoopItUp laid nothing, and there is at most one pour in a frame.
    m_updateTimer = updateFrequency;
}

// An empty result means no goop now, as with a disabled hitbox. GroundCenter and HitBoxCenter need
// a specRigidbody and SpecifyObject a goopCenter, while a missing sprite falls back to the
// object's own position.
std::optional<Vector2> GoopDoer::FindCenter() const {
    switch (positionSource) {
        case PositionSource::SpriteCenter:
            if (sprite()) return sprite()->WorldCenter();
            break;
        case PositionSource::GroundCenter: return specRigidbody()->GetUnitCenter(ColliderType::Ground);
        case PositionSource::HitBoxCenter: {
            const PixelCollider* hitBox = specRigidbody()->HitboxPixelCollider();
            if (!hitBox || !hitBox->Enabled) return {};
            return hitBox->UnitCenter();
        }
        case PositionSource::SpecifyObject: return goopCenter->transform()->Position();
    }
    return transform()->Position();
}

float GoopDoer::DrawRadius() const {
    if (!goopSizeVaries) return defaultGoopRadius;
    if (goopSizeRandom) return Random::Range(radiusMin, radiusMax);
    // Goes up for one varyCycleTime and down for the next: with 2 seconds, game time 3 gives 0.5.
    // The cycle has to be above 0. As it follows the game time, doers with the same cycle swell
    // together.
    float progress = Mathf::PingPong(Time::GameTime(), varyCycleTime) / varyCycleTime;
    return OrvikMathCollege::SmoothLerp(radiusMin, radiusMax, progress);
}

void GoopDoer::GoopItUp() {
    std::optional<Vector2> center = FindCenter();
    if (!center || !m_gooper) return;
    // Zero stands for no pour so far.
    bool isSameSpot = m_lastGoopPosition != Vector2::Zero() && Vector2::Distance(*center, m_lastGoopPosition) < 0.2f;
    // The last timed circle here is still growing, so a second one on top is spared.
    if (isTimed && isSameSpot && m_timeSinceLastGoop < goopTime) return;
    float radius = DrawRadius();
    if (isTimed)
        m_gooper->TimedAddGoopCircle(*center, radius, goopTime, suppressSplashes);
    else
        m_gooper->AddGoopCircle(*center, radius, -1, suppressSplashes);
    if (UsesDispersalParticles) DoDispersalParticles(*center, radius);
    m_lastGoopPosition = *center;
    m_timeSinceLastGoop = 0;
}

void GoopDoer::DoDispersalParticles(Vector2 posStart, float radius) {
    if (!m_dispersalParticles) return;
    // Grows with the area: radius 2 and density 3 give 12 particles.
    int count = Mathf::RoundToInt(radius * radius * DispersalDensity);
    for (int i = 0; i < count; ++i) {
        // Two random factors draw the particles towards the centre.
        Vector2 place = posStart + Random::InsideUnitCircle() * Random::Range(0.0f, radius);
        // Smooth noise over the place, so that particles near each other drift in similar
        // directions.
        Vector3 drift = OrvikMathCollege::DegreesToVector(360 * Noise::Perlin(place.x / 3, place.y / 3));
        Vector3 scattered = Random::InsideUnitSphere();
        float coherency = Mathf::Clamp01(Random::Range(DispersalMinCoherency, DispersalMaxCoherency));
        Particle particle = m_dispersalParticles->NewParticle();
        particle.position = place;
        // At a coherency of 0 a particle follows the drift alone, at 1 the random direction alone.
        particle.velocity = Vector3::Lerp(drift, scattered, coherency) * m_dispersalParticles->startSpeed.max;
        m_dispersalParticles->Emit(particle);
    }
}

// Pours one circle when the first player comes into the room.
class GoopPlaceable : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<GoopDefinition> goop;
    float radius = 1;

    void ConfigureOnPlacement(RoomHandler* room) override {
        // Kept for PlayerEntered, which needs the room to unsubscribe.
        m_room = room;
        room->Entered.Add<&GoopPlaceable::PlayerEntered>(this);
    }

private:
    void PlayerEntered(PlayerController* playerController) {
        // Half a unit on, from the corner of the cell to its middle.
        Vector2 center = transform()->Position() + Vector3(0.5f, 0.5f, 0);
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->AddGoopCircle(center, radius);
        // Makes this the only pour, however often the room is entered later.
        m_room->Entered.Remove<&GoopPlaceable::PlayerEntered>(this);
    }

    Ref<RoomHandler> m_room;
};
CLASS(GoopPlaceable, DungeonPlaceableBehaviour, goop, radius);
