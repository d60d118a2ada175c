#include "render/EmissionSettings.h"

#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"

CLASS(EmissionSettings, OrvikBehaviour, EmissivePower, EmissiveColorPower);

void EmissionSettings::WhenStarted() {
    if (sprite()) sprite()->SetUsesOverrideMaterial(true);
    Material* material = renderer()->OwnMaterial();
    material->SetFloat("_EmissivePower", EmissivePower);
    material->SetFloat("_EmissiveColorPower", EmissiveColorPower);
}
