/*
 * Applies a blast's effects to what stands near a point, and draws the ring that spreads from one.
 * The radial methods keep no state between calls: they walk the lists in StaticReferenceManager,
 * pass over null or exempt entries and compare a distance with the radius. Damage measures to the
 * hitbox through BlastReach, while the others measure to a centre or position. Players must also
 * fail the helmet and wall tests before they are hurt, and pushes and knockback weaken towards the
 * rim. The wave stands apart: a temporary object runs it as a routine over several frames and then
 * destroys itself.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/BasicStatPickup.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/VFXPool.h"
#include "world/explosions/BlastReach.h"
#include "world/explosions/Exploder.h"

// --- Actors ---

BlastReach BlastReach::Of(const HealthHaver& holder, SpeculativeRigidbody* body, Vector2 center) {
    // The distance runs to the hitbox's rectangle, so a large body is reached as soon as its edge
    // is, while the direction still runs to its middle.
    if (const PixelCollider* box = body->HitboxPixelCollider())
        return {box->UnitCenter() - center,
                OrvikMathCollege::DistToRectangle(center, box->UnitBottomLeft(), box->UnitDimensions())};
    // Without a hitbox, both values come from the holder's own position.
    Vector2 way = Vector2(holder.transform()->Position()) - center;
    return {way, way.Magnitude()};
}

// The helmet spares its wearer only in the outer part of the blast, beyond the radius times the
// multiplier. Closer in, the damage goes through.
bool IsSavedByHelmet(const PlayerController* player, float distance, float radius) {
    return PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<HelmetItem>) &&
           distance > radius * HelmetItem::EXPLOSION_RADIUS_MULTIPLIER;
}

std::string ExplosionName() { return StringTableManager::GetEnemiesString("#EXPLOSION"); }

// Casts rays to the player's centre, hitbox top and primary collider bottom, and answers true only
// if all three hit something. One clear ray exposes the player and ends the test early.
bool Exploder::IsPlayerBlockedByWall(const PlayerController* player, Vector2 explosionPoint) {
    auto isBlocked = [explosionPoint](Vector2 point) {
        Vector2 way = point - explosionPoint;
        std::unique_ptr<RaycastResult> result;
        bool isHit = PhysicsEngine::Instance()->Raycast(explosionPoint, way, way.Magnitude(), result, true, false);
        // The result goes back to the shared pool whether or not the ray hit.
        RaycastResult::Pool.Free(result);
        return isHit;
    };
    const SpeculativeRigidbody* body = player->specRigidbody();
    return isBlocked(player->CenterPosition()) && isBlocked(body->HitboxPixelCollider()->UnitTopCenter()) &&
           isBlocked(body->PrimaryPixelCollider()->UnitBottomCenter());
}

// Spawns at the point of the hitbox nearest to the blast, or at the fallback if the body or its
// hitbox is missing. A null effect is allowed and shows nothing.
static void ShowHit(VFXPool* hitVFX, const SpeculativeRigidbody* body, Vector2 center, Vector2 fallback) {
    if (!hitVFX) return;
    const PixelCollider* box = body ? body->HitboxPixelCollider() : nullptr;
    hitVFX->SpawnAtPosition(
        box ? OrvikMathCollege::ClosestPointOnRectangle(center, box->UnitBottomLeft(), box->UnitDimensions())
            : fallback);
}

// The first body found within the radius decides for its whole holder, so a holder with several
// bodies is hurt at most once per call.
void Exploder::DoRadialDamage(float damage, Vector3 position, float radius, bool damagePlayers, bool damageEnemies,
                              bool ignoreDamageCaps, VFXPool* hitVFX) {
    constexpr float kDamageToPlayers = 0.5f;
    auto isHurt = [&](const HealthHaver& holder, float distance) {
        if (const auto* player = holder.GetComponent<PlayerController>())
            return damagePlayers && !IsSavedByHelmet(player, distance, radius) &&
                   !IsPlayerBlockedByWall(player, position) && !player->IsEthereal.Value();
        // When players are spared, so are enemies that aren't normal ones. Holders without an
        // AIActor are still hurt.
        return damageEnemies && (damagePlayers || !holder.aiActor() || holder.aiActor()->IsNormalEnemy);
    };
    for (size_t i = 0; i < StaticReferenceManager::AllHealthHavers.size(); ++i) {
        Ref<HealthHaver> holder = StaticReferenceManager::AllHealthHavers[i];
        if (!holder || !holder->gameObject()->IsActive()) continue;
        if (const AIActor* enemy = holder->aiActor(); enemy && (enemy->IsGone || !enemy->IsActive())) continue;
        for (int index = 0; index < holder->NumBodyRigidbodies(); ++index) {
            SpeculativeRigidbody* body = holder->GetBodyRigidbody(index);
            if (!body) continue;
            BlastReach reach = BlastReach::Of(*holder, body, position);
            // A body exactly at the radius is out of reach, but a later body of the same holder
            // may be nearer.
            if (reach.distance >= radius) continue;
            // A refusal ends the search too, so the holder's later bodies aren't tried.
            if (!isHurt(*holder, reach.distance)) break;
            // Place and body are kept before the damage, which may end the holder, so that the hit
            // effect needn't ask it afterwards.
            Vector2 place = holder->transform()->Position();
            Ref<SpeculativeRigidbody> hit = body;
            holder->ApplyDamage(holder->GetComponent<PlayerController>() ? kDamageToPlayers : damage, reach.direction,
                                ExplosionName(), CoreDamageTypes::None, DamageCategory::Normal, false, nullptr,
                                ignoreDamageCaps);
            ShowHit(hitVFX, hit, position, place);
            break;
        }
    }
}

// Measures to the enemy's centre, not to its hitbox, and an enemy exactly at the radius is still
// lit. It walks health holders, so an enemy missing from that list isn't reached.
void Exploder::DoRadialIgnite(GameActorFireEffect* fire, Vector3 position, float radius, VFXPool* hitVFX) {
    for (size_t i = 0; i < StaticReferenceManager::AllHealthHavers.size(); ++i) {
        const HealthHaver* holder = StaticReferenceManager::AllHealthHavers[i];
        AIActor* enemy = holder ? holder->aiActor() : nullptr;
        if (!enemy || enemy->IsGone || !enemy->IsActive()) continue;
        if (SqrDistance(enemy->CenterPosition(), position) > radius * radius) continue;
        enemy->ApplyEffect(fire);
        ShowHit(hitVFX, enemy->specRigidbody(), position, enemy->CenterPosition());
    }
}

void Exploder::DoRadialKnockback(Vector3 position, float force, float radius) {
    for (const Ref<AIActor>& enemy : StaticReferenceManager::AllEnemies) {
        if (!enemy || !enemy->knockbackDoer()) continue;
        Vector2 way = enemy->CenterPosition() - Vector2(position);
        // The force fades linearly to nothing at the rim: with radius 4 and force 40, an enemy 1
        // unit away gets 30 and one 3 units away gets 10.
        if (float distance = way.Magnitude(); distance < radius)
            enemy->knockbackDoer()->ApplyKnockback(way.Normalized(), (1 - distance / radius) * force);
    }
}

// --- Things ---

void Exploder::DoRadialMajorBreakableDamage(float damage, Vector3 position, float radius, const Object* attacker) {
    for (size_t i = 0; i < StaticReferenceManager::AllMajorBreakables.size(); ++i) {
        MajorBreakable* thing = StaticReferenceManager::AllMajorBreakables[i];
        if (!thing || !thing->IsEnabled() || thing->IgnoreExplosions || thing->IsSafeFrom(attacker)) continue;
        Vector2 way = thing->CenterPoint() - Vector2(position);
        // The damage doesn't fade with distance. The direction is passed at its full length here,
        // whereas minor breakables get a normalized one.
        if (way.SqrMagnitude() < radius * radius) thing->ApplyDamage(damage, way, false, true);
    }
}

void Exploder::DoRadialMinorBreakableBreak(Vector3 position, float radius) {
    for (size_t i = 0; i < StaticReferenceManager::AllMinorBreakables.size(); ++i) {
        MinorBreakable* thing = StaticReferenceManager::AllMinorBreakables[i];
        if (!thing || thing->resistsExplosions || thing->OnlyBrokenByCode) continue;
        Vector2 way = thing->CenterPoint() - Vector2(position);
        if (way.SqrMagnitude() < radius * radius) thing->Break(way.Normalized());
    }
}

void Exploder::DoRadialPush(Vector3 position, float force, float radius) {
    DoLinearPush(position, position, force, radius);
}

// Pushes debris away from the nearest point of the segment between p1 and p2. Equal ends make it a
// push from a point, which is how DoRadialPush uses it.
void Exploder::DoLinearPush(Vector2 p1, Vector2 p2, float force, float radius) {
    constexpr float kVariance = 0.2f;
    Vector2 line = p2 - p1;
    float sqrLength = line.SqrMagnitude();
    for (size_t i = 0; i < StaticReferenceManager::AllDebris.size(); ++i) {
        DebrisObject* thing = StaticReferenceManager::AllDebris[i];
        if (!thing) continue;
        Vector2 place = thing->transform()->Position();
        // This is the share of the way from p1 to p2 at which the thing lies, clamped so that
        // things past an end are pushed from that end. For a line from (0, 0) to (4, 0) and a
        // thing at (3, 2) it is 12 / 16 = 0.75, so the push starts at (3, 0) and points along (0,
        // 2). A line of no length would divide by zero, hence the test.
        float along = sqrLength > 0 ? Mathf::Clamp01(Vector2::Dot(place - p1, line) / sqrLength) : 0;
        Vector2 way = place - (p1 + line * along);
        if (float distance = way.Magnitude(); distance < radius)
            thing->ApplyVelocity(way.Normalized() * ((1 - distance / radius) * force) *
                                 (1 + Random::Value() * kVariance));
    }
}

// --- The wave ---

Vector4 Exploder::GetCenterPointInScreenUV(Vector2 center, float distortionIntensity, float distortionRadius) {
    // Without a GameManager or a camera the point stays at zero, and the radius and intensity are
    // still passed on.
    const CameraController* camera =
        GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    Vector3 point = camera ? camera->Camera()->WorldToViewport(ToVector3ZUp(center)) : Vector3();
    return {point.x, point.y, distortionRadius, distortionIntensity};
}

// A routine needs a component to run on and this method is static, so it makes an object for this
// one wave.
void Exploder::DoDistortionWave(Vector2 center, float distortionIntensity, float distortionRadius, float maxRadius,
                                float duration) {
    auto* exploder = GameObject::Create("temp_explosion_processor")->AddComponent<Exploder>();
    exploder->StartRoutine(
        exploder->DoDistortionWaveLocal(center, distortionIntensity, distortionRadius, maxRadius, duration));
}

Routine Exploder::DoDistortionWaveLocal(Vector2 center, float distortionIntensity, float distortionRadius,
                                        float maxRadius, float duration) {
    constexpr float kWholeWay = 33.75f;  // of the ring, in units
    auto wave = New<Material>(ShaderCache::Acquire("Orvik/Internal/DistortionWave"));
    if (Pixelator::HasInstance()) Pixelator::Instance()->RegisterAdditionalRenderPass(wave);
    // This is also asked before the first frame, so a duration of zero or less skips the loop and
    // is never divided by. A level load cuts the wave short.
    auto isOver = [duration](float elapsed) {
        return elapsed >= duration || (OrvikUtility::isLoadingLevel() && GameManager::Instance()->IsLoadingLevel());
    };
    for (float elapsed = 0; !isOver(elapsed);) {
        elapsed += OrvikTime::DeltaTime();
        float t = OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, elapsed / duration);
        // The centre is worked out anew each frame, so the ring keeps its place in the world while
        // the camera moves. Its intensity fades to zero as it grows.
        wave->SetVector("_WaveCenter",
                        GetCenterPointInScreenUV(center, Mathf::Lerp(distortionIntensity, 0, t), distortionRadius));
        // A maxRadius of 6.75 units ends at a progress of 6.75 / 33.75 = 0.2.
        wave->SetFloat("_DistortProgress", Mathf::Lerp(0, maxRadius, t) / kWholeWay);
        co_await NextFrame();
    }
    // This must match the registration above, or the pass would stay with the Pixelator after the
    // wave is over.
    if (Pixelator::HasInstance()) Pixelator::Instance()->DeregisterAdditionalRenderPass(wave);
    gameObject()->Destroy();
}
