/*
 * Holds three behaviours that work independently of each other. The first throws out casings once
 * per spawn, the second shrinks debris away after it lands, and the third draws loose debris
 * together every frame and may toss it when it despawns. They act on debris through its public
 * calls: the first triggers it, the second listens for its landing, and the third adds velocity or
 * height.
 */
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/core/Dictionary.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Small components around debris that content puts on its templates.

// Throws out casings when its effect begins: those of a whole magazine, say.
class ShellCasingSpawner : public OrvikBehaviour {
public:
    // The template may carry a ShellCasing or a DebrisObject; SpawnCasing handles both.
    Ref<GameObject> shellCasing;
    bool inheritRotationAsDirection = false;
    int shellsToLaunch = 0;
    float minForce = 1;
    float maxForce = 2.5f;
    float angleVariance = 10;

    // Creation and spawning only raise the flag, so when both happen before the first frame the
    // casings still come once, and from where the object then stands.
    void WhenCreated() override { m_isPending = true; }
    void OnSpawned() override { m_isPending = true; }

    void EachFrame() override {
        using Quantity = GameOptions::GenericHighMedLowOption;
        // The flag falls even when the options forbid casings, so raising the quantity later
        // doesn't bring them after all.
        if (!std::exchange(m_isPending, false)) return;
        Quantity quantity = GameManager::Options()->m_debrisQuantity;
        if (quantity == Quantity::LOW || quantity == Quantity::VERY_LOW) return;
        for (int i = 0; i < shellsToLaunch; ++i) SpawnCasing();
    }

private:
    void SpawnCasing() {
        // Takes the direction the spawner faces, or any direction at random.
        float angle = inheritRotationAsDirection ? transform()->EulerAngles().z : Random::Range(-180.0f, 180.0f);
        GameObject* casing =
            SpawnManager::SpawnDebris(shellCasing, transform()->Position(), Quaternion::AroundZ(angle));
        if (!casing) return;
        // A ShellCasing chooses its own speed, and the angle reaches it only through its rotation.
        // The forces set here are for plain debris.
        if (auto* shell = casing->GetComponent<ShellCasing>())
            shell->Trigger();
        else if (auto* debris = casing->GetComponent<DebrisObject>())
            Launch(debris, angle);
    }

    void Launch(DebrisObject* debris, float angle) {
        // Scatters evenly to both sides: a variance of 10 turns 90 into something from 80 to 100.
        float direction = angle + angleVariance * Random::Range(-1.0f, 1.0f);
        Vector2 along = OrvikMathCollege::DegreesToVector(direction, Mathf::Lerp(minForce, maxForce, Random::Value()));
        float up = 1 + 1.5f * Random::Value(), height = 0.5f * Random::Value();
        // Fly adds the height above the floor to this boost. With a height of 0.3 an angle of 90
        // gives -0.35, and an angle of 0 gives 0.15.
        debris->additionalHeightBoost = 0.2f - height + (angle > 25 && angle < 155 ? -0.25f : 0.25f);
        debris->Trigger(ToVector3ZUp(along, up), height);
    }

    bool m_isPending = false;
};
CLASS(ShellCasingSpawner, OrvikBehaviour, shellCasing, inheritRotationAsDirection, shellsToLaunch, minForce, maxForce,
      angleVariance);

// Lets its debris shrink away after the landing.
class DebrisMelter : public OrvikBehaviour {
public:
    float delay = 0;
    float meltTime = 0;
    bool doesGoop = false;
    Ref<GoopDefinition> goop;
    float goopRadius = 1;

    // Needs a DebrisObject to listen to, and nothing melts before that has landed.
    void WhenStarted() override { debris()->OnGrounded.Add<&DebrisMelter::HandleGrounded>(this); }

private:
    void HandleGrounded(DebrisObject* landed) { StartRoutine(Melt()); }

    Routine Melt() {
        co_await Seconds(delay);
        // The goop gets the same time as the shrinking, so both run side by side.
        if (doesGoop)
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->TimedAddGoopCircle(sprite()->WorldCenter(),
                                                                                         goopRadius, meltTime);
        // Shrinks from full size, whatever scale the debris had before.
        co_await During(meltTime, [this](float part) { transform()->SetLocalScale(Vector3::One() * (1 - part)); });
        SpawnManager::Despawn(gameObject());
    }
};
CLASS(DebrisMelter, OrvikBehaviour, delay, meltTime, doesGoop, goop, goopRadius);

ENUM(TrashLauncherTrashManipulateMode, GATHER_AND_TOSS = 0, DRAGONBALL_Z = 1);

// In a player's hands: pulls the clutter around together and tosses it where he aims, or lets it float.
class TrashLauncher : public OrvikBehaviour {
public:
    using TrashManipulateMode = TrashLauncherTrashManipulateMode;

    TrashManipulateMode mode = TrashManipulateMode::GATHER_AND_TOSS;
    // Height gained per second; used only by DRAGONBALL_Z.
    float liftIntensity = 2;

    // Stays empty when no player is among the parents, and Toss then picks a random direction.
    void WhenStarted() override { m_player = gameObject()->GetComponentInParent<PlayerController>(); }

    void EachFrame() override {
        constexpr float kReach = 10;
        Vector2 center = sprite()->WorldCenter();
        for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris) {
            // Pickups and critical debris are left alone.
            if (!debris || debris->IsPickupObject() || debris->Priority == DebrisObject::EphemeralPriority::Critical)
                continue;
            Vector2 way =
                center - (debris->sprite() ? debris->sprite()->WorldCenter() : XY(debris->transform()->Position()));
            // Compares squares, which spares a root: the reach of 10 is tested as 100.
            if (way.SqrMagnitude() >= kReach * kReach) continue;
            // Added again each frame, but the set keeps it once. Debris that hasn't been triggered
            // yet isn't pulled, though it is remembered for the toss.
            m_debris.Add(debris);
            if (debris->HasBeenTriggered()) Manipulate(*debris, way);
        }
    }

    void OnDespawned() override {
        if (mode == TrashManipulateMode::GATHER_AND_TOSS) Toss();
        OrvikBehaviour::WhenDestroyed();
    }

private:
    void Manipulate(DebrisObject& debris, Vector2 way) const {
        if (mode == TrashManipulateMode::GATHER_AND_TOSS) {
            // Scaled by the frame time, so the pull per second doesn't depend on the frame rate:
            // at mass 1 and 60 frames a second each frame adds about 0.42.
            debris.ApplyVelocity(way.Normalized() * (25 * debris.inertialMass * OrvikTime::DeltaTime()));
            debris.PreventFallingInPits = true;
        } else if (debris.UnadjustedDebrisPosition().z < 0.75f) {
            // Lifts only what is below 0.75, so the debris hovers about that height instead of
            // rising for good.
            debris.IncrementZHeight(liftIntensity * OrvikTime::DeltaTime());
        }
    }

    void Toss() {
        // Only the direction matters, since it is normalized below; the distance to the aim point
        // doesn't make the toss stronger.
        Vector2 aim =
            m_player ? XY(m_player->unadjustedAimPoint) - m_player->CenterPosition() : Random::InsideUnitCircle();
        for (const Ref<DebrisObject>& debris : m_debris) {
            // Debris may have been destroyed since it was touched.
            if (!debris) continue;
            // Spreads the pieces up to 15 degrees to either side, so that they don't fly as one
            // clump.
            Vector2 direction = Rotate(aim.Normalized(), static_cast<float>(Random::Range(-15, 15)));
            debris->ApplyVelocity(direction * static_cast<float>(Random::Range(45, 55)));
        }
    }

    HashSet<Ref<DebrisObject>> m_debris;  // all that it has touched so far
    Ref<PlayerController> m_player;
};
CLASS(TrashLauncher, OrvikBehaviour, mode, liftIntensity);
