/*
 * Draws one frame the cheaper way, in two variants chosen by CoreRenderMode. A Prepare method
 * first makes the combined material serve as the fade material, then RenderGame_Combined renders
 * the world into a small core buffer, lights it, and enlarges it onto the screen. If
 * IsScreenAtRest finds nothing left to do at screen size, glow and gamma are applied to the small
 * picture and the enlargement ends the frame; otherwise the combined material fades while it
 * enlarges. Buffers come from RenderTarget::Take and must go back by GiveBack. The helpers at the
 * end draw the occlusion and reflection maps, which have to exist before the world is drawn.
 */
#include "core/PictureShade.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Transform.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/BloomEffect.h"
#include "view/GenericFullscreenEffect.h"
#include "view/OcclusionLayer.h"
#include "view/Pixelator.h"

// The paths that cost little: what can be done to the game's own pixels is done there, and one pass enlarges them.
// While there is neither a fade nor anything else in the screen's pixels, it is the only one over the whole screen.

using Quality = GameOptions::GenericHighMedLowOption;

static const ShaderProperty kOcclusionMap = "_OcclusionMap", kGamma = "_GammaGamma";

// All that is done to the fade material then happens to the combined one.
void Pixelator::PutFadeMaterialAside() {
    // This runs on each frame of the cheap paths. Without the first test, the second call would
    // store the combined material as its own backup, and AfterImage could not bring the real fade
    // material back.
    if (m_backupFadeMaterial || !m_fadeMaterial) return;
    m_backupFadeMaterial = m_fadeMaterial;
    m_fadeMaterial = m_combinedVignetteFadeMaterial;
}

static void SwitchLowlight(Material* material, bool isOn) {
    material->DisableKeyword(isOn ? "LOWLIGHT_OFF" : "LOWLIGHT_ON");
    material->EnableKeyword(isOn ? "LOWLIGHT_ON" : "LOWLIGHT_OFF");
}

void Pixelator::PrepareLowQuality() {
    PutFadeMaterialAside();
    Material* combined = m_combinedVignetteFadeMaterial;
    Quality lighting = GameManager::Options()->m_lightingQuality;
    // With any other lighting quality the keywords keep the state they had.
    if (lighting == Quality::LOW || lighting == Quality::HIGH) SwitchLowlight(combined, lighting == Quality::LOW);
    if (!m_gammaEffect) return;
    // True only on the first frame after the effect was on. AfterImage switches it on again when
    // another path is taken.
    if (m_gammaEffect->IsEnabled()) {
        combined->SetTexture(kOcclusionMap, m_occluder->SourceOcclusionTexture());
        m_gammaEffect->SetEnabled(false);
    }
    // Copied on each frame, because UpdateGamma and RunPastFadeIn write to the effect's own
    // material, while on this path AddGlowAndGamma reads the combined one.
    combined->SetFloat(kGamma, m_gammaEffect->ActiveMaterial()->GetFloat(kGamma));
}

void Pixelator::PrepareFastScaling() {
    PutFadeMaterialAside();
    Material* combined = m_combinedVignetteFadeMaterial;
    if (combined->IsKeywordEnabled("LOWLIGHT_ON")) SwitchLowlight(combined, false);
    if (!m_gammaEffect) return;
    combined->SetTexture(kOcclusionMap, m_occluder->SourceOcclusionTexture());
    combined->SetFloat(kGamma, 1);  // the effect does it
}

// Of source only the size matters here. At rest the picture goes where FinishPicture says, and
// target is not touched; otherwise all is drawn into target.
void Pixelator::RenderGame_Combined(RenderTarget* source, RenderTarget* target, CoreRenderMode renderMode) {
    bool isFastScaling = renderMode == CoreRenderMode::FAST_SCALING;
    Material* combined = m_combinedVignetteFadeMaterial;
    HideHandsForCachedFrame();
    if (isFastScaling) {
        RenderOptionalMaps();
        UpdateBloom();
    } else if (m_bloom) {
        m_bloom->SetEnabled(false);
    }
    CheckSize();
    // The steps below move the camera to the core and the screen positions, so its true place is
    // kept here and restored by MoveCamera at the end.
    const Vector3 position = m_camera->transform()->Position();
    m_view = FindView();
    const bool isLookedAt = !SystemInfo::isUnattended;
    if (isLookedAt) DoOcclusionUpdate(combined);

    TargetRef core = RenderWorld(source, WorldLayers() | (isFastScaling ? Layers::Mask({Layers::Unpixelated}) : 0));
    Followed followed;
    Lighting lighting;
    // When nobody looks, both structs stay empty: LightCore then puts a plain texture in place of
    // the mask, and Enlarge stops after its first copy.
    if (isLookedAt) {
        followed = RenderFollowedPlayer(core);
        lighting = isFastScaling ? RenderGBufferScaling(core) : RenderGBufferCheap(core);
    }
    // Has to follow RenderFollowedPlayer, which tests against the core's depth. A pass may put
    // another buffer in place of core, and only the colours were copied into that one.
    RunAdditionalRenderPasses(core);
    UpdateGamma();
    // Must precede IsScreenAtRest, which asks the stack camera what it sees, and the drawing of
    // the Unoccluded layer below, which uses the same placement.
    LookAtScreen();
    const bool isAtRest = IsScreenAtRest();
    TargetRef lit = LightCore(core, lighting, combined, isAtRest ? TargetFormat::Default : m_renderFormat);
    if (isAtRest) {
        TargetRef finished = AddGlowAndGamma(lit, source);
        m_camera->FinishPicture([&](RenderTarget* screen, const PixelArea& part) {
            Enlarge(finished, followed, screen, part, m_partialCopyMaterial, 0);
        });
        RenderTarget::GiveBack(finished);
    } else {
        PictureShade::ApplyTo(*combined, saturation, fade);
        ShowFaded(target, [&](RenderTarget* into) { Enlarge(lit, followed, into, WholeOf(into), combined, 1); });
        RenderStack(target, Layers::Mask({Layers::Unoccluded}), CameraClearFlags::Depth);
    }
    MoveCamera(position);

    // The core is still needed here, so it is given back only afterwards.
    KeepFrame(core);
    for (TargetRef* buffer : {&lit, &followed.mask, &core}) RenderTarget::GiveBack(*buffer);
    // RenderStack sets a mask for each draw, so none has to survive the frame.
    m_camera->cullingMask = StackCamera()->cullingMask = 0;
}

// True when the combined material would leave the picture as it is. The comparisons are exact: a
// fade of 0.99 takes the longer way, and so the routines that change fade or saturation must end
// on exactly 1. For the bars a fraction of 0.5 or more counts as none. Gamma is not asked about,
// since AddGlowAndGamma can apply it to the small picture.
bool Pixelator::IsScreenAtRest() const {
    static const ShaderProperty kVignette = "_VignettePower", kDamage = "_DamagedPower",
                                kDamageRight = "_DamagedPowerRight", kLetterbox = "_LetterboxFrac",
                                kWindowbox = "_WindowboxFrac";
    constexpr float kNoBars = 0.5f;
    const Material* combined = m_combinedVignetteFadeMaterial;
    return saturation == 1 && fade == 1 && PictureShade::Now().darkness == 0 && combined->GetFloat(kVignette) == 0 &&
           combined->GetFloat(kDamage) == 0 && combined->GetFloat(kDamageRight) == 0 &&
           combined->GetFloat(kLetterbox) >= kNoBars && combined->GetFloat(kWindowbox) >= kNoBars &&
           !DoFinalNonFadedLayer && !StackCamera()->SeesLayers(Layers::Mask({Layers::Unoccluded}));
}

// Returns a new buffer of the world's size, which the caller gives back; world itself stays the
// caller's.
Pixelator::TargetRef Pixelator::AddGlowAndGamma(RenderTarget* world, const RenderTarget* screen) {
    static const ShaderProperty kShown = "_UVRange", kGlow = "_GlowTex", kIntensity = "_Intensity", kGain = "_Gain";
    const bool hasGlow = m_bloom && m_bloom->IsEnabled(), hasGamma = m_gammaEffect && m_gammaEffect->IsEnabled();
    TargetRef glow;
    if (hasGlow) {
        // Of four pixels of the screen it is made of the third, as it would be of the whole picture.
        Material* bloom = GetMaterial(m_bloom->shader);
        // The centre of four pixels is the border at 2.0; half a pixel further is 2.5, the middle
        // of the third.
        SetEnlargement(bloom, world, {screen->Width(), screen->Height()}, 0.5f);
        glow = BloomEffect::Glow(world, {screen->Width(), screen->Height()}, bloom);
    }
    // With the effect off, the value is the one PrepareLowQuality left in the combined material.
    const Material* gamma = hasGamma ? m_gammaEffect->ActiveMaterial() : m_combinedVignetteFadeMaterial.Get();
    Material* material = m_glowAndGammaMaterial;
    material->SetVector(kShown, m_view.shown);
    material->SetTexture(kGlow, glow);
    // Without bloom there is no glow texture, and an intensity of 0 keeps it out of the sum.
    material->SetFloat(kIntensity, hasGlow ? m_bloom->intensity : 0);
    const float power = gamma->GetFloat(kGamma), gain = hasGamma ? gamma->GetFloat(kGain) : 0;
    material->SetFloat(kGamma, power);
    material->SetFloat(kGain, gain);
    TargetRef finished = RenderTarget::Take(world->Width(), world->Height());
    // A power of 1 and a gain of 0 change no colour, so pass 1 is taken. With m_gamma at 1 and no
    // adjustment, UpdateGamma gives 0 + 2 - 1 = 1, which is that case.
    Graphics::Copy(world, finished, material, power == 1 && gain == 0 ? 1 : 0);
    RenderTarget::GiveBack(glow);
    return finished;
}

// --- Maps that some floors and objects use ---

void Pixelator::RenderOptionalMaps() {
    if (UseTexturedOcclusion) {
        RenderOcclusionTexture(m_vignetteMaterial);
    } else if (m_texturedOcclusionTarget) {
        // Dropping the target also makes this branch run once only, not on each frame with the
        // option off.
        m_texturedOcclusionTarget = nullptr;
        if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_TextureOcclusionTex", Texture::Clear());
    }
    if (GameManager::Options()->RealtimeReflections())
        RenderReflectionMap();
    else
        ReleaseReflectionMap();
}

void Pixelator::RenderOcclusionTexture(Material* targetVignetteMaterial) {
    IsRenderingOcclusionTexture = true;
    if (!m_texturedOcclusionTarget) {
        m_texturedOcclusionTarget = New<RenderTarget>(NUM_MACRO_PIXELS_HORIZONTAL, NUM_MACRO_PIXELS_VERTICAL);
        if (targetVignetteMaterial)
            targetVignetteMaterial->SetTexture("_TextureOcclusionTex", m_texturedOcclusionTarget);
    }
    // The camera is placed where it already stands, so unlike RenderReflectionMap there is no
    // position to restore.
    PlaceStackCamera(m_camera->transform()->Position(), m_camera->orthographicSize);
    RenderStack(m_texturedOcclusionTarget, Layers::Mask({Layers::OcclusionRenderPartition}),
                CameraClearFlags::SolidColor, Color::Clear());
    IsRenderingOcclusionTexture = false;
}

void Pixelator::RenderReflectionMap() {
    IsRenderingReflectionMap = true;
    const Vector3 position = m_camera->transform()->Position();
    IntVector2 size(NUM_MACRO_PIXELS_HORIZONTAL, NUM_MACRO_PIXELS_VERTICAL);
    // The texture is kept between frames and made anew only when the size differs. The global
    // shader value is set along with it, so both change together.
    if (!m_reflectionTargetTexture || m_reflectionTargetTexture->Width() != size.x ||
        m_reflectionTargetTexture->Height() != size.y) {
        m_reflectionTargetTexture = New<RenderTarget>(size.x, size.y);
        m_reflectionTargetTexture->filter = TextureFilter::Linear;
        GlobalShaderValues().SetTexture("_ReflMapFromPixelator", m_reflectionTargetTexture);
    }
    // A global value: it has to be back at 0 before the world is drawn, or shaders reading it
    // would go on with 2.
    GlobalShaderValues().SetFloat("_ReflectionYFactor", 2);
    PlaceStackCamera(QuantizedCameraPosition(), m_camera->orthographicSize);
    RenderStack(m_reflectionTargetTexture, Layers::Mask({Layers::FG_Reflection}), CameraClearFlags::SolidColor,
                Color::Clear());
    GlobalShaderValues().SetFloat("_ReflectionYFactor", 0);
    MoveCamera(position);
    IsRenderingReflectionMap = false;
}

void Pixelator::ReleaseReflectionMap() {
    // With no texture the global value was already cleared, or never set.
    if (!m_reflectionTargetTexture) return;
    m_reflectionTargetTexture = nullptr;
    GlobalShaderValues().SetTexture("_ReflMapFromPixelator", nullptr);
}

bool Pixelator::IsValidReflectionObject(const spkBaseSprite* source) { return source->gameActor() != nullptr; }
