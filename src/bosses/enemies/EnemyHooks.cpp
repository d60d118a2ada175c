/*
 * Five small components that hang on one enemy each and change it through its events or by polling
 * it. Two act at the moment before death: one swaps the clip for falling, the other throws off a
 * helmet. One waits for its enemy to wake, lights its sparks and switches itself off. The eyes
 * listen to their boss's damage and turn to crying once it is dead, and the last bends the enemy's
 * velocity as a movement modifier.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/keeper/ZeziduravController.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/SimpleSparksDoer.h"

// Small things that only one kind of enemy does.

// Falls into pits like a dead body, once it is one.
class ZevorararController : public OrvikBehaviour {
public:
    void WhenCreated() override { healthHaver()->OnPreDeath.Add<&ZevorararController::OnPreDeath>(this); }

private:
    // Only the prefix of the existing animation changes, so a fall that starts after death shows
    // the dead clip, while a living enemy keeps its usual one. An enemy without a "pitfall"
    // animation is left as it is.
    void OnPreDeath(Vector2) {
        if (DirectionalAnimation* fall = aiAnimator()->GetDirectionalAnimation("pitfall"))
            fall->Prefix = "pitfall_dead";
    }
};
CLASS(ZevorararController, OrvikBehaviour);

// Loses its helmet when it dies.
class HelmetController : public OrvikBehaviour {
public:
    Ref<GameObject> helmetEffect;
    float helmetForce = 5;

    void WhenStarted() override { healthHaver()->OnPreDeath.Add<&HelmetController::OnPreDeath>(this); }

private:
    void OnPreDeath(Vector2 finalDamageDirection) {
        constexpr float kHeight = 1;
        // An enemy that dies by falling leaves no helmet behind.
        if (!helmetEffect || aiActor()->IsFalling()) return;
        GameObject* helmet = SpawnManager::SpawnDebris(helmetEffect, specRigidbody()->UnitTopLeft());
        // The direction is normalized, so the helmet's push depends on helmetForce alone and not
        // on how hard the last hit was.
        if (auto* debris = helmet ? helmet->GetComponent<DebrisObject>() : nullptr)
            debris->Trigger(finalDamageDirection.Normalized() * helmetForce, kHeight);
    }
};
CLASS(HelmetController, OrvikBehaviour, helmetEffect, helmetForce);

// Its fuse begins to burn when it is awake.
class DynamiteGuyController : public OrvikBehaviour {
public:
    Ref<SimpleSparksDoer> SparksDoer;

    void EachFrame() override {
        // Polled each frame, since waking alone isn't enough: the "spawn" animation has to be over
        // too.
        if (!aiActor()->HasBeenAwoken() || aiAnimator()->IsPlaying("spawn")) return;
        SparksDoer->SetEnabled(true);
        // Ends the polling, so the sparks are lit just once.
        SetEnabled(false);
    }
};
CLASS(DynamiteGuyController, OrvikBehaviour, SparksDoer);

// One of the many eyes of the one-eyed boss. It cries when that is dead.
class FloatingEyeController : public OrvikBehaviour {
public:
    void WhenCreated() override {
        aiAnimator()->OnSpawnCompleted.Add<&FloatingEyeController::OnSpawnCompleted>(this);
        aiActor()->PreventAutoKillOnBossDeath = true;
    }

    void WhenStarted() override {
        m_zezidurav = FindFirst<ZeziduravController>();
        // Without a boss in the scene nothing is subscribed, and the eye never cries.
        if (m_zezidurav) m_zezidurav->healthHaver()->OnDamaged.Add<&FloatingEyeController::OnZeziduravDamaged>(this);
    }

    // Whoever thaws, or wakes otherwise, goes on with it.
    void EachFrame() override {
        // Cry() switched the behaviors off, so finding them on again means that something else
        // enabled them. Crying once more turns them off and restarts the animation.
        if (m_isCrying && behaviorSpeculator()->IsEnabled()) Cry();
    }

private:
    void OnZeziduravDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
        // The first argument is the health left after the hit, so anything above zero means that
        // the boss still lives.
        if (resultValue > 0) return;
        m_zeziduravKilled = true;
        Cry();
    }

    void OnSpawnCompleted() {
        // Adds pits to the tiles it may path over and keeps those it already had.
        aiActor()->PathableTiles = aiActor()->PathableTiles | CellTypes::PIT;
        // The boss may have died while this eye was still spawning, so the crying is started again
        // now that the spawn is complete.
        if (m_zeziduravKilled || (m_zezidurav && m_zezidurav->healthHaver()->IsDead())) Cry();
    }

    void Cry() {
        m_isCrying = true;
        aiActor()->ClearPath();
        behaviorSpeculator()->SetEnabled(false);
        if (aiShooter()) {
            aiShooter()->SetEnabled(false);
            aiShooter()->ToggleGunAndHandRenderers(false, "Cry");
        }
        // A crying eye no longer fights, so it mustn't keep the room from being cleared.
        aiActor()->IgnoreForRoomClear = true;
        aiAnimator()->PlayUntilCancelled("cry");
    }

    Ref<ZeziduravController> m_zezidurav;
    bool m_zeziduravKilled = false;
    bool m_isCrying = false;
};
CLASS(FloatingEyeController, OrvikBehaviour);

// Sways to both sides of its way, and keeps off walls.
class WaftModifier : public OrvikBehaviour {
public:
    bool modifierEnabled = true;
    float waftMagnitude = 1;  // units a second
    float waftFrequency = 3;  // radians a second
    bool fleeWalls = true;

    void WhenStarted() override { aiActor()->MovementModifiers.Add<&WaftModifier::ModifyVelocity>(this); }

private:
    void ModifyVelocity(Vector2& voluntaryVelocity, Vector2&) {
        if (!modifierEnabled) return;
        // The sway is at right angles to the way: moving by (3, 0) gives the side (0, 1). An enemy
        // that stands still has no such side and sways left and right.
        Vector2 side = voluntaryVelocity == Vector2() ? Vector2::Right()
                                                      : Vector2(-voluntaryVelocity.y, voluntaryVelocity.x).Normalized();
        // With a frequency of 3 a full sway takes 2π / 3, about 2.1 seconds, and at its peak it
        // adds waftMagnitude to the speed.
        voluntaryVelocity += side * Mathf::Sin(Time::TimeSinceLevelLoad() * waftFrequency) * waftMagnitude;
        const CellData* cell = fleeWalls ? GetCell(specRigidbody()->UnitBottomCenter()) : nullptr;
        // This push comes on top of the sway and is as strong as its peak, so the sway can't carry
        // the enemy further down there.
        if (cell && cell->isOccludedByTopWall) voluntaryVelocity += Vector2::Up() * waftMagnitude;
    }
};
CLASS(WaftModifier, OrvikBehaviour, modifierEnabled, waftMagnitude, waftFrequency, fleeWalls);
