/*
 * Prepares and changes how an enemy is seen: its palette, shadow, outlines, scale and whether it
 * shows at all. Being seen and being solid are kept apart, so an awakening enemy can be visible
 * while nothing can touch it yet. The outline state is remembered in m_forcedOutlines and
 * m_overrideOutlineColor, which lets outlines made or shown again later come out right.
 */
#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/DepthLookupManager.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/RunFloor.h"

void AIActor::SetUpSprite() {
    if (!sprite()) return;
    m_spriteDimensions = sprite()->GetUntrimmedBounds().Size();
    // Can switch trimmed bounds on but not off, so a sprite that already uses them keeps them.
    sprite()->depthUsesTrimmedBounds |= forceUsesTrimmedBounds;
    Renderer* bodyRenderer = sprite()->GetComponent<Renderer>();
    DepthLookupManager::ProcessRenderer(bodyRenderer);
    // Comes before the palette check, so that enemies without a palette get their shadow too.
    if (HasShadow) SetUpShadow();
    if (!optionalPalette) return;
    m_isPaletteSwapped = true;
    sprite()->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX;
    bodyRenderer->OwnMaterial()->SetTexture("_PaletteTex", optionalPalette);
}

void AIActor::SetUpShadow() {
    // A shadow that is already there is kept. Generating one may still leave none, hence the
    // second check.
    if (!ShadowObject) GenerateDefaultBlobShadow(shadowHeightOffset);
    if (!ShadowObject) return;
    spkBaseSprite* shadow = ShadowObject->GetComponent<spkBaseSprite>();
    sprite()->AttachRenderer(shadow);
    shadow->HeightOffGround = -0.05f;
    if (ShadowParent) {
        ShadowObject->transform()->SetParent(ShadowParent);
        ShadowObject->transform()->SetLocalPosition({});
    }
    if (IsTutorialTurret()) ToggleShadowVisiblity(false);
}

// An inactive enemy is both hidden and untouchable; one that is awakening stays visible but can't
// be touched yet. UpdateInvisibility undoes this when it turns Normal.
void AIActor::HideUntilAwake() {
    if (!invisibleUntilAwaken) return;
    if (State == ActorState::Inactive) ToggleRenderers(false);
    if (State != ActorState::Normal) SetIsPresent(false);
}

// Whether it can be touched and pushed.
void AIActor::SetIsPresent(bool value) {
    specRigidbody()->CollideWithOthers = value;
    // Whoever stands where it appears can leave.
    if (value) PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    IsGone = !value;
    // Both directions use the same "awaken" key, so becoming present lifts the hold that this set
    // before.
    if (knockbackDoer()) knockbackDoer()->SetImmobile(!value, "awaken");
}

void AIActor::ToggleRenderers(bool value) {
    // An enemy hidden by its death stays as it is, whatever is asked for afterwards.
    if (isDeathHide) return;
    toggleRenderRecordBool = value;
    for (auto* part : gameObject()->GetComponentsInChildren<spkBaseSprite>()) part->SetEnabled(value);
    for (auto* part : gameObject()->GetComponentsInChildren<spkSpriteAnimator>()) part->SetEnabled(value);
    for (auto* part : gameObject()->GetComponentsInChildren<Renderer>()) part->SetEnabled(value);
    if (!value) return;
    // The sweep above also switches on outlines that SetOutlines(false) had ruled out, so they are
    // hidden again. If nothing was ever forced, they stay.
    if (sprite() && !m_forcedOutlines.value_or(true)) SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
    if (!aiShooter()) return;
    // The gun and hands were switched on blindly as well; the shooter now decides anew which of
    // them show.
    aiShooter()->SetEnabled(true);
    aiShooter()->UpdateGunRenderers();
    aiShooter()->UpdateHandRenderers();
}

void AIActor::SetOutlines(bool value) {
    constexpr float kDepth = 0.1f;
    // Returns before the wish is stored, so for such an enemy m_forcedOutlines stays unchanged.
    if (!procedurallyOutlined || !sprite()) return;
    if (!value)
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    else if (!SpriteOutlineManager::HasOutline(sprite()))
        SpriteOutlineManager::AddOutlineToSprite(sprite(), OutlineColor(), kDepth);
    m_forcedOutlines = value;
}

// Black ones would be lost on dark ground, and the enemies with them.
static Color OutlineOnThisFloor() {
    constexpr Color kOnDarkGround(0.56f, 0.5f, 0.72f);
    return RunFloor::Current().Has(FloorTrait::Dark) ? kOnDarkGround : Color::Black();
}

Color AIActor::OutlineColor() const {
    // An override wins over red, and red over the colour for the floor.
    return m_overrideOutlineColor.value_or(CanBeBloodthirsted ? Color::Red() : OutlineOnThisFloor());
}

void AIActor::SetOverrideOutlineColor(Color color) {
    m_overrideOutlineColor = color;
    ShowOutlineColor();
}
void AIActor::ClearOverrideOutlineColor() {
    m_overrideOutlineColor.reset();
    ShowOutlineColor();
}
void AIActor::ShowOutlineColor() {
    Material* outline = sprite() ? SpriteOutlineManager::GetOutlineMaterial(sprite()) : nullptr;
    // Without an outline the colour is still kept, and SetOutlines uses it when it adds one.
    if (!outline) return;
    outline->SetColor("_OverrideColor", OutlineColor());
    healthHaver()->UpdateCachedOutlineColor(outline, OutlineColor());
}

void AIActor::SetEnemyScale(Vector2 scale) {
    m_currentlyAppliedEnemyScale = scale;
    transform()->SetLocalScale({scale.x, scale.y, 1});
    if (!specRigidbody()) return;
    // The colliders don't follow the transform by themselves; these flags have them rebuilt at the
    // new size.
    specRigidbody()->UpdateCollidersOnScale = true;
    specRigidbody()->RegenerateColliders = true;
}

void AIActor::DisableOutlinesPostStart() {
    // Removes itself first, so it runs once. SetOutlines(false) also leaves a record that keeps
    // later calls of ToggleRenderers from bringing the outlines back.
    OnPostStartInitialization.Remove<&AIActor::DisableOutlinesPostStart>(this);
    SetOutlines(false);
    ToggleShadowVisiblity(false);
}
