/*
 * Passes the shade that is currently held on to the picture's material. Holders come and go
 * through Hold, and ApplyTo reads the result afresh at each call.
 */
#include "core/PictureShade.h"

#include "core/HeldValue.h"
#include "engine/gfx/Material.h"

static HeldValue<PictureShade> s_held;

PictureShade PictureShade::Now() { return s_held.Or({}); }

void PictureShade::Hold(const Object* holder, const PictureShade& shade) {
    if (shade.darkness > 0)
        s_held.Hold(holder, shade);
    else
        s_held.LetGo(holder);
}

void PictureShade::ApplyTo(Material& material, float saturation, float fade) {
    static const ShaderProperty kSaturation = "_Saturation", kFade = "_Fade", kDarkness = "_Darkness";
    const PictureShade shade = Now();
    // Greyness takes its share of the saturation: 0.8 with a greyness of 0.25 gives 0.6.
    material.SetFloat(kSaturation, saturation * (1 - shade.greyness));
    material.SetFloat(kFade, fade);
    material.SetFloat(kDarkness, shade.darkness);
}
