/*
 * Shows the new challenges on the screen: names and icons slide in, in slow motion if the options
 * say so, then the names fade and the icons stay until the challenges end. Announce replaces a
 * running routine with a new one, which builds the controls with MakeIcon, moves them, hangs the
 * names on the icons and fades them. The controls are reached through IconLabel and IconSprite of
 * each modifier. While the pause panel is open, the fade stands still and the names are laid out
 * beside the menu.
 */
#include "core/OrvikTime.h"
#include "core/shown/Hud.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Display.h"
#include "engine/scene/Routines.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTiledSprite.h"
#include "modes/ChallengeManager.h"
#include "modes/ChallengeModifier.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"

static constexpr float kScale = 3;

static bool IsPauseMenuShown() {
    return GameManager::Instance()->IsPaused() && Hud::Instance() && Hud::Instance()->IsPausePanelOpened();
}

void ChallengeManager::Announce() {
    if (m_announcement) StopRoutine(m_announcement);
    // The stopped routine may not have come to its own ClearMultiplier, and the game would stay
    // slow.
    OrvikTime::ClearMultiplier(gameObject());
    m_announcement = StartRoutine(HandleNewChallengeAnnouncements());
}

// Its name, and what it does.
static std::string TextOf(const ChallengeModifier& challenge) {
    const std::string& key = challenge.AlternateLanguageDisplayName;
    if (key.empty()) return challenge.DisplayName;
    return StringTableManager::GetEnemiesString(key) + ": " + StringTableManager::GetEnemiesString(key + "_DESC");
}

void ChallengeManager::MakeIcon(ChallengeModifier& challenge, float y, const qvControl& reference) {
    qvGUIManager* gui = Hud::Instance()->Manager();
    auto* label = gui->AddControl<qvLabel>();
    challenge.IconLabel = label;
    label->SetFont(gui->DefaultFont());
    label->SetTextScale(kScale);
    label->SetAutoSize(true);
    label->SetPivot(qvPivotPoint::TopRight);
    label->SetIsLocalized(true);
    label->SetText(TextOf(challenge));
    // GetAbsolutePosition is not const, hence the cast. The label starts its own width to the
    // right of the reference.
    const float right = const_cast<qvControl&>(reference).GetAbsolutePosition().x;
    label->SetRelativePosition({right + label->Width(), y, 0});

    // As a child of the label, the icon comes along while just the label is moved.
    auto* icon = label->AddControl<qvSprite>();
    challenge.IconSprite = icon;
    icon->SetAtlas(gui->DefaultAtlas());
    icon->SetSpriteName(challenge.AtlasSpriteName);
    if (const qvAtlasItemInfo* item = gui->DefaultAtlas()->Item(challenge.AtlasSpriteName))
        icon->SetSize(item->sizeInPixels * kScale);
    label->BringToFront();
    icon->BringToFront();
    icon->SetRelativePosition({label->Width() + 6, -3, 0});
}

// The icons stay when the names fade.
static void HangLabelOnIcon(const ChallengeModifier& challenge) {
    qvLabel* label = challenge.IconLabel;
    qvSprite* icon = challenge.IconSprite;
    if (!label || !icon) return;
    // Both places are read before the parents change, so that nothing jumps. With the label at
    // (758, 342) and the icon at (964, 339), the label's new offset is (-206, 3).
    const Vector2 labelPlace = label->GetAbsolutePosition(), iconPlace = icon->GetAbsolutePosition();
    // The icon must leave the label before it can become its parent, or each would contain the
    // other.
    label->RemoveControl(icon);
    Hud::Instance()->Manager()->AddControl(icon);
    icon->SetRelativePosition(iconPlace);
    icon->AddControl(label);
    label->SetRelativePosition(labelPlace - iconPlace);
    icon->BringToFront();
}

// They would lie over the options, with the names that hang on them.
static void ShowIcons(const std::vector<Ref<ChallengeModifier>>& challenges) {
    const bool isFree = !Hud::Instance() || !Hud::Instance()->HasOpenPauseSubmenu();
    for (const Ref<ChallengeModifier>& challenge : challenges)
        if (challenge && challenge->IconSprite) challenge->IconSprite->SetIsVisible(isFree);
}

// There they can be read, and so can the menu.
static void PutBesideMenu(const std::vector<Ref<ChallengeModifier>>& challenges) {
    constexpr float kGap = 18;
    qvControl* menu = qvGUIManager::GetModalControl();
    qvControl* frame = menu ? menu->Find<qvControl>("Frame") : nullptr;
    if (!frame) return;
    // The names are stacked from below the lowest icon.
    float y = 0;
    for (const Ref<ChallengeModifier>& challenge : challenges)
        if (qvSprite* icon = challenge ? challenge->IconSprite.Get() : nullptr)
            y = std::max(y, icon->GetAbsolutePosition().y + icon->Height() + kGap);
    const float width = menu->GetManager()->GetScreenSize().x;
    // Turns display pixels into units of the gui: an edge at 960 of 1920 pixels, on a gui 1280
    // wide, gives 640, and 658 with the gap.
    const float left = frame->GetScreenRect().XMax() / static_cast<float>(Display::Width()) * width + kGap;
    for (const Ref<ChallengeModifier>& challenge : challenges) {
        if (!challenge || !challenge->IconLabel || !challenge->IconSprite) continue;
        qvLabel& label = *challenge->IconLabel;
        label.SetAutoHeight(true);
        label.SetWordWrap(true);
        label.SetWidth(width - left - kGap);
        // The label hangs on its icon by now, so its place on the screen is given as an offset
        // from the icon.
        label.SetRelativePosition(Vector3(left, y) - challenge->IconSprite->GetAbsolutePosition());
        y += label.Height() + kGap;
    }
}

void ChallengeManager::SetLabelOpacity(float opacity) {
    for (const Ref<ChallengeModifier>& challenge : m_activeChallenges)
        if (challenge && challenge->IconLabel) challenge->IconLabel->SetOpacity(opacity);
}

Routine ChallengeManager::HandleNewChallengeAnnouncements() {
    qvControl* found = Hud::Instance() ? Hud::Instance()->CardOfGuns() : nullptr;
    if (!found) co_return;
    // The control may go away while the routine waits between frames, so it is held by a Ref and
    // tested before each use in the loop.
    const Ref<qvControl> reference = found;
    // Three challenges get 3 seconds; the last of them starts to slide at 0.8 and arrives at 1.8,
    // well before the end.
    const float duration = std::max(2.5f, static_cast<float>(m_activeChallenges.size()));
    const bool slowsTime = GameManager::Options()->SLOW_TIME_ON_CHALLENGE_MODE_REVEAL;
    if (slowsTime) OrvikTime::RegisterTimeScaleMultiplier(0.1f, gameObject());

    std::vector<Vector3> starts;
    float y = -198 + std::floor(Hud::Instance()->Manager()->GetScreenSize().y / 2);
    for (const Ref<ChallengeModifier>& challenge : m_activeChallenges) {
        MakeIcon(*challenge, y, *reference);
        starts.push_back(challenge->IconLabel->RelativePosition());
        y += 60;
    }

    for (float elapsed = 0; elapsed < duration;) {
        const float before = elapsed;
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        // The list can be emptied between two frames; the smaller size keeps the index valid for
        // both.
        for (size_t i = 0; i < std::min(starts.size(), m_activeChallenges.size()); i++) {
            const float start = 0.4f * static_cast<float>(i);
            // True in just the one frame that passes the start, so each challenge sounds once, 0.4
            // seconds after the one before.
            if (before <= start && elapsed > start) Audio::Post(ChallengeInSFX, LeadingPlayer()->gameObject());
            qvLabel* label = m_activeChallenges[i] ? m_activeChallenges[i]->IconLabel.Get() : nullptr;
            if (!label || !reference) continue;
            Vector3 end = starts[i];
            // With the reference at 1000 and a label 200 wide, it slides from 1200 to 758. The end
            // is worked out in each frame and so follows the reference.
            end.x = reference->GetAbsolutePosition().x - label->Width() - 42;
            const float way = Mathf::SmoothStep(0, 1, Mathf::Clamp01(elapsed - start));
            label->SetRelativePosition(Vector3::Lerp(starts[i], end, way));
        }
        // Time recovers over the last second: with a duration of 3, the factor is 0.1 at 2, 0.55
        // at 2.5 and 1 at 3.
        if (slowsTime) OrvikTime::SetTimeScaleMultiplier(Mathf::Lerp(0.1f, 1, elapsed - (duration - 1)), gameObject());
        co_await NextFrame();
    }
    for (const Ref<ChallengeModifier>& challenge : m_activeChallenges)
        if (challenge) HangLabelOnIcon(*challenge);
    OrvikTime::ClearMultiplier(gameObject());

    constexpr float kFade = 2;
    // Goes on after the fade, because the icons must still be hidden and the names laid out when
    // menus open.
    for (float elapsed = 0; !m_activeChallenges.empty(); co_await NextFrame()) {
        const bool isInMenu = IsPauseMenuShown();
        ShowIcons(m_activeChallenges);
        if (isInMenu)
            PutBesideMenu(m_activeChallenges);
        else
            elapsed += GameManager::INVARIANT_DELTA_TIME;
        // After 1 second outside the menu the names are at 0.5, and from 2 on at 0. Closing the
        // menu takes them back to where the fade stood.
        SetLabelOpacity(isInMenu ? 1 : std::max(0.0f, 1 - elapsed / kFade));
    }
}
