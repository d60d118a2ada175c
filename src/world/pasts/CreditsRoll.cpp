/*
 * Puts the credits on the HUD and moves them on by the pixels the caller hands in. Show must come
 * first, since it looks up the controls and works out where the scrolling begins and ends. Scroll
 * then advances the panel, IsOver compares its position with that end, and Remove clears the
 * screen. The pace is the caller's, with IsHurried and HurriedSpeed to choose it by. Controls that
 * are not found are passed over, and without the panel the roll counts as over at once.
 */
#include "world/pasts/CreditsRoll.h"

#include "core/shown/Hud.h"
#include "core/shown/Notices.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvScrollPanel.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "text/StringTableManager.h"

static constexpr int kLeft = 60;
static constexpr float kFadeIn = 70;  // in pixels

template <class T>
static T* FindOnHud(const char* name) {
    const Transform* place = Hud::Instance()->Manager()->transform()->Find(name);
    return place ? place->GetComponent<T>() : nullptr;
}

// Fingers hold the screen, and need larger letters.
static void FitHint() {
    auto* hint = FindOnHud<qvLabel>("CreditsBottomBar/Hint");
    if (!hint || !AimDevice::UsesFingers()) return;
    hint->SetTextScale(qvFontRendererBase::kUsualScale);
    hint->SetTextScaleMode(qvTextScaleMode::InHand);
    hint->SetText("#CREDITS_HURRY_TOUCH");
}

void CreditsRoll::Show() {
    Hud* hud = Hud::Instance();
    if (!hud) return;
    for (const char* name : {"CreditsTopBar", "CreditsBottomBar"})
        if (auto* bar = FindOnHud<qvControl>(name)) m_bars.push_back(bar);
    for (qvControl* bar : m_bars) {
        bar->SetIsVisible(true);
        bar->BringToFront();
    }
    FitHint();
    if (Notices* notices = Notices::Instance()) notices->ForceToFront();

    m_panel = FindOnHud<qvScrollPanel>("CreditsPanel");
    if (!m_panel) return;
    const Vector2 screen = hud->Manager()->GetScreenSize();
    int height = static_cast<int>(screen.y);
    m_panel->SetIsVisible(true);
    m_panel->SetRelativePosition({kLeft, 0});
    m_panel->SetScrollPadding({0, 0, height, height + 90});
    m_panel->SetIsInteractive(false);
    m_panel->SetWidth(screen.x - 2 * kLeft);
    // The lines copy the panel's width, so that has to be set first, and both come before m_end is
    // read.
    for (qvControl* line : m_panel->Controls()) line->SetWidth(m_panel->Width());
    m_panel->SetOpacity(0);
    m_panel->SendToBack();
    m_ground = FindOnHud<qvControl>("CreditsGround");
    if (m_ground) {
        m_ground->SetIsVisible(true);
        m_ground->SetOpacity(0);
        // Sent back after the panel, so that the ground ends up behind the lines and not over
        // them.
        m_ground->SendToBack();
    }
    m_end = m_panel->GetMaxScrollPositionDimensions().y - 60;
    // The first line waits right behind the lower bar.
    const qvControl* bar = FindOnHud<qvControl>("CreditsBottomBar");
    m_begin = bar ? bar->Height() : 0;
    m_panel->SetScrollPosition({0, m_begin});
}

void CreditsRoll::Scroll(float pixels) {
    m_rest += pixels;
    if (!m_panel || m_rest <= 1) return;
    // Only whole pixels are moved and the fraction waits for the next call: from 2.7 the panel
    // moves by 2 and 0.7 stays in m_rest. Small steps add up this way instead of being lost.
    float whole = std::floor(std::exchange(m_rest, m_rest - std::floor(m_rest)));
    m_panel->SetScrollPosition(m_panel->ScrollPosition() + Vector2(0, whole));
    // The opacity follows the way covered since m_begin, not time: after 35 pixels it is 0.5, and
    // from 70 on it stays at 1.
    m_panel->SetOpacity(std::min((m_panel->ScrollPosition().y - m_begin) / kFadeIn, 1.0f));
    if (m_ground) m_ground->SetOpacity(m_panel->Opacity());
}

bool CreditsRoll::IsOver() const { return !m_panel || m_panel->ScrollPosition().y >= m_end; }

void CreditsRoll::Remove() {
    for (qvControl* bar : m_bars) bar->SetIsVisible(false);
    if (m_ground) m_ground->SetIsVisible(false);
    if (m_panel) m_panel->gameObject()->Destroy();
}

bool CreditsRoll::IsHurried() {
    if (Presses::OfAll(OverlayPlace::Menu).IsAnythingHeld()) return true;
    const TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
    return actions && (actions->MenuSelectAction.IsPressed() || actions->ShootAction.IsPressed());
}

// There is less to read in Chinese.
float CreditsRoll::HurriedSpeed() {
    return StringTableManager::CurrentLanguage() == StringTableManagerTombrelSupportedLanguages::CHINESE ? 150 : 50;
}
