/*
 * Keeps a sprite in step with a target as its reflection in a mirror. WhenStarted gives it a
 * material of its own with a stencil shader and a tint. EachFrameLate then picks the target, a
 * sprite before a player, and Reflect copies its picture and works out the place from the glass.
 * Without glass or target the renderer is off.
 */
#include "world/MirrorDweller.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"

CLASS(MirrorDweller, OrvikBehaviour, TargetSprite, TargetPlayer, MirrorSprite, UsesOverrideTintColor,
      OverrideTintColor);

void MirrorDweller::WhenStarted() {
    static const ShaderProperty kTint = "_TintColor";
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = renderer()->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/Effects/StencilMasked");
    material->SetColor(kTint, UsesOverrideTintColor ? OverrideTintColor : Color(0.4f, 0.4f, 0.8f, 0.5f));
}

// After those whom it follows have moved.
void MirrorDweller::EachFrameLate() {
    if (!MirrorSprite) return renderer()->SetEnabled(false);
    if (TargetSprite) {
        Reflect(*TargetSprite, TargetSprite->spriteId(), TargetSprite->transform()->Position());
    } else if (TargetPlayer) {
        const spkBaseSprite& player = *TargetPlayer->sprite();
        const Vector3 place = TargetPlayer->transform()->Position();
        // Half of how far the player stands below the glass: with the glass at y 10 and the player
        // at 6 it is 2.
        sprite()->HeightOffGround = (MirrorSprite->transform()->Position().y - place.y) / 2;
        sprite()->SetFlipX(player.FlipX());
        // The reflection of a flipped player is moved right by the width of his bounds; otherwise
        // it keeps his x.
        const float width = player.FlipX() ? player.GetBounds().Size().x : 0;
        Reflect(player, TargetPlayer->GetMirrorSpriteID(), Vector2(place) + Vector2(width, 0));
    } else {
        renderer()->SetEnabled(false);
    }
}

void MirrorDweller::Reflect(const spkBaseSprite& target, int spriteId, Vector2 place) {
    constexpr float kReach = 5, kLift = 0.5f, kPixel = 0.0625f;
    const Vector3 glass = MirrorSprite->transform()->Position();
    // Measured from where the reflection itself stands now, not from the glass. While it is unseen
    // it isn't moved, so it shows again when the target comes within 5 units of that spot.
    const bool isSeen = std::abs(transform()->Position().x - place.x) < kReach;
    renderer()->SetEnabled(isSeen);
    if (!isSeen) return;
    sprite()->SetSprite(target.Collection(), spriteId);
    // The reflection keeps the target's x but goes up only half as far as the target is below the
    // glass. With the glass at y 10 and the target at 6 that is 10 + 2 + 0.5 = 12.5.
    const Vector2 reflected(place.x, glass.y + (glass.y - place.y) / 2 + kLift);
    // Keeps both coordinates to multiples of 1/16.
    const Vector2 rounded = qvVectorExtensions::Quantize(reflected, kPixel);
    transform()->SetPosition({rounded.x, rounded.y, transform()->Position().z});
    // Comes last, after the height and the position have changed.
    sprite()->UpdateZDepth();
}
