#include "engine/Core.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"

// Stands where it was placed, but on wide screens, where buttons for thumbs need more of the middle, somewhat aside.
class AsideOnWideScreens : public Component {
public:
    Vector2 way;
    float wide = 2;  // from when on it has gone all the way

    void EachFrame() override {
        constexpr float kUsual = 1.8f;
        const float aspect = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height());
        const Vector2 gone = way * Mathf::InverseLerp(kUsual, wide, aspect);
        if (gone == m_gone) return;
        transform()->SetLocalPosition(transform()->LocalPosition() + Vector3(gone - m_gone));
        m_gone = gone;
    }

private:
    Vector2 m_gone;
};
CLASS(AsideOnWideScreens, Component, way, wide);
