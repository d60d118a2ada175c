/*
 * Shows the bar with a player's answers, slides it on and off the screen, and lets the mouse or a
 * finger choose. ShowBar first fits the bar to the HUD, which also finds its sprite and motion
 * group, and only then lays out the answers, as they may share the new height. EachFrameLate
 * slides the bar away during a pause and otherwise passes pointer input on. GameUIRoot is told
 * which answer is chosen and when it is given.
 */
#include "ui/ConversationBarController.h"

#include <cmath>

#include "core/Overlays.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/math/Random.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/CommonHelper.h"
#include "input/Fingers.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"
#include "ui/menus/MenuPages.h"

CLASS(ConversationBarController, Component, selectedColor, unselectedColor, textOption1, textOption2, textOption3,
      reticleLeft1, reticleRight1, reticleLeft2, reticleRight2, portraitSprite, ZodovTex);

void ConversationBarController::WhenStarted() {
    // The places and heights of the layout are kept here before ShowOptions overwrites them; later
    // layouts are worked out from these and not from the last one shown.
    for (size_t i = 0; i < m_startPositions.size(); ++i) m_startPositions[i] = Options()[i]->RelativePosition();
    m_usualHeight = textOption1->Height();
    m_usualBar = GetComponent<qvSprite>()->Height();
}

void ConversationBarController::ShowBar(PlayerController* interactingPlayer,
                                        const std::vector<std::string>& responses) {
    GameUIRoot& hud = *GameUIRoot::Instance();
    hud.notificationController->ForceHide();
    FitToHud(responses.size());
    ShowPortrait(*interactingPlayer);
    m_lastAssignedPlayer = interactingPlayer;
    // The pointer's present place is noted, so a mouse that merely lies over an answer when the
    // bar opens doesn't count as moved.
    m_pointer = CommonHelper::PointerPosition();
    // Set again on each showing, which also keeps a HideAfterSlide that is still waiting from
    // hiding the new bar.
    m_isActive = true;
    hud.MoveNonCoreGroupOnscreen(m_conversationBarSprite);
    m_conversationBarSprite->BringToFront();
    m_conversationBarSprite->SetIsVisible(true);
    ShowOptions(responses);
}

// The bar keeps its size when the HUD is small, and is larger for fingers.
void ConversationBarController::FitToHud(size_t answers) {
    // Dividing by the HUD's scalar cancels its scaling, so the bar's size depends only on its own
    // growth.
    const float scale = MenuPages::GrowthOf(*GetComponent<qvSprite>()) / GameUIRoot::GameUIScalar();
    const float screen = GetComponent<qvSprite>()->GetManager()->GetScreenSize().y;
    // Done once, while the group still has its first place and size, from which the distance to
    // the bottom is measured.
    if (!m_conversationBarSprite) {
        m_conversationBarSprite = GetComponent<qvSprite>();
        m_motionGroup = GameUIRoot::Instance()->AddControlToMotionGroups(m_conversationBarSprite,
                                                                         DungeonDataDirection::SOUTH, true);
        m_distanceFromBottom = screen - m_motionGroup->RelativePosition().y;
    }
    // Turns display pixels into units of the GUI: with 720 units on 1440 pixels, a button of 100
    // pixels needs 50 units.
    const float thumbs = InHand::SmallestButton() * screen / static_cast<float>(Display::Height());
    // The growth is counted from the present height and may be negative. Three answers of 50 units
    // at scale 1 need 150, so a bar of 120 grows by 30; a later one with a single answer shrinks
    // by 30 again, but never below the usual height.
    const float growth = std::max(m_usualBar, std::ceil(thumbs * static_cast<float>(answers) / scale)) -
                         m_conversationBarSprite->Height();
    if (m_motionGroup->transform()->LocalScale().x == scale && growth == 0) return;
    m_motionGroup->transform()->SetLocalScale({scale, scale, 1});
    m_conversationBarSprite->SetHeight(m_conversationBarSprite->Height() + growth);
    // The group's height and its distance from the bottom grow by the same amount, which leaves
    // the lower edge where it was.
    m_motionGroup->SetHeight(m_motionGroup->Height() + growth);
    m_distanceFromBottom += growth;
    // It grows upward from its lower edge, which is off the screen.
    Vector3 place = m_motionGroup->RelativePosition();
    // The last term makes up for scaling about the lower edge. With a screen of 1000, a distance
    // of 100, a height of 120 and a scale of 2, y is 920 and the lower edge 1040; the doubled
    // height then reaches up to 800, twice the distance from the bottom.
    place.y = screen - m_distanceFromBottom * scale + m_motionGroup->Height() * (scale - 1);
    m_motionGroup->SetRelativePosition(place);
    GameUIRoot::Instance()->RecalculateTargetPositions();
}

// --- The portrait ---

void ConversationBarController::ShowPortrait(const PlayerController& player) {
    static constexpr const char* kOfZodov[] = {
        "talking_bar_character_window_rogue_003", "talking_bar_character_window_marine_003",
        "talking_bar_character_window_guide_003", "talking_bar_character_window_convict_003"};
    if (player.characterIdentity == PlayableCharacters::Zodov) {
        // A new material is made for each showing, with the atlas as its main texture because the
        // portrait's sprites lie in it.
        const Ref<Material> material = New<Material>(ShaderCache::Acquire("Orvik/Internal/GlitchZodov"));
        material->SetMainTexture(portraitSprite->Atlas()->Texture());
        material->SetTexture("_ZodovTex", ZodovTex);
        material->SetFloat("_WaveIntensity", 0.1f);
        material->SetFloat("_ColorIntensity", 0.015f);
        portraitSprite->OverrideMaterial = material;
        portraitSprite->SetSpriteName(kOfZodov[Random::Range(0, static_cast<int>(std::size(kOfZodov)))]);
    } else {
        // The same sprite serves every conversation, so the material of an earlier Zodov has to be
        // taken off.
        portraitSprite->OverrideMaterial = nullptr;
        portraitSprite->SetSpriteName(player.uiPortraitName);
    }
    portraitSprite->Invalidate();
}

// --- The answers ---

// For fingers they share the whole height of the bar, which has as much as thumbs need.
void ConversationBarController::ShowOptions(const std::vector<std::string>& responses) {
    constexpr float kLower = 24;  // of fewer than three
    const bool isInHand = InHand::SmallestButton() > 0;
    // The divisor is at least 1, so an empty list doesn't divide by zero.
    const float share = m_conversationBarSprite->Height() / static_cast<float>(std::max<size_t>(responses.size(), 1));
    const std::array<qvButton*, 3> options = Options();
    for (size_t i = 0; i < options.size(); ++i) {
        const bool isShown = i < responses.size();
        options[i]->SetText(isShown ? responses[i] : "");
        options[i]->SetIsVisible(isShown);
        if (!isShown) continue;
        Vector3 place = m_startPositions[i] + Vector3(0, responses.size() < 3 ? kLower : 0);
        // In the hand the answers lie edge to edge: three in a bar of 150 start at 0, 50 and 100,
        // each 50 high.
        if (isInHand) place.y = share * static_cast<float>(i);
        options[i]->SetHeight(isInHand ? share : m_usualHeight);
        options[i]->SetRelativePosition(place);
    }
    // Puts the right mark behind the text: with the left one at 10 and 16 wide, a text of 200 and
    // the margin of 24, it goes to 250.
    auto enclose = [](qvSprite& left, qvSprite& right, qvButton& option) {
        constexpr float kMargin = 24;
        Vector3 place = right.RelativePosition();
        place.x = left.RelativePosition().x + left.Width() + option.GetAutosizeWidth() + kMargin;
        right.SetRelativePosition(place);
    };
    enclose(*reticleLeft1, *reticleRight1, *textOption1);
    if (responses.size() > 1) enclose(*reticleLeft2, *reticleRight2, *textOption2);
}

// An index outside the three options changes nothing. The choice is shown by colour alone, as the
// marks on both sides are hidden here.
void ConversationBarController::SetSelectedResponse(int selectedResponse) {
    const std::array<qvButton*, 3> options = Options();
    if (selectedResponse < 0 || selectedResponse >= std::ssize(options)) return;
    for (int i = 0; i < std::ssize(options); ++i) {
        const Color color = i == selectedResponse ? selectedColor : unselectedColor;
        options[i]->SetTextColor(color);
    }
    for (qvSprite* reticle : {reticleLeft1.Get(), reticleRight1.Get(), reticleLeft2.Get(), reticleRight2.Get()})
        reticle->SetIsVisible(false);
}

// --- Going away ---

void ConversationBarController::HideBar() {
    m_isActive = false;
    // The bar may be hidden before it was ever shown. The routine below still needs the sprite,
    // but without a motion group there is nothing to slide.
    if (!m_conversationBarSprite) m_conversationBarSprite = GetComponent<qvSprite>();
    if (m_motionGroup) GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_conversationBarSprite, true);
    StartRoutine(HideAfterSlide());
}

Routine ConversationBarController::HideAfterSlide() {
    // Counted in unscaled time, so the bar also disappears while the game's time is slowed or
    // stopped.
    co_await UnscaledSeconds(0.25f);
    // The bar was shown again during the wait and must stay visible.
    if (m_isActive) co_return;
    m_conversationBarSprite->SetIsVisible(false);
    for (qvButton* option : Options()) option->SetIsVisible(false);
}

// Who has held a pad until now may answer with a finger.
static bool UsesPointer(const PlayerController& player) {
    return !AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(player.PlayerIDX)) ||
           !Presses::Of(player).Clicks().empty();
}

void ConversationBarController::EachFrameLate() {
    if (!GameManager::HasInstance()) return;
    const bool isPaused = GameManager::Instance()->IsPaused();
    if (m_temporarilyHidden && !isPaused) {
        m_temporarilyHidden = false;
        GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_conversationBarSprite);
    }
    if (!textOption1->IsVisible()) return;
    if (isPaused) {
        // The flag is set by the same step that tests it, so the slide starts once and not in each
        // paused frame.
        if (!std::exchange(m_temporarilyHidden, true))
            GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_conversationBarSprite, true);
    } else if (m_lastAssignedPlayer && Overlays::Hears(OverlayPlace::Speech) && UsesPointer(*m_lastAssignedPlayer)) {
        HandlePointer();
    }
}

// --- Fingers and the mouse ---

void ConversationBarController::HandlePointer() {
    // Any finger may answer: another one may still lie where he has steered.
    const std::vector<Vector2> clicks = Presses::Of(*m_lastAssignedPlayer).Clicks();
    const Vector2 pointer = CommonHelper::PointerPosition();
    const bool hasMoved = std::exchange(m_pointer, pointer) != pointer;  // else the choice is that of the keys
    const std::array<qvButton*, 3> options = Options();
    for (int i = 0; i < std::ssize(options); ++i) {
        auto isOn = [&](Vector2 place) {
            // The pointer's y counts from the bottom and the rectangle's from the top: on a
            // display 1080 high, 1000 becomes 80.
            return options[i]->GetScreenRect().Contains({place.x, static_cast<float>(Display::Height()) - place.y});
        };
        const bool isClicked = std::ranges::any_of(clicks, isOn);
        // A click counts even when the pointer hasn't moved, as with a finger that taps; merely
        // lying over an answer doesn't.
        if (!options[i]->IsVisible() || (!isClicked && !(hasMoved && isOn(pointer)))) continue;
        GameUIRoot::Instance()->SetConversationResponse(i);
        // Before answers are accepted, a click only marks the answer.
        if (!isClicked || !GameUIRoot::Instance()->CanAnswer()) continue;
        GameUIRoot::Instance()->SelectConversationResponse();
        m_lastAssignedPlayer->SuppressThisClick = true;  // the gun doesn't fire
    }
}
