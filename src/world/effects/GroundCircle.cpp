/*
 * Gives a circle's shader the rectangle that its sprite covers in the texture, and shrinks a
 * circle away before the object that holds it is destroyed. The two functions share no state.
 */
#include "world/effects/GroundCircle.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"

void GroundCircle::TellItsMiddle(const spkBaseSprite& circle) {
    const std::vector<Vector2>& uvs = circle.GetCurrentSpriteDef()->uvs;
    Vector2 min = uvs.front(), max = min;
    for (Vector2 uv : uvs) {
        min = Vector2::Min(min, uv);
        max = Vector2::Max(max, uv);
    }
    // A sprite with u from 0.25 to 0.75 gives a center of 0.5 and a half width of 0.25.
    const Vector2 center = (min + max) / 2, half = (max - min) / 2;
    circle.renderer()->OwnMaterial()->SetVector("_WorldCenter", {center.x, center.y, half.x, half.y});
}

FreeRoutine GroundCircle::Shrink(Ref<Transform> circle, Ref<GameObject> whole) {
    constexpr float kSeconds = 0.3f;
    // The circle is tested again after each wait, as it can be destroyed meanwhile; the loop then
    // ends early and the whole still goes.
    for (float elapsed = OrvikTime::DeltaTime(); circle && elapsed < kSeconds; elapsed += OrvikTime::DeltaTime()) {
        circle->SetLocalScale(Vector3::One() * (1 - Mathf::SmoothStep(0, 1, elapsed / kSeconds)));
        co_await NextFrame();
    }
    if (whole) whole->Destroy();
}
