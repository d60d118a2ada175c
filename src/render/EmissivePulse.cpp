#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"

// Lets the emissive light of its material rise and fall.
class EmissivePulse : public Component {
public:
    float minEmissivePower = 10;
    float maxEmissivePower = 20;
    float period = 2;  // seconds from the lowest to the highest

    void WhenStarted() override { m_material = GetComponent<Renderer>()->OwnMaterial(); }

    void EachFrame() override {
        float p = Mathf::PingPong(Time::TimeSinceLevelLoad() / period, 1);
        m_material->SetFloat("_EmissivePower", Mathf::SmoothStep(minEmissivePower, maxEmissivePower, p));
    }

private:
    Ref<Material> m_material;
};
CLASS(EmissivePulse, Component, minEmissivePower, maxEmissivePower, period);
