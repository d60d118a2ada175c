/*
 * Changes values over time, with one list of running tweens that StepAll advances each frame. The
 * static makers all end in Run, which adds a tween to the list, and InTurn takes its steps out
 * again and advances them itself. Advance does the work and hands back the time it didn't need, so
 * that a sequence loses none between steps. A tween ends when its time is up, when it is stopped,
 * or when its target or owner is gone.
 */
#include "engine/anim/Tween.h"

#include "engine/scene/Errors.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Widget.h"

namespace {
std::vector<Ref<Tween>> s_running;

template <class Target, class Value, class Get, class Set>
Tween* ChangeTo(Target* target, const Value& to, float seconds, Get get, Set set) {
    return Tween::Run(target, seconds, [=, from = std::optional<Value>()](float part) mutable {
        // The start value is read at the first change and not when the tween is made, so a tween
        // waiting its turn begins where the one before it left off. At part 1 the target value
        // itself is set, free of rounding.
        if (!from) from = get(*target);
        set(*target, part == 1 ? to : *from + (to - *from) * part);
    });
}

float Eased(Ease ease, float part) {
    float rest = 1 - part;
    switch (ease) {
        case Ease::InQuad: return part * part;
        case Ease::OutQuad: return 1 - rest * rest;
        // The two halves meet at 0.5: a part of 0.25 gives 0.125, and 0.75 gives 0.875.
        case Ease::InOutQuad: return part < 0.5f ? 2 * part * part : 1 - 2 * rest * rest;
        case Ease::OutBack: {
            constexpr float kSwing = 1.70158f;  // a tenth too far
            // At a part of 0.5 this is about 1.09, already past the goal, and at 1 it is exactly
            // 1.
            return 1 - rest * rest * ((kSwing + 1) * rest - kSwing);
        }
        default: return part;
    }
}
}  // namespace

Tween* Tween::FadeTo(CanvasGroup* group, float alpha, float seconds) {
    return ChangeTo(
        group, alpha, seconds, [](CanvasGroup& it) { return it.alpha; },
        [](CanvasGroup& it, float value) { it.SetAlpha(value); });
}

Tween* Tween::FadeTo(Widget* widget, float alpha, float seconds) {
    return ChangeTo(
        widget, alpha, seconds, [](Widget& it) { return it.color.a; },
        [](Widget& it, float value) { it.SetAlpha(value); });
}

Tween* Tween::MoveTo(LayoutRect* rect, Vector2 anchoredPosition, float seconds) {
    return ChangeTo(
        rect, anchoredPosition, seconds, [](LayoutRect& it) { return it.AnchoredPosition(); },
        [](LayoutRect& it, Vector2 value) { it.SetAnchoredPosition(value); });
}

Tween* Tween::MoveTo(Transform* transform, Vector3 position, float seconds) {
    return ChangeTo(
        transform, position, seconds, [](Transform& it) { return it.Position(); },
        [](Transform& it, Vector3 value) { it.SetPosition(value); });
}

Tween* Tween::ScaleTo(Transform* transform, Vector3 localScale, float seconds) {
    return ChangeTo(
        transform, localScale, seconds, [](Transform& it) { return it.LocalScale(); },
        [](Transform& it, Vector3 value) { it.SetLocalScale(value); });
}

Tween* Tween::Run(Object* target, float seconds, std::function<void(float part)> change) {
    Ref<Tween> tween = New<Tween>();
    tween->m_target = tween->m_owner = target;
    tween->m_seconds = seconds;
    tween->m_change = std::move(change);
    tween->m_firstFrame = Time::FrameCount() + 1;
    s_running.push_back(tween);
    return tween;
}

// The whole takes no time of its own and is done once its last step is. With no steps it has no
// target, and so ends when it is first advanced.
Tween* Tween::InTurn(std::initializer_list<Tween*> steps) {
    Object* target = steps.size() > 0 ? (*steps.begin())->m_target.Get() : nullptr;
    Tween* whole = Run(target, 0, [](float) {});
    for (Tween* step : steps) {
        // Held here before it leaves the running list. Were it left there, StepAll would advance
        // it a second time.
        whole->m_steps.push_back(step);
        std::erase(s_running, step);
    }
    return whole;
}

Tween* Tween::SetEase(Ease ease) {
    m_ease = [ease](float part) { return Eased(ease, part); };
    return this;
}
Tween* Tween::SetEase(AnimationCurve curve) {
    m_ease = [curve = std::move(curve)](float part) { return curve.Evaluate(part); };
    return this;
}
Tween* Tween::SetOwner(Object* owner) {
    m_owner = owner;
    return this;
}
Tween* Tween::SetUnscaled() {
    m_isUnscaled = true;
    return this;
}

void Tween::Stop(bool completes) {
    Ref<Tween> keep = this;
    // Endless time takes it to part 1, and what is left of it is still endless, so each further
    // step of a sequence reaches its end as well.
    if (completes && !m_isDone) Advance(INFINITY);
    End();
}

void Tween::StopAllOf(const Object* owner, bool completes) {
    // Their ends may begin others.
    for (size_t i = 0, count = s_running.size(); i < count; ++i)
        if (s_running[i]->m_owner == owner) s_running[i]->Stop(completes);
}

void Tween::StepAll() {
    // Goes by index and holds a reference, since callbacks may add tweens and so move the list.
    // Those wait for their first frame, and finished ones are removed after the loop.
    for (size_t i = 0; i < s_running.size(); ++i) {
        Ref<Tween> tween = s_running[i];
        if (tween->m_isDone || tween->m_firstFrame > Time::FrameCount()) continue;
        tween->Advance(tween->m_isUnscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime());
    }
    std::erase_if(s_running, [](const Ref<Tween>& tween) { return tween->m_isDone; });
}

void Tween::Reset() { s_running.clear(); }

float Tween::Advance(float seconds) {
    if (!m_target || !m_owner) {
        End();
        return seconds;
    }
    for (; !m_steps.empty(); m_steps.erase(m_steps.begin())) {
        // A step of 0.2 seconds that has had 0.15 and now gets 0.1 hands 0.05 on to the next.
        seconds = m_steps[0]->Advance(seconds);
        if (!m_steps[0]->m_isDone) return 0;
    }
    m_elapsed += seconds;
    // True at once for a length of 0, which keeps the division below from happening.
    bool isOver = m_elapsed >= m_seconds;
    float part = isOver ? 1 : m_elapsed / m_seconds;
    GuardCallback([&] { m_change(m_ease ? m_ease(part) : part); });
    if (isOver) End();
    return m_elapsed - m_seconds;
}

void Tween::End() {
    // Stop calls this again after Advance has ended the tween, and the exchange lets OnCompleted
    // run only once.
    if (!std::exchange(m_isDone, true)) GuardCallback([this] { OnCompleted(this); });
}
