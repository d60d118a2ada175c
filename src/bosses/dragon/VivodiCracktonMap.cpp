/*
 * Fades charring and cracks in and out over the sprites below this object, through two amounts and
 * a crack texture on their override materials. WhenStarted hooks every sprite part, so each change
 * of picture looks up the matching texture once and keeps the result by collection and sprite id.
 * The conversion routines only move the two stored amounts; SetAmounts passes them to the parts
 * that have a renderer, and the sprite handler brings the rest up to date later. The ambient light
 * fades in a routine of its own beside them.
 */
#include "bosses/dragon/VivodiCracktonMap.h"

#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"

CLASS(VivodiCracktonMap, Component, crackSprites);

void VivodiCracktonMap::WhenStarted() {
    for (spkSprite* part : BodySprites()) {
        part->GenerateUV2 = true;
        part->SetUsesOverrideMaterial(true);
        part->SpriteChanged.Add<&VivodiCracktonMap::HandleCracktonChanged>(this);
        part->ForceBuild();
        // Called by hand so that the picture already showing gets its cracks without waiting for a
        // change.
        HandleCracktonChanged(part);
    }
}

std::vector<spkSprite*> VivodiCracktonMap::BodySprites() const {
    return gameObject()->GetComponentsInChildren<spkSprite>(true);
}

// --- Which cracks belong to a sprite ---

void VivodiCracktonMap::HandleCracktonChanged(spkBaseSprite* sprite) {
    // A failed search is stored too, as null, so the names are compared only once for each sprite.
    auto [entry, isNew] = m_cracktonMap.try_emplace({sprite->Collection(), sprite->spriteId()});
    if (isNew && sprite->CurrentSprite()) entry->second = FindCracks(sprite->CurrentSprite()->name);
    auto* renderer = sprite->GetComponent<Renderer>();
    if (!renderer || !sprite->usesOverrideMaterial()) return;
    if (entry->second) renderer->OwnMaterial()->SetTexture("_CracksTex", entry->second);
    // Catches up parts that had no renderer when the amounts were last set. A difference in the
    // charring is enough to send both amounts.
    if (renderer->OwnMaterial()->GetFloat("_CharAmount") != m_charAmount) ShowAmounts(*sprite);
}

// Those of its frame, of the first frame of its clip, or of its part of the body.
Texture* VivodiCracktonMap::FindCracks(const std::string& spriteName) const {
    // For "dragon_body_idle_002" the last four characters are the frame, so the names tried are
    // "dragon_body_idle_crackton_002", "dragon_body_idle_crackton_001" and, with the word put in
    // after eleven characters, "dragon_body_crack_idle_002".
    constexpr size_t kFrameNumber = 4, kPart = 11;
    std::vector<std::string> names;
    if (spriteName.size() >= kFrameNumber) {
        const std::string clip = spriteName.substr(0, spriteName.size() - kFrameNumber);
        names = {clip + "_crackton" + spriteName.substr(clip.size()), clip + "_crackton_001"};
    }
    if (spriteName.size() >= kPart + 2) names.push_back(std::string(spriteName).insert(kPart, "_crack"));
    // Names are the outer loop, so a closer match wins wherever it stands in crackSprites.
    for (const std::string& name : names)
        for (Texture* cracks : crackSprites)
            if (cracks && cracks->Name() == name) return cracks;
    return nullptr;
}

// --- How much of them shows ---

// Parts that have never been active have no renderer yet, and get theirs with their first picture. Those that show the
// collection's own material have no cracks.
void VivodiCracktonMap::ShowAmounts(const spkBaseSprite& part) const {
    auto* renderer = part.GetComponent<Renderer>();
    if (!renderer || !part.usesOverrideMaterial()) return;
    renderer->OwnMaterial()->SetFloat("_CharAmount", m_charAmount);
    renderer->OwnMaterial()->SetFloat("_CrackAmount", m_crackAmount);
}

void VivodiCracktonMap::SetAmounts(float charred, float cracked) {
    // Stored before they are shown, because HandleCracktonChanged reads them for parts that get a
    // renderer later.
    m_charAmount = charred;
    m_crackAmount = cracked;
    for (const spkSprite* part : BodySprites()) ShowAmounts(*part);
}

void VivodiCracktonMap::ConvertToCrackton() {
    StartRoutine(ChangeAmbient({{0.92f, 0.92f, 0.92f, 1}, {0.95f, 0.95f, 0.95f, 1}}, false));
    StartRoutine(CharAndCrack());
}

// While the game's time stands still.
void VivodiCracktonMap::ConvertToGold() {
    StartRoutine(ChangeAmbient({{1, 0.78f, 0.6f, 1}, {1, 0.82f, 0.64f, 1}}, true));
    StartRoutine(Heal());
}

Routine VivodiCracktonMap::CharAndCrack() {
    constexpr float kCharTime = 1.7f, kCrackTime = 0.7f;
    co_await Over(kCharTime + kCrackTime, &Time::DeltaTime, [&](float part, float elapsed) {
        // Charring comes first and cracking follows: at 1.7 seconds the hide is fully charred with
        // no cracks, at 2.05 the cracks are at (2.05 - 1.7) / 0.7 = 0.5. The clamp holds them at 0
        // until then.
        SetAmounts(std::min(1.0f, elapsed / kCharTime), Mathf::Clamp01((elapsed - kCharTime) / kCrackTime));
    });
}

Routine VivodiCracktonMap::Heal() {
    constexpr float kTime = 3.83f;
    // The cracks start from 1 whatever m_crackAmount was, so the hide should be fully broken
    // beforehand, as PreGold leaves it. The charring stays until the end and then goes in one
    // step.
    co_await Over(kTime, InvariantTime, [&](float part) { SetAmounts(m_charAmount, 1 - part); });
    SetAmounts(0, 0);
}

// The colours are taken by value, since the routine outlives the temporary its callers pass.
Routine VivodiCracktonMap::ChangeAmbient(Ambient ambient, bool isUnscaled) {
    constexpr float kTime = 2;
    const Color start = AmbientLight::GetColor();
    // Outside the cells there is no room, and then only the light itself changes.
    const CellData* cell = GetCell(transform()->Position());
    Ref<RoomHandler> room = cell ? cell->parentRoom : nullptr;
    auto clock = [isUnscaled] { return isUnscaled ? InvariantTime() : Time::DeltaTime(); };
    co_await Over(kTime, clock, [&](float part) {
        // The room's data gets the final colours from the first step on, while the light is still
        // blending towards them. The low quality colour goes nowhere else.
        if (RuntimePrototypeRoomData* look = room ? room->area->runtimePrototypeData.Get() : nullptr) {
            look->usesCustomAmbient = look->usesDifferentCustomAmbientLowQuality = true;
            look->customAmbient = ambient.normal;
            look->customAmbientLowQuality = ambient.lowQuality;
        }
        AmbientLight::SetColor(Color::Lerp(start, ambient.normal, part));
    });
}
