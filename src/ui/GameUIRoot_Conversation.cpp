/*
 * Puts a question to a player and keeps his answer until the asker fetches it.
 * DisplayPlayerConversationOptions resets the shared state and starts
 * HandlePlayerConversationResponse, which moves the choice frame by frame until
 * m_hasSelectedOption is set, by the player's own press, by the overlay's callback or by another
 * call of SelectConversationResponse. GetPlayerConversationResponse can be polled meanwhile, and
 * the answer outlasts the bar until the next question resets it.
 */
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "guikit/qvSprite.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "text/TalkModule.h"
#include "ui/ConversationBarController.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"

static const char* PortraitOf(PlayableCharacters character) {
    using enum PlayableCharacters;
    switch (character) {
        case Pilot: return "talking_bar_character_window_rogue_001";
        case Convict: return "talking_bar_character_window_convict_001";
        case Soldier: return "talking_bar_character_window_marine_001";
        case Guide: return "talking_bar_character_window_guide_001";
        case Bullet: return "talking_bar_character_window_bullet_001";
        case Zoruvezade: return "talking_bar_character_window_slinger_003";
        // Null tells InitializeConversationPortrait to leave the picture as it is.
        default: return nullptr;
    }
}

void GameUIRoot::InitializeConversationPortrait(PlayerController* player) {
    const char* portrait = PortraitOf(player->characterIdentity);
    Transform* card = ConversationBar->transform()->Find("FacecardFrame/Facecard");
    if (portrait && card) card->gameObject()->GetComponent<qvSprite>()->SetSpriteName(portrait);
}

// --- Asking ---

bool GameUIRoot::DisplayPlayerConversationOptions(PlayerController* interactingPlayer, TalkModule* sourceModule,
                                                  const std::string& overrideResponse1,
                                                  const std::string& overrideResponse2) {
    std::vector<std::string> responses;
    if (sourceModule)
        for (const TalkResponse& response : sourceModule->responses)
            responses.push_back(StringTableManager::GetString(response.response));
    const std::string* overrides[] = {&overrideResponse1, &overrideResponse2};
    for (size_t i = 0; i < std::size(overrides); ++i) {
        if (overrides[i]->empty()) continue;
        // A gap is filled with empty strings: without a module and with only the second override
        // given, the list becomes an empty first answer and the override. An override within the
        // list replaces the module's text.
        if (responses.size() <= i) responses.resize(i + 1);
        responses[i] = *overrides[i];
    }
    return DisplayPlayerConversationOptions(interactingPlayer, responses);
}

bool GameUIRoot::DisplayPlayerConversationOptions(PlayerController* interactingPlayer,
                                                  const std::vector<std::string>& responses) {
    // One question at a time. False means that the running one goes on untouched and these answers
    // were not shown.
    if (m_displayingPlayerConversationOptions) return false;
    // Whoever is called away from a question declines it, which is what the last answer does. The partner of who is
    // asked fights on.
    const int last = (responses.empty() ? 2 : static_cast<int>(responses.size())) - 1;
    const bool isAtScreen = OrvikInput::PlayerAtScreen() == interactingPlayer;
    m_answersOverlay.Open(this, OverlayPlace::Speech,
                          {.presses = false, .thumbs = isAtScreen ? OverlayThumbs::Hidden : OverlayThumbs::Free},
                          [this, last] {
                              // The index is set before the flag, so whoever sees the flag raised
                              // finds the declining answer and not the one last pointed at.
                              SetConversationResponse(last);
                              SelectConversationResponse();
                          });
    m_displayingPlayerConversationOptions = true;
    m_canAnswer = false;
    // A flag left over from the last question would end the new routine before its first frame, so
    // the reset has to come before StartRoutine.
    m_hasSelectedOption = false;
    m_selectedResponse = 0;
    for (GameUIItemController* items : itemControllers) items->DimItemSprite();
    for (GameUIAmmoController* guns : ammoControllers) guns->DimGunSprite();
    ToggleLowerPanels(false, false, "conversationBar");
    StartRoutine(HandlePlayerConversationResponse(interactingPlayer, responses));
    return true;
}

// Tells steps through the answers from other presses, which the routine takes for hurrying.
static bool IsMovingChoice(int playerId) {
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(playerId);
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    return actions && (actions->SelectUp.WasPressed() || actions->SelectDown.WasPressed());
}

Routine GameUIRoot::HandlePlayerConversationResponse(Ref<PlayerController> player, std::vector<std::string> responses) {
    // Whoever hurries through a talk chooses nothing before he has paused. By the clock: some things let time stand
    // still.
    constexpr float kPatience = 0.4f;
    // An empty list stands for two answers, the same rule by which the last one is found when the
    // question opens, so the index runs from 0 to 1.
    const int count = responses.empty() ? 2 : static_cast<int>(responses.size());
    ConversationBar->ShowBar(player, responses);
    float pause = 0;
    // The loop also ends when the player is gone; the bar, the dimming and the overlay are still
    // cleared below, but no answer counts as selected.
    for (float elapsed = 0; !m_hasSelectedOption && player; elapsed += Time::UnscaledDeltaTime()) {
        const bool isHeard = Overlays::Hears(OverlayPlace::Speech);
        const bool hurries = Presses::Of(*player).HasAnyButton() && !IsMovingChoice(player->PlayerIDX);
        // The pause has to be unbroken: a press after 0.3 seconds sets it back to 0. Once it has
        // passed 0.4 it is never reset, otherwise the very press that confirms would forbid
        // itself.
        if (pause <= kPatience) pause = hurries ? 0 : pause + Time::UnscaledDeltaTime();
        m_canAnswer = pause > kPatience && isHeard;
        // While the game is paused or another overlay has the input, the choice stands still,
        // though elapsed runs on.
        if (!GameManager::Instance()->IsPaused() && isHeard) {
            ChooseResponse(player->PlayerIDX, count, elapsed);
            ConversationBar->SetSelectedResponse(m_selectedResponse);
        }
        co_await NextFrame();
    }
    ConversationBar->HideBar();
    for (GameUIItemController* items : itemControllers) items->UndimItemSprite();
    for (GameUIAmmoController* guns : ammoControllers) guns->UndimGunSprite();
    // From here on a new question is accepted.
    m_displayingPlayerConversationOptions = false;
    m_answersOverlay.Close();
}

void GameUIRoot::ChooseResponse(int playerId, int count, float openSeconds) {
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(playerId);
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    if (!actions) return;
    // Up wins if both are pressed.
    const int step = actions->SelectUp.AsDpad().WasPressedRepeatingSince(openSeconds)     ? -1
                     : actions->SelectDown.AsDpad().WasPressedRepeatingSince(openSeconds) ? 1
                                                                                          : 0;
    if (step != 0) {
        // The choice stops at the ends instead of wrapping: with three answers, a step down from 2
        // stays at 2. The sound plays even then. A frame with a step never confirms as well.
        m_selectedResponse = std::clamp(m_selectedResponse + step, 0, count - 1);
        Audio::Post("Play_UI_menu_select_01", gameObject());
    } else if (m_canAnswer && input->MenuInteractPressed()) {
        SelectConversationResponse();
        ToggleLowerPanels(true, false, "conversationBar");
    }
}

// --- The answer ---

bool GameUIRoot::GetPlayerConversationResponse(int& responseIndex) const {
    // The index is written even while nothing is chosen yet; it is an answer only when the return
    // value is true.
    responseIndex = m_selectedResponse;
    return m_hasSelectedOption;
}

// The index is taken as given, without the clamp of ChooseResponse, so callers must keep it within
// the answers. Setting the current one again makes no sound.
void GameUIRoot::SetConversationResponse(int selected) {
    if (selected == m_selectedResponse) return;
    m_selectedResponse = selected;
    Audio::Post("Play_UI_menu_select_01", gameObject());
}

void GameUIRoot::SelectConversationResponse() {
    // Only raises the flag. The bar goes when the routine next tests its loop.
    m_hasSelectedOption = true;
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
}
