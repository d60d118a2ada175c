/*
 * Writes two emission values into the material of its object once, at the start. Later changes to
 * the fields do not reach the material, as nothing else here writes them.
 */
#include "core/OrvikBehaviour.h"
#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"

// How strongly the bright parts of a sprite glow.
class EmissionSettings : public OrvikBehaviour {
public:
    float EmissivePower = 0;
    float EmissiveColorPower = 7;

    void WhenStarted() override;
};

CLASS(EmissionSettings, OrvikBehaviour, EmissivePower, EmissiveColorPower);

void EmissionSettings::WhenStarted() {
    // A sprite is optional, but the object must have a renderer for the next step.
    if (sprite()) sprite()->SetUsesOverrideMaterial(true);
    Material* material = renderer()->OwnMaterial();
    material->SetFloat("_EmissivePower", EmissivePower);
    material->SetFloat("_EmissiveColorPower", EmissiveColorPower);
}
