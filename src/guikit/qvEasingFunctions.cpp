/*
 * Supplies the curves that shape a change between two values over a time from 0 to 1. Each family
 * is written once, as its slow beginning; Out and InOut derive the other two forms, and Ease
 * stretches a curve between start and end. GetFunction picks the finished function from a table by
 * the number of the type. Turning by the short way and the swing of a punch stand apart from that
 * table.
 */
#include "guikit/qvEasingFunctions.h"

#include "engine/math/Mathf.h"

namespace {
// From 0 to 1 in that time. The curves that begin slowly are given; turned round they end slowly, and joined they do
// both.
using Part = float (*)(float time);

float Linear(float t) { return Mathf::Clamp01(t); }
template <int Power>
float PowerOf(float t) {
    float result = t;
    for (int i = 1; i < Power; ++i) result *= t;
    return result;
}
template <int Hundreds>  // how far it goes back at first
float Back(float t) {
    const float overshoot = static_cast<float>(Hundreds) / 100000;
    // The bracket is negative for small t, which pulls the curve below 0 before it rises to 1.
    // With 1.70158, t = 0.5 gives 0.25 * -0.35079, about -0.088.
    return t * t * ((overshoot + 1) * t - overshoot);
}
// The time must not go beyond 1, or the root is taken of a negative number.
float Circle(float t) { return 1 - std::sqrt(1 - t * t); }
float Exponential(float t) { return Mathf::Pow(2.0f, 10 * (t - 1)); }
float Sine(float t) { return 1 - Mathf::Cos(t * Mathf::PI / 2); }

float Bounce(float t) {
    constexpr float kSteepness = 7.5625f;
    struct Leap {
        float end, middle, height;
    };
    // Parabolas that meet at 1: at t = 1 / 2.75 the first gives 7.5625 * t * t = 1, and the second
    // gives 0.25 + 0.75. Changing one number breaks the joins.
    static constexpr Leap kLeaps[] = {
        {1 / 2.75f, 0, 0}, {2 / 2.75f, 1.5f / 2.75f, 0.75f}, {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}};
    for (const Leap& leap : kLeaps)
        if (t < leap.end) return kSteepness * (t - leap.middle) * (t - leap.middle) + leap.height;
    const float last = t - 2.625f / 2.75f;
    return kSteepness * last * last + 0.984375f;
}

float Spring(float t) {
    // Keeps 1 - t from going negative, which Pow couldn't raise to 2.2.
    t = Mathf::Clamp01(t);
    const float swing = Mathf::Sin(t * Mathf::PI * (0.2f + 2.5f * t * t * t)) * Mathf::Pow(1 - t, 2.2f) + t;
    return swing * (1 + 1.2f * (1 - t));
}

template <Part In>
float Out(float t) {
    // The curve turned by half a circle: for the square, t = 0.5 gives 1 - 0.25 = 0.75.
    return 1 - In(1 - t);
}
template <Part In>
float InOut(float t) {
    // Each half runs the whole curve at half height: for the square, 0.25 gives 0.125 and 0.75
    // gives 0.875.
    return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

template <Part Function>
float Ease(float start, float end, float time) {
    return start + (end - start) * Function(time);
}
}  // namespace

qvEasingFunctions::EasingFunction qvEasingFunctions::GetFunction(qvEasingType easeType) {
// The joined form has its own curve because InOut halves the height. Back takes 2.59491 there
// instead of 1.70158, so that it still goes back by about a tenth.
#define FAMILY(In, InOutIn) Ease<In>, Ease<Out<In>>, Ease<InOut<InOutIn>>
    // In the order of the types.
    static constexpr EasingFunction kFunctions[] = {Ease<Linear>,
                                                    Ease<Bounce>,
                                                    FAMILY(Back<170158>, Back<259491>),
                                                    FAMILY(Circle, Circle),
                                                    FAMILY(PowerOf<3>, PowerOf<3>),
                                                    FAMILY(Exponential, Exponential),
                                                    FAMILY(PowerOf<2>, PowerOf<2>),
                                                    FAMILY(PowerOf<4>, PowerOf<4>),
                                                    FAMILY(PowerOf<5>, PowerOf<5>),
                                                    FAMILY(Sine, Sine),
                                                    Ease<Spring>};
#undef FAMILY
    // A negative type becomes a huge index, so the one comparison below catches both ends.
    const auto index = static_cast<size_t>(easeType);
    if (index >= std::size(kFunctions)) throw std::invalid_argument("No such easing");
    return kFunctions[index];
}

float qvEasingFunctions::clerp(float start, float end, float time) {
    float way = end - start;
    // From 350 to 10 the way is -340, which becomes 20; half of it leads to 360, as the result
    // isn't wrapped. One turn at most is corrected, so the angles may lie up to 540 degrees apart.
    if (way < -180) way += 360;
    if (way > 180) way -= 360;
    return start + way * time;
}

float qvEasingFunctions::punch(float amplitude, float time) {
    constexpr float kPeriod = 0.3f;
    // At 1 the sine isn't 0, so the formula would leave a small rest; this makes the end exact.
    if (time == 0 || time == 1) return 0;
    return amplitude * Mathf::Pow(2.0f, -10 * time) * Mathf::Sin(time * 2 * Mathf::PI / kPeriod);
}
