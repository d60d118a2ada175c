/*
 * Holds the two ends of a tween and turns the progress of a run into a value between them. Create
 * puts a tween beside its target, BeginRun settles the actual ends from the target's current
 * value, and ValueAt then mixes these ends. The mixing itself comes from static functions of each
 * kind, which the template calls through its Tween parameter.
 */
#pragma once
#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"
#include "guikit/qvTweenComponentBase.h"

// What the tweens of all kinds of values have in common. A kind says how to mix and to add them.
template <class Tween, class T>
class qvTweenComponent : public qvTweenComponentBase {
public:
    T startValue{};
    T endValue{};

    T StartValue() const { return startValue; }
    void SetStartValue(T value) { ChangeRun(startValue, value); }
    T EndValue() const { return endValue; }
    void SetEndValue(T value) { ChangeRun(endValue, value); }

    // Beside the component that it changes; the caller plays it.
    static Tween* Create(Component* target, const std::string& propertyName, T startValue, T endValue, float length,
                         qvEasingType func = qvEasingType::Linear) {
        // Both checks come before the component is added, so a bad argument leaves nothing behind
        // on the object.
        if (!IsAlive(target)) throw std::invalid_argument("target");
        if (propertyName.empty()) throw std::invalid_argument("propertyName");
        auto* tween = target->gameObject()->template AddComponent<Tween>();
        tween->target = {target, propertyName};
        tween->startValue = startValue;
        tween->endValue = endValue;
        tween->length = length;
        tween->easingType = func;
        return tween;
    }

protected:
    // The set values stay untouched and the results go to separate fields, so that an offset is
    // added afresh to the current value in each run. With a current value of 10, an end value of 5
    // as an offset gives 15; if the end is also synced, syncing wins and gives 10.
    void BeginRun(const AnyValue& current) override {
        auto resolve = [&](const T& value, bool isSynced, bool isOffset) {
            // Fixed ends don't need the current value, so its type is checked just for synced or
            // offset ones.
            if (!isSynced && !isOffset) return value;
            const T* now = current.Get<T>();
            if (!now) throw std::logic_error(target.ToString() + " has values of another type");
            return isSynced ? *now : Tween::offset(value, *now);
        };
        m_actualStartValue = resolve(startValue, syncStartWhenRun, startValueIsOffset);
        m_actualEndValue = resolve(endValue, syncEndWhenRun, endValueIsOffset);
    }
    // The ends are returned as they are, because start + (end - start) can miss the end by a
    // rounding error, and a rotation would come back rebuilt from its angles.
    AnyValue ValueAt(float part) const override {
        return part == 0   ? m_actualStartValue
               : part == 1 ? m_actualEndValue
                           : Tween::evaluate(m_actualStartValue, m_actualEndValue, part);
    }

private:
    // Hold default values until BeginRun has filled them.
    T m_actualStartValue{};
    T m_actualEndValue{};
};

#define TWEEN(Tween, T)                                \
    class Tween : public qvTweenComponent<Tween, T> {  \
    public:                                            \
        static T evaluate(T start, T end, float time); \
        static T offset(T value, T offset);            \
    }
TWEEN(qvTweenFloat, float);
TWEEN(qvTweenColor, Color);
TWEEN(qvTweenColor32, Color32);
TWEEN(qvTweenRotation, Quaternion);  // each angle goes the short way
TWEEN(qvTweenVector2, Vector2);
TWEEN(qvTweenVector3, Vector3);
TWEEN(qvTweenVector4, Vector4);
#undef TWEEN
