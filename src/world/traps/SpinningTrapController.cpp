#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "world/traps/TrapController.h"

// Turns a part of itself, which hurts by what it carries.
class SpinningTrapController : public TrapController {
public:
    Ref<GameObject> spinningObject;
    float secondsPerRotation = 0;
    bool doQuantize = false;  // in steps of so many degrees
    float multiplesOf = 0;

    void EachFrame() override {
        m_rotation += OrvikTime::DeltaTime() * 360 / secondsPerRotation;
        const float shown = doQuantize ? OrvikMathCollege::QuantizeFloat(m_rotation, multiplesOf) : m_rotation;
        spinningObject->transform()->SetEulerAngles({0, 0, shown});
    }

private:
    float m_rotation = 0;
};
CLASS(SpinningTrapController, TrapController, spinningObject, secondsPerRotation, doQuantize, multiplesOf);
