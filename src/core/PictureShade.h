#pragma once

class Material;
class Object;

// Who lies above the game darkens its picture, also to grey, whatever fades meanwhile: 1 leaves nothing of it.
struct PictureShade {
    float darkness = 0, greyness = 0;

    static PictureShade Now();
    // No darkness lets go.
    static void Hold(const Object* holder, const PictureShade& shade);
    // Tells the picture's material, with how far it has faded by itself.
    static void ApplyTo(Material& material, float saturation, float fade);
};
