/*
 * Builds a projector by hand in the test level and checks when its picture, arc, light and outline
 * come on and go off. The fixture wires the arc and the light to the projector, and the tests then
 * act through Show and HideSprite. A reveal takes a number of frames, so tests run frames before
 * they look at the arc or the light, while a picture that is hidden has to go without waiting for
 * one. The last test leaves the projector alone and watches a coin that brings its own.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Shader.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "run/OrvikResources.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/effects/HologramDoer.h"

namespace {
class HologramTest : public testing::Test {
protected:
    HologramTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        GameObject* object = GameObject::Create("Projector");
        object->transform()->SetPosition({10, 10, 10});
        projector = object->AddComponent<HologramDoer>();
        projector->Holopoint = object->transform();
        projector->parentHologram = true;
        GameObject* arc = GameObject::Create("Arc", object->transform());
        projector->ArcRenderer = arc->AddComponent<MeshRenderer>();
        auto material = New<Material>();
        material->shader = Shader::Find("Orvik/Internal/HologramArc");
        projector->ArcRenderer->SetSharedMaterial(material);
        projector->AttachedOrvikLight = arc->AddComponent<AdditionalOrvikLight>();
        pictures = OrvikResources::Load("Loot/Coin_Gold")->GetComponent<spkSprite>()->Collection();
    }
    void Show(GameObject* source) { projector->ChangeToSprite(source, pictures, 3); }
    // The fixture adds no sprite below the projector, so look for one only after Show.
    spkSprite* Picture() const { return projector->gameObject()->GetComponentInChildren<spkSprite>(); }
    bool IsShown() const { return Picture()->renderer()->IsEnabled(); }

    Ref<HologramDoer> projector;
    // Both sources are made before the constructor's body runs, so they are older than the level.
    Ref<GameObject> first = GameObject::Create("First"), second = GameObject::Create("Second");
    spkSpriteCollectionData* pictures;
};
}  // namespace

TEST_F(HologramTest, OnlyTheShownSourceHidesThePictureUnlessAtOnce) {
    RunFrames(2);
    EXPECT_FALSE(projector->ArcRenderer->IsEnabled());
    Show(first);
    // The second source takes the picture over, so when the first one hides it below, nothing may
    // change.
    Show(second);
    RunFrames(30);
    EXPECT_TRUE(projector->ArcRenderer->IsEnabled());
    EXPECT_NEAR(projector->AttachedOrvikLight->LightIntensity, 2.09f, 0.001f);
    projector->HideSprite(first);
    EXPECT_TRUE(IsShown());
    projector->HideSprite(second);
    EXPECT_FALSE(IsShown());
    RunFrames(30);
    EXPECT_EQ(projector->AttachedOrvikLight->LightIntensity, 0);

    Show(second);
    // Three frames are too few for the reveal to end; the other checks give it thirty.
    RunFrames(3);
    // The first source doesn't own the picture here, but the flag for hiding at once works no
    // matter who asks.
    projector->HideSprite(first, true);
    RunFrames(3);
    EXPECT_FALSE(IsShown());
    EXPECT_FALSE(projector->ArcRenderer->IsEnabled());  // nor does a reveal that had begun bring it back
}

TEST_F(HologramTest, PlainPictureHasAnOutlineAndNoArc) {
    projector->NotAHologram = true;
    Show(first);
    RunFrames(30);
    EXPECT_FALSE(projector->ArcRenderer->IsEnabled());
    ASSERT_TRUE(SpriteOutlineManager::HasOutline(Picture()));
    const spkBaseSprite* outline = SpriteOutlineManager::GetOutlineSprites(Picture()).front();
    EXPECT_TRUE(outline->renderer()->IsEnabled());
    // No frame runs before the next check, so the outline has to go in the same call as the
    // picture.
    projector->HideSprite(first);
    EXPECT_FALSE(outline->renderer()->IsEnabled());
}

TEST_F(HologramTest, CreditHoversAboveItsProjector) {
    GameObject* coin = GameObject::Instantiate(OrvikResources::Load("Loot/Coin_Credit"), Vector3(20, 10, 10));
    const auto* symbol = coin->GetComponent<HologramDoer>()->TargetAutomaticSprite.Get();
    RunFrames(120);
    EXPECT_TRUE(coin->GetComponent<spkSpriteAnimator>()->IsPlaying("hbux_base_on"));
    EXPECT_TRUE(symbol->spriteAnimator()->IsPlaying("hbux_symbol_idle"));
}
