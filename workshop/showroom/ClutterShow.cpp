/*
 * Runs up to five routines side by side, all around the position of its own object. One throws
 * debris and plays effects at a fixed interval, another spills the same liquid again and again,
 * and up to three more each change that liquid once after a delay. They share nothing but the
 * settings, and without a goop only the throwing is started.
 */
#include "core/OrvikBehaviour.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Throws things about and spills liquids, for the scenes in which clutter is looked at and measured. Times are seconds.
class ClutterShow : public Component {
public:
    std::vector<Ref<GameObject>> thrown;   // debris
    int count = 1;                         // of each
    std::vector<Ref<GameObject>> effects;  // one after the other
    float interval = 1;
    float speed = 3, up = 3, height = 0.5f;

    Ref<GoopDefinition> goop;
    float radius = 2;
    float delayBeforeFire = 0;  // 0 for none; likewise the two others
    float delayBeforeFrost = 0;
    float delayBeforeCurrent = 0;

    void WhenStarted() override {
        StartRoutine(Throw());
        if (!goop) return;
        StartRoutine(Spill());
        if (delayBeforeFire > 0) StartRoutine(Change(delayBeforeFire, &DeadlyDeadlyGoopManager::IgniteGoopCircle));
        if (delayBeforeFrost > 0) StartRoutine(Change(delayBeforeFrost, &DeadlyDeadlyGoopManager::FreezeGoopCircle));
        if (delayBeforeCurrent > 0)
            StartRoutine(Change(delayBeforeCurrent, &DeadlyDeadlyGoopManager::ElectrifyGoopCircle));
    }

private:
    Routine Throw() {
        // Ends at once when there is nothing to throw or play. Otherwise a turn throws count
        // pieces of each original, so 3 originals with a count of 4 make 12, and plays one effect:
        // of 3 effects, turn 4 plays the one at index 1.
        for (size_t turn = 0; !thrown.empty() || !effects.empty(); ++turn) {
            for (GameObject* original : thrown)
                for (int i = 0; i < count; ++i) ThrowOne(original);
            if (!effects.empty()) SpawnManager::SpawnVFX(effects[turn % effects.size()], transform()->Position());
            co_await Seconds(interval);
        }
    }

    void ThrowOne(GameObject* original) {
        GameObject* piece = SpawnManager::SpawnDebris(original, transform()->Position() + Vector3(0, height, 0));
        // Any direction on the ground, at 0.4 to 1 times the speed: with the defaults 1.2 to 3
        // along the ground and 2.1 to 3.6 upwards.
        Vector2 along =
            OrvikMathCollege::DegreesToVector(Random::Range(0.0f, 360.0f), Random::Range(0.4f, 1.0f) * speed);
        // Gets the same height by which the piece was raised when it was spawned. Each original
        // needs a DebrisObject.
        piece->GetComponent<DebrisObject>()->Trigger({along.x, along.y, up * Random::Range(0.7f, 1.2f)}, height);
    }

    Routine Spill() {
        while (true) {
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->TimedAddGoopCircle(transform()->Position(),
                                                                                         radius, 1);
            co_await Seconds(12);
        }
    }

    // The action is one of the manager's methods on a circle, so fire, frost and current share
    // this routine. It acts once, counted from the start: with a delay of 3 it comes at 3 seconds
    // and isn't repeated for the spill at 12.
    Routine Change(float delay, void (DeadlyDeadlyGoopManager::*action)(Vector2, float)) {
        co_await Seconds(delay);
        (DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->*action)(transform()->Position(), 0.5f);
    }
};
CLASS(ClutterShow, Component, thrown, count, effects, interval, speed, up, height, goop, radius, delayBeforeFire,
      delayBeforeFrost, delayBeforeCurrent);
