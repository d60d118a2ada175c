/*
 * Tints a boxer's body and outlines for a while by writing an override colour into their
 * materials, then puts the looks back. Each request goes through StartFlash, which ends a running
 * flash before the FlashColor routine gathers the materials anew. The colour then fades once or
 * rises and falls, and EndFlash clears up whether the flash ran out or was stopped. The flag
 * m_isFlashing tells whether there is anything to undo.
 */
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "modes/PunchoutGameActor.h"
#include "modes/PunchoutPlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"

// The cosmic look has a material of its own and never flashes.
static bool NeverFlashes(PunchoutGameActor* boxer) {
    const auto* player = As<PunchoutPlayerController>(boxer);
    return player && player->IsZodov;
}

void PunchoutGameActor::FlashDamage(float flashTime) { StartFlash(Color::White(), flashTime, false); }

void PunchoutGameActor::FlashWarn(float flashFrames) {
    StartFlash(Color::Yellow(), flashFrames / FramesPerSecond(), false);
    // Set after StartFlash, since the EndFlash inside it clears the mark; it stays false if the
    // routine refused to flash.
    IsYellow = m_isFlashing;
    Audio::Post("Play_BOSS_VazErezeout_Flash_01", gameObject());
}

void PunchoutGameActor::PulseColor(Color color, float flashFrames) {
    StartFlash(color, flashFrames / FramesPerSecond(), true);
}

void PunchoutGameActor::StartFlash(Color color, float seconds, bool roundtrip) {
    StopFlash();
    RunningRoutine* flash = StartRoutine(FlashColor(color, seconds, roundtrip));
    // The routine has already run to its first wait; if it refused or is over, its handle must not
    // be kept.
    if (m_isFlashing) m_flashCoroutine = flash;
}

// The old flash must be over by now, or its tint would be saved as an outline's source colour.
void PunchoutGameActor::FindMaterialsToFlash() {
    materialsToFlash.clear();
    outlineMaterialsToFlash.clear();
    materialsToEnableBrightnessClampOn.clear();
    sourceColors.clear();
    if (!sprite()) return;
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = sprite()->GetComponent<Renderer>()->OwnMaterial();
    materialsToFlash.emplace_back(material);
    if (material->IsKeywordEnabled("BRIGHTNESS_CLAMP_ON")) {
        material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
        material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
        materialsToEnableBrightnessClampOn.emplace_back(material);
    }
    for (const spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(sprite())) {
        Renderer* renderer = outline ? outline->GetComponent<Renderer>() : nullptr;
        if (!renderer || !renderer->SharedMaterial()) continue;
        // This list and sourceColors grow together, so one index fits both in ShowFlash.
        outlineMaterialsToFlash.emplace_back(renderer->OwnMaterial());
        sourceColors.push_back(renderer->OwnMaterial()->GetColor("_OverrideColor"));
    }
}

void PunchoutGameActor::ShowFlash(Color base, Color color, float strength) {
    for (Material* material : materialsToFlash)
        if (material) material->SetColor("_OverrideColor", Color::Lerp(base, color, strength));
    for (size_t i = 0; i < outlineMaterialsToFlash.size(); ++i)
        if (Material* material = outlineMaterialsToFlash[i])
            material->SetColor("_OverrideColor", Color::Lerp(sourceColors[i], color, strength));
}

Routine PunchoutGameActor::FlashColor(Color overrideColor, float flashTime, bool roundtrip) {
    if (NeverFlashes(this)) co_return;
    m_isFlashing = true;
    overrideColor.a = 1;
    FindMaterialsToFlash();
    const Color base = roundtrip ? Color(0, 0, 0, 0) : Color(1, 1, 1, 0);
    ShowFlash(base, overrideColor, 1);
    co_await During(flashTime, [&](float part) {
        // Part 0.25 gives 0.5, part 0.5 the full colour and part 1 none again; the one-way flash
        // still has 0.75 at part 0.25.
        const float rise = Mathf::SmoothStep(0, 1, Mathf::PingPong(2 * part, 1));
        ShowFlash(base, overrideColor, roundtrip ? rise : 1 - part);
    });
    m_flashCoroutine = nullptr;  // it ends by itself
    EndFlash();
}

void PunchoutGameActor::StopFlash() {
    if (NeverFlashes(this)) return;
    StopRoutine(m_flashCoroutine);
    m_flashCoroutine = nullptr;
    EndFlash();
}

void PunchoutGameActor::EndFlash() {
    IsYellow = false;
    // A second call finds the flag down and leaves the materials alone.
    if (!std::exchange(m_isFlashing, false)) return;
    // Strength 0 returns the outlines to their saved colours and the body to a clear white.
    ShowFlash(Color(1, 1, 1, 0), {}, 0);
    for (Material* material : materialsToEnableBrightnessClampOn) {
        if (!material) continue;
        material->DisableKeyword("BRIGHTNESS_CLAMP_OFF");
        material->EnableKeyword("BRIGHTNESS_CLAMP_ON");
    }
}
