/*
 * Runs the reload bars and the reload prompt over each player's head. CheckReloadNeeded notices an
 * empty clip and calls InformNeedsReload, which starts one of two routines: a timed message or a
 * blinking one. The blinking one lasts while its entry in m_displayingReloadNeeded is true, so
 * starting a reload or clearing that entry is enough to end it.
 * UpdateReloadLabelsOnCameraFinishedFrame places the labels separately from the routines that
 * write them.
 */
#include "combat/guns/Gun.h"
#include "combat/modifiers/GunGifts.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Camera.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvVectorExtensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "ui/DefaultLabelController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

// Bars, labels, heights and flags all use this index: 0 for the primary player, 1 for anyone else.
static size_t SlotOf(const PlayerController* player) { return player->IsPrimaryPlayer() ? 0 : 1; }

// --- The bar ---

GameUIReloadBarController* GameUIRoot::GetReloadBarForPlayer(PlayerController* p) {
    if (m_reloadBars.empty()) return nullptr;
    if (!p) return m_reloadBars[0];
    // The second bar joins the list at the first request that names a player, so slot 1 exists
    // before it is read below.
    if (m_reloadBars.size() < 2) m_reloadBars.push_back(p_secondaryPlayerReloadBar);
    return m_reloadBars[SlotOf(p)];
}

void GameUIRoot::StartPlayerReloadBar(PlayerController* attachObject, Vector3 offset, float duration) {
    constexpr float kActiveReloadStart = 0.65f;
    const size_t slot = SlotOf(attachObject);
    // Ends the blinking prompt, as the reload it asks for has begun.
    if (slot < m_displayingReloadNeeded.size()) m_displayingReloadNeeded[slot] = false;
    if (slot < m_reloadBars.size() && m_reloadBars[slot])
        m_reloadBars[slot]->TriggerReload(attachObject, offset, duration, kActiveReloadStart, 1);
}

// False as well when the player's slot has no bar.
bool GameUIRoot::AttemptActiveReload(PlayerController* targetPlayer) {
    const size_t slot = SlotOf(targetPlayer);
    return slot < m_reloadBars.size() && m_reloadBars[slot]->AttemptActiveReload();
}

// An index of -1 means every slot. Clearing the flags also ends the blinking routines, which then
// hide their own labels.
void GameUIRoot::ForceClearReload(int targetPlayerIndex) {
    auto isMeant = [=](size_t slot) { return targetPlayerIndex == -1 || static_cast<int>(slot) == targetPlayerIndex; };
    for (size_t i = 0; i < m_reloadBars.size(); ++i) {
        if (!isMeant(i)) continue;
        m_reloadBars[i]->CancelReload();
        m_reloadBars[i]->UpdateStatusBars(nullptr);
    }
    for (size_t i = 0; i < m_displayingReloadNeeded.size(); ++i)
        if (isMeant(i)) m_displayingReloadNeeded[i] = false;
}

// --- The word over the player ---

void GameUIRoot::InformNeedsReload(PlayerController* attachPlayer, Vector3 offset, float customDuration,
                                   const std::string& customKey) {
    if (!attachPlayer) return;
    const size_t slot = SlotOf(attachPlayer);
    // CheckReloadNeeded calls this frame after frame, so a prompt already running or a visible
    // label must stop it, or routines would pile up on one label.
    if (slot >= m_displayingReloadNeeded.size() || m_displayingReloadNeeded[slot] || slot >= m_reloadLabels.size())
        return;
    qvLabel* label = m_reloadLabels[slot];
    if (!label || label->IsVisible()) return;
    label->SetIsVisible(true);
    // Kept as the least height above the player, which the placing code compares with the sprite's
    // own height.
    m_reloadLabelHeights[slot] = offset.y;
    // The label is placed by UpdateReloadLabelsOnCameraFinishedFrame, and a follower would move it
    // as well.
    if (auto* follower = label->GetComponent<qvFollowObject>()) follower->SetEnabled(false);
    // A positive duration gives the timed message; zero or less blinks until the flag is cleared.
    StartRoutine(customDuration > 0 ? ShowReloadLabel(slot, customDuration, customKey)
                                    : FlashReloadLabel(slot, attachPlayer, customKey));
}

// Makes the label visible every time, so whoever wants it hidden has to hide it after this call.
static void ShowWord(qvLabel* label, const std::string& text, Color32 color) {
    label->SetIsVisible(true);
    label->ModifyLocalizedText(text);
    label->SetColor(color);
}

Routine GameUIRoot::ShowReloadLabel(size_t slot, float duration, std::string key) {
    Ref<qvLabel> label = m_reloadLabels[slot];
    // The second flag keeps CheckReloadNeeded from clearing the first while a timed message is up.
    m_displayingReloadNeeded[slot] = m_isDisplayingCustomReload = true;
    // Undoes the interface scale: at a scalar of 2 the label is set to 0.5.
    label->transform()->SetLocalScale(Vector3::One() / GameUIScalar());
    const std::string text = key.empty() ? "" : label->getLocalizedValue(key);
    co_await During(duration, [&] {
        const bool goesOn = !GameManager::Instance()->IsPaused();
        if (goesOn) ShowWord(label, text, Color::White());
        // Has to follow ShowWord, which has just made the label visible again.
        if (m_defaultLabelsHidden.Value()) label->SetIsVisible(false);
        return goesOn;
    });
    m_displayingReloadNeeded[slot] = m_isDisplayingCustomReload = false;
    label->SetIsVisible(false);
}

// Until the player reloads.
Routine GameUIRoot::FlashReloadLabel(size_t slot, Ref<PlayerController> player, std::string key) {
    constexpr float kBlinkTime = 0.6f;
    constexpr Color kBrightRed(1, 0.4f, 0.35f);  // which can be read on dark floors
    Ref<qvLabel> label = m_reloadLabels[slot];
    m_displayingReloadNeeded[slot] = true;
    label->transform()->SetLocalScale(Vector3::One() / GameUIScalar());
    const std::string custom = key.empty() ? "" : label->getLocalizedValue(key);
    // The gun is looked up anew in each round, so the word changes when the player switches guns.
    // One round is 0.6 seconds on and 0.6 off.
    while (m_displayingReloadNeeded[slot] && !GameManager::Instance()->IsPaused()) {
        const Gun* gun = player ? player->CurrentGun() : nullptr;
        const bool hasAmmo = gun && gun->CurrentAmmo() != 0;
        if (!custom.empty()) {
            ShowWord(label, custom, Color::White());
        } else if (hasAmmo) {
            const auto* gifts = gun->GetComponent<GunGifts>();
            // A gun's own prompt is used in English alone; other languages get the common #RELOAD.
            const bool hasOwn =
                gifts && !gifts->ReloadPrompt.empty() &&
                StringTableManager::CurrentLanguage() == StringTableManager::TombrelSupportedLanguages::ENGLISH;
            ShowWord(label, label->getLocalizedValue(hasOwn ? gifts->ReloadPrompt : "#RELOAD"), Color::White());
        } else {
            ShowWord(label, label->getLocalizedValue("#RELOAD_EMPTY"), kBrightRed);
        }
        // With no ammo left, the word appears just in combat; with ammo it appears anywhere.
        const bool isShown = hasAmmo || (player && player->IsInCombat());
        for (bool isOn : {true, false}) {
            label->SetIsVisible(isOn && isShown && !m_defaultLabelsHidden.Value());
            co_await Over(kBlinkTime, InvariantTime, [&] {
                // Checked throughout both halves, so the prompt goes at once instead of finishing
                // its blink.
                if (!m_displayingReloadNeeded[slot]) return false;
                if (GameManager::Instance()->IsPaused() || m_defaultLabelsHidden.Value()) label->SetIsVisible(false);
                return true;
            });
        }
    }
    // A pause leaves the loop with the flag still set, and InformNeedsReload would then refuse the
    // next prompt.
    m_displayingReloadNeeded[slot] = false;
    label->SetIsVisible(false);
}

void GameUIRoot::UpdateReloadLabelsOnCameraFinishedFrame() {
    GameManager& manager = *GameManager::Instance();
    for (size_t i = 0; i < m_displayingReloadNeeded.size(); ++i) {
        // Slot 1 means the second player in local co-op only; otherwise the primary player is
        // used.
        const PlayerController* player =
            i == 1 && GameManager::IsLocalCoop() ? manager.SecondaryPlayer() : manager.PrimaryPlayer();
        if (!m_displayingReloadNeeded[i] || !player) continue;
        qvLabel* label = m_reloadLabels[i];
        const Gun* gun = player->CurrentGun();
        const float right = label->GetLocalizationKey() == "#RELOAD_FULL" ? 0.1875f : 0.125f,
                    up = gun && gun->Handedness() == GunHandedness::NoHanded ? 0.5f : 0;
        Vector3 over = player->transform()->Position();
        over.x = player->specRigidbody()->UnitCenter().x + right;
        // The larger height wins. A sprite 1.25 high with a NoHanded gun gives 1.25 + 0.5 = 1.75,
        // so a stored height of 0 changes nothing, while 2 would lift the label to 2.
        over.y += std::max(player->SpriteDimensions().y + up, m_reloadLabelHeights[i]);
        Vector3 place = qvFollowObject::ConvertWorldSpaces(over, manager.MainCameraController()->Camera(),
                                                           Manager()->RenderCamera());
        place.z = 0;
        label->transform()->SetPosition(QuantizeFloor(place, GridStep(label)));
        // Measured after the first placing, because it needs the rectangle where the label now
        // stands.
        const float above = DefaultLabelController::FindPixelsAbove(label->GetScreenRect());
        if (above <= 0) continue;  // else the price of what he stands before would cover it
        const Camera* camera = Manager()->RenderCamera();
        // The lift is in pixels, so it is added in screen space and turned back; just the height
        // is taken over.
        place.y = camera->ScreenToWorld(camera->WorldToScreen(place) + Vector3(0, above)).y;
        label->transform()->SetPosition(QuantizeFloor(place, GridStep(label)));
    }
}

// The size of one grid step in interface units. With 0.01 units per pixel and tile scales of 4 and
// 2, it is 0.01 / (4 / 2) = 0.005.
float GameUIRoot::GridStep(const qvControl* control) {
    const Pixelator* renderer = Pixelator::Instance();
    return control->PixelsToUnits() / (renderer->ScaleTileScale / renderer->CurrentTileScale);
}

void GameUIRoot::CheckReloadNeeded(PlayerController* player) {
    constexpr float kPatience = 0.25f;
    const Gun* gun = player->CurrentGun();
    // A clip of one is empty after each shot, so such a gun prompts only when its ammo is gone
    // too.
    if (gun && gun->ClipShotsRemaining() == 0 && (gun->ClipCapacity() > 1 || gun->ammo == 0) && !gun->IsReloading() &&
        !player->IsInputOverridden() && !gun->IsHeroSword) {
        player->gunReloadDisplayTimer += OrvikTime::DeltaTime();
        // With frames of 0.1 seconds the timer reads 0.1, 0.2, 0.3, so the third frame prompts.
        // The empty offset leaves the height to the sprite.
        if (player->gunReloadDisplayTimer > kPatience) InformNeedsReload(player, {});
        return;
    }
    // Any frame that needs no reload starts the wait over.
    player->gunReloadDisplayTimer = 0;
    if (m_isDisplayingCustomReload) return;
    if (m_displayingReloadNeeded.size() < 2) m_displayingReloadNeeded.push_back(false);
    // This is what ends a blinking prompt when the player switches to a loaded gun.
    m_displayingReloadNeeded[SlotOf(player)] = false;
}
