#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Routine.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

class CanvasGroup;
class LayoutRect;
class Transform;
class Widget;

// How a tween spends its time. OutBack goes a little too far and comes back.
ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, OutBack);

// A change that takes time. It begins with the next frame, at the value that is there by then:
//     Tween::ScaleTo(transform(), Vector3::One(), 0.35f)->SetEase(Ease::OutQuad)->SetOwner(this);
//     co_await Tween::FadeTo(group, 0, 0.2f);
//     Tween::InTurn({Tween::ScaleTo(icon, large, 0.2f), Tween::ScaleTo(icon, Vector3::One(), 0.2f)});
class Tween : public Operation {
public:
    static Tween* FadeTo(CanvasGroup* group, float alpha, float seconds);
    static Tween* FadeTo(Widget* widget, float alpha, float seconds);
    static Tween* MoveTo(LayoutRect* rect, Vector2 anchoredPosition, float seconds);
    static Tween* MoveTo(Transform* transform, Vector3 position, float seconds);
    static Tween* ScaleTo(Transform* transform, Vector3 localScale, float seconds);
    // Anything else: the function is told how far the change has come, from 0 to 1.
    static Tween* Run(Object* target, float seconds, std::function<void(float part)> change);
    static Tween* InTurn(std::initializer_list<Tween*> steps);

    Tween* SetEase(Ease ease);
    // From 0 to 1 in both directions.
    Tween* SetEase(AnimationCurve curve);
    // The tween ends with its owner; without one, with what it changes.
    Tween* SetOwner(Object* owner);
    // Goes on while the game's time stands still.
    Tween* SetUnscaled();

    bool IsDone() const override { return m_isDone; }
    // Leaves the value where it is, or where the tween would have brought it.
    void Stop(bool completes = false);
    static void StopAllOf(const Object* owner, bool completes = false);

    // The engine's: between the frame callbacks and the routines.
    static void StepAll();
    static void Reset();

private:
    // Returns what is left of the time when the tween ends.
    float Advance(float seconds);
    void End();

    Ref<Object> m_target, m_owner;
    float m_seconds = 0, m_elapsed = 0;
    std::function<void(float part)> m_change;
    std::function<float(float part)> m_ease;
    std::vector<Ref<Tween>> m_steps;  // that have to end before it does
    int m_firstFrame = 0;
    bool m_isUnscaled = false;
    bool m_isDone = false;
};
