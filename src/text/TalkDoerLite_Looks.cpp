/*
 * Draws the outline of a character and the panel over its head. The setters for interactable,
 * outlines and player lock end in UpdateOutlines, which rebuilds the outline only when the wanted
 * look differs from the one last drawn. UpdateOverheadUI runs a delay while a player is in range,
 * then creates the panel and hides it during a pause. Leaving the range destroys it.
 */
#include "core/OrvikTime.h"
#include "core/shown/Hud.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvControl.h"
#include "guikit/qvGUIManager.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "world/FoyerCharacterSelectFlag.h"
#include "world/OverheadPanel.h"

void TalkDoerLite::SetUpLooks() {
    if (!sprite()) return;
    // This black outline matches the initial values of m_isHighlighted and m_currentlyHasOutlines,
    // so UpdateOutlines rightly takes it as already drawn.
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), OutlineDepth, OutlineLuminanceCutoff);
    if (!IsPaletteSwapped) return;
    sprite()->SetUsesOverrideMaterial(true);
    sprite()->renderer()->OwnMaterial()->SetTexture("_PaletteTex", PaletteTexture);
}

void TalkDoerLite::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    using OutlineModifier = spkSpriteAnimationFrame::OutlineModifier;
    const OutlineModifier modifier = clip->frames[frame].eventOutline;
    // Unspecified frames change nothing, so a switch made by one frame lasts until another frame
    // or caller makes the next.
    if (modifier != OutlineModifier::Unspecified) SetShowOutlines(modifier == OutlineModifier::TurnOn);
}

// --- The outline tells whether it can be spoken to ---

void TalkDoerLite::SetIsInteractable(bool value) {
    m_isInteractable = value;
    // Puts the timer back to its initial -1, so a delay still running doesn't overrule this
    // choice.
    m_setInteractableTimer = -1;
    UpdateOutlines();
}
void TalkDoerLite::SetShowOutlines(bool value) {
    m_showOutlines = value;
    UpdateOutlines();
}
void TalkDoerLite::SetHasPlayerLocked(bool value) {
    m_hasPlayerLocked = value;
    UpdateOutlines();
}

void TalkDoerLite::UpdateOutlines() {
    const bool isHighlighted =
        m_isInteractable && m_talkingState != TalkingState::Conversation && m_isPlayerInRange && !m_hasPlayerLocked;
    // Without a sprite the remembered look stays unchanged, so a look that was never drawn isn't
    // taken for the current one.
    if (!sprite() || (isHighlighted == m_isHighlighted && m_showOutlines == m_currentlyHasOutlines)) return;
    m_isHighlighted = isHighlighted;
    m_currentlyHasOutlines = m_showOutlines;
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    if (m_showOutlines)
        SpriteOutlineManager::AddOutlineToSprite(sprite(), isHighlighted ? Color::White() : Color::Black(),
                                                 OutlineDepth, isHighlighted ? 0 : OutlineLuminanceCutoff);
    sprite()->UpdateZDepth();
}

void TalkDoerLite::ConvertToGhost() {
    if (!sprite() || !sprite()->renderer()) return;
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = sprite()->renderer()->OwnMaterial();
    material->shader = ShaderCache::Acquire(PlayerController::DefaultShaderName());
    material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
    material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
    material->SetColor("_FlatColor", Color(0.2f, 0.25f, 0.67f, 1));
    material->SetVector("_SpecialFlags", {1, 0, 0, 0});
}

// --- What appears over it ---

static void Show(qvControl* element, bool isVisible) {
    // Returning early here lets UpdateOverheadUI call this in each frame without touching the
    // child renderers again.
    if (element->IsVisible() == isVisible) return;
    element->SetIsVisible(isVisible);
    for (spkBaseSprite* part : element->gameObject()->GetComponentsInChildren<spkBaseSprite>())
        part->renderer()->SetEnabled(isVisible);
}

void TalkDoerLite::UpdateOverheadUI() {
    const auto* hero = m_isPlayerInRange ? GetComponent<FoyerCharacterSelectFlag>() : nullptr;
    if (hero && !hero->GetActive()) return DestroyOverheadUI();  // who plays along doesn't wait here any more
    // The counter goes on falling below zero while the player stays. From 1, three seconds nearby
    // bring it to -2, and it needs about three seconds alone to climb back. Who returns while it
    // is still at or below zero sees the panel at once.
    if (m_isPlayerInRange) {
        m_overheadUIElementDelay -= OrvikTime::DeltaTime();
        if (m_overheadUIElementDelay <= 0) CreateOverheadUI();
    } else if (m_overheadUIElementDelay < OverheadUIElementDelay) {
        m_overheadUIElementDelay += OrvikTime::DeltaTime();
    }
    if (m_extantOverheadUIElement) Show(m_extantOverheadUIElement, !GameManager::Instance()->IsPaused());
}

void TalkDoerLite::CreateOverheadUI() {
    const auto* hero = GetComponent<FoyerCharacterSelectFlag>();
    GameObject* element =
        hero && !OverheadUIElementOnPreInteract ? hero->OverheadElement : OverheadUIElementOnPreInteract;
    // Called again in each frame once the delay is over, so an existing panel has to stop it here.
    if (IsTalking() || !element || m_extantOverheadUIElement) return;
    m_extantOverheadUIElement = AddOverheadPanel(element, transform(), hero && hero->IsCoopCharacter ? 2.25f : 1.625f);
}

void TalkDoerLite::DestroyOverheadUI() {
    if (m_extantOverheadUIElement) m_extantOverheadUIElement->gameObject()->Destroy();
    // Must be null again, or CreateOverheadUI would not build the next panel.
    m_extantOverheadUIElement = nullptr;
}
