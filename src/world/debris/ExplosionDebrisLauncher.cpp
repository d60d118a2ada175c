/*
 * Throws shards made from randomly chosen templates, either all around or in an arc about a
 * direction. WhenStarted ties the launch to the death of an actor, the moment before it, or an
 * animation event, as the settings ask. The direction given before death is stored, since the
 * animation event that may follow brings none of its own.
 */
#include "world/debris/ExplosionDebrisLauncher.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(ExplosionDebrisLauncher, OrvikBehaviour, minShards, maxShards, minExpulsionForce, maxExpulsionForce,
      specifyArcDegrees, arcDegrees, angleVariance, debrisSources, UsesCustomAxialVelocity, CustomAxialVelocity,
      SpecifyActor, LaunchOnActorPreDeath, LaunchOnActorDeath, LaunchOnAnimationEvent, SpecifyAnimator, EventName,
      UseDeathDir);

void ExplosionDebrisLauncher::WhenStarted() {
    // Without a chosen actor or animator the launcher uses its own.
    if (!SpecifyActor) SpecifyActor = aiActor();
    if (!SpecifyAnimator) SpecifyAnimator = spriteAnimator();
    if (HealthHaver* health = SpecifyActor ? SpecifyActor->healthHaver() : nullptr) {
        if (LaunchOnActorDeath)
            health->OnDeath
                .Add<static_cast<void (ExplosionDebrisLauncher::*)(Vector2)>(&ExplosionDebrisLauncher::Launch)>(this);
        // The animation event needs this handler too, because it stores the death direction.
        if (LaunchOnActorPreDeath || LaunchOnAnimationEvent)
            health->OnPreDeath.Add<&ExplosionDebrisLauncher::HandlePreDeath>(this);
    }
    if (LaunchOnAnimationEvent && SpecifyAnimator)
        SpecifyAnimator->AnimationEventTriggered.Add<&ExplosionDebrisLauncher::HandleAnimationEvent>(this);
}

void ExplosionDebrisLauncher::HandlePreDeath(Vector2 direction) {
    m_deathDir = direction;
    if (LaunchOnActorPreDeath) Launch(direction);
}

void ExplosionDebrisLauncher::HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip,
                                                   int frame) {
    if (clip->GetFrame(frame).eventInfo != EventName) return;
    Vector2 direction = m_deathDir;
    // Aims from the actor's centre towards the launcher. If both are at the same point there is no
    // such direction, and the death direction stays.
    if (!UseDeathDir && SpecifyActor)
        if (Vector2 away = XY(transform()->Position()) - SpecifyActor->CenterPosition(); away != Vector2::Zero())
            direction = away;
    Launch(direction);
}

DebrisObject* ExplosionDebrisLauncher::SpawnShard() const {
    // An empty list or an empty entry gives no shard; both launches then skip that one and go on.
    if (debrisSources.empty()) return nullptr;
    const DebrisObject* source = debrisSources[Random::Range(0, static_cast<int>(debrisSources.size()))];
    GameObject* shard = source ? SpawnManager::SpawnDebris(source->gameObject(), transform()->Position()) : nullptr;
    return shard ? shard->GetComponent<DebrisObject>() : nullptr;
}

void ExplosionDebrisLauncher::Launch(Vector2 surfaceNormal) {
    // The upper end is exclusive, hence the one added: 4 and 4 give exactly 4.
    int count = Random::Range(minShards, maxShards + 1);
    // One shard flies straight along the normal, two fly 45 degrees to either side of it, and more
    // share a half circle, unless an arc is given.
    float spread = count == 1 ? 0 : specifyArcDegrees ? arcDegrees : count == 2 ? 90 : 180;
    float firstAngle = ToAngle(surfaceNormal) - spread / 2;
    // The shards reach both ends of the arc, so there is one gap less than shards: 4 shards about
    // a normal of 90 degrees start at 0, 60, 120 and 180.
    float step = count > 1 ? spread / static_cast<float>(count - 1) : 0;
    for (int i = 0; i < count; ++i) {
        DebrisObject* shard = SpawnShard();
        if (!shard) continue;
        float angle = firstAngle + step * static_cast<float>(i) + Random::Range(-angleVariance, angleVariance);
        // The random variance can't carry a shard back behind the first angle: with a first angle
        // of 0, -12 becomes 0.
        Vector3 force = ForceAt(Mathf::Clamp(angle, firstAngle, firstAngle + 180));
        force.z = Random::Range(1.5f, 3.0f);
        shard->Trigger(Adjusted(force), Random::Range(1.0f, 2.0f));
    }
}

void ExplosionDebrisLauncher::Launch() {
    int count = Random::Range(minShards, maxShards + 1);
    float firstAngle = Random::Range(0.0f, 360.0f);
    for (int i = 0; i < count; ++i) {
        DebrisObject* shard = SpawnShard();
        if (!shard) continue;
        // Divided by the full count here, since on a circle the last shard would otherwise land on
        // the first: 4 shards are 90 degrees apart.
        float angle = firstAngle + 360.0f / static_cast<float>(count) * static_cast<float>(i);
        Vector3 force = ForceAt(angle + Random::Range(-angleVariance, angleVariance));
        force.z = 2;
        shard->Trigger(Adjusted(force), 1);
        shard->additionalHeightBoost = -3;
    }
}

Vector3 ExplosionDebrisLauncher::ForceAt(float angle) const {
    return OrvikMathCollege::DegreesToVector(angle, Random::Range(minExpulsionForce, maxExpulsionForce));
}

Vector3 ExplosionDebrisLauncher::Adjusted(Vector3 force) const {
    // Applied after the launch has set z, so the custom factors change the upward force as well.
    return UsesCustomAxialVelocity ? Vector3::Scale(force, CustomAxialVelocity) : force;
}
