/*
 * Shows a sprite at a projector and hides it again. ChangeToSprite is the way in for other objects
 * and for the automatic start: it takes or makes the picture, shows it, sets its material and
 * place, and then starts glow, lamp and arc. HideSprite undoes this, and compares its source with
 * m_lastSource, so that one source doesn't hide the picture of another. With NotAHologram the
 * picture keeps its shader, and has an outline in place of glow and arc.
 */
#include "world/effects/HologramDoer.h"

#include "core/OrvikUtility.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Shader.h"
#include "engine/scene/Routines.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

CLASS(HologramDoer, HologramProjector, Holopoint, Glower, Automatic, TargetAutomaticSprite, parentHologram,
      NotAHologram);

static constexpr float kLightIntensity = 2.09f;

void HologramDoer::WhenStarted() {
    // If ChangeToSprite has run before this, m_lastSource is set and the arc that it started must
    // stay.
    if (!m_lastSource || NotAHologram) HideArc();
    if (Automatic) StartRoutine(ShowOwnSprite());
}

Routine HologramDoer::ShowOwnSprite() {
    // Gives the intro time to begin, since a test made before that would find it not playing and
    // go on at once.
    co_await Seconds(0.25f);
    while (spriteAnimator()->IsPlaying("hbux_base_intro")) co_await NextFrame();
    spriteAnimator()->Play("hbux_base_on");
    // The automatic branch reads neither collection nor id, so null and -1 do no harm.
    ChangeToSprite(gameObject(), nullptr, -1);
}

void HologramDoer::ChangeToSprite(GameObject* source, spkSpriteCollectionData* collection, int spriteId) {
    m_lastSource = source;
    if (Automatic) {
        m_hologramSprite = TargetAutomaticSprite;
    } else if (!m_hologramSprite) {
        CreatePicture(collection, spriteId);
    } else {
        m_hologramSprite->SetSprite(collection, spriteId);
        m_hologramSprite->ForceUpdateMaterial();
    }
    TogglePicture(true);
    m_hologramSprite->SetUsesOverrideMaterial(true);
    Material* material = m_hologramSprite->renderer()->OwnMaterial();
    if (!NotAHologram) material->shader = Shader::Find("Orvik/Internal/HologramShader");
    if (Automatic)
        PlaceAutomaticPicture();
    else
        PlacePicture();
    SetGlow(20);
    FadeLight(true, kLightIntensity);
    if (!NotAHologram) MoveArc(true);
}

void HologramDoer::CreatePicture(spkSpriteCollectionData* collection, int spriteId) {
    // With parentHologram the picture moves along with the projector, else it has no parent and
    // stays where it was put.
    GameObject* picture = GameObject::Create("hologram", parentHologram ? transform() : nullptr);
    m_hologramSprite = spkBaseSprite::AddComponent<spkSprite>(picture, collection, spriteId);
    if (NotAHologram) {
        SpriteOutlineManager::AddOutlineToSprite(m_hologramSprite, Color::White());
    } else if (Glower) {
        Glower->SetUsesOverrideMaterial(true);
        Glower->renderer()->OwnMaterial()->shader =
            Shader::Find("Orvik/LitSpkCustomFalloffTintableTiltedCutoutEmissive");
    }
}

void HologramDoer::PlaceAutomaticPicture() {
    m_hologramSprite->renderer()->OwnMaterial()->SetFloat("_IsGreen", 1);
    if (ArcRenderer) ArcRenderer->OwnMaterial()->SetColor("_OverrideColor", {0, 0.4f, 0, 1});
    spkSpriteAnimator* animator = m_hologramSprite->spriteAnimator();
    const spkSpriteAnimationClip* intro = animator->DefaultClip();
    animator->PlayForDuration(intro->name, intro->BaseClipLength(), "hbux_symbol_idle");
}

void HologramDoer::PlacePicture() {
    m_hologramSprite->PlaceAtPositionByAnchor(Holopoint->Position(), spkBaseSprite::Anchor::LowerCenter);
    Transform* place = m_hologramSprite->transform();
    // Rounds the local position. Without a parent that is the place in the world; with one it is
    // counted from the projector, so a projector off the grid keeps its picture off the grid too.
    place->SetLocalPosition(OrvikUtility::QuantizeVector(place->LocalPosition()));
}

void HologramDoer::SetGlow(float power) {
    if (!Glower || NotAHologram) return;
    Material* material = Glower->renderer()->OwnMaterial();
    material->SetFloat("_EmissivePower", power);
    // Hiding brings only _EmissivePower to 0, and the color power keeps its last value.
    if (power > 0) material->SetFloat("_EmissiveColorPower", 3);
}

void HologramDoer::TogglePicture(bool isShown) {
    if (!m_hologramSprite) return;
    m_hologramSprite->renderer()->SetEnabled(isShown);
    if (NotAHologram) SpriteOutlineManager::ToggleOutlineRenderers(m_hologramSprite, isShown);
}

void HologramDoer::HideSprite(GameObject* source, bool instant) {
    // If A shows a picture, then B, a later call by A ends here and B's stays. An instant call
    // passes for any source.
    if (m_lastSource != source && !instant) return;
    // Has to be read before TogglePicture disables the renderer. LightFade starts from full
    // intensity when it fades out, so without this test a second hiding would make a dark lamp
    // flare up again.
    const bool wasShown = m_hologramSprite && m_hologramSprite->renderer()->IsEnabled();
    TogglePicture(false);
    if (wasShown) FadeLight(false, kLightIntensity);
    if (instant || NotAHologram)
        HideArc();
    else if (wasShown)
        MoveArc(false);
    SetGlow(0);
    m_lastSource = nullptr;
}
