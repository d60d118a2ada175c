#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class PlayerController;
class TalkModule;

// What a hero may answer to somebody who asks him. Only one of them chooses at a time:
//     while (!answers->DisplayPlayerConversationOptions(player, {yes, no})) co_await NextFrame();
//     while (!answers->GetPlayerConversationResponse(chosen)) co_await NextFrame();
class Answers {
public:
    static inline constinit Question<Answers*()> Instance{[]() -> Answers* { return nullptr; }};  // null without a HUD

    static inline Event<void(bool isTalking)> OnTalk;  // with somebody who holds him

    virtual void InitializeConversationPortrait(PlayerController* player) = 0;
    // False while other answers are shown. An override stands in for the module's answer.
    virtual bool DisplayPlayerConversationOptions(PlayerController* interactingPlayer, TalkModule* sourceModule,
                                                  const std::string& overrideResponse1 = {},
                                                  const std::string& overrideResponse2 = {}) = 0;
    virtual bool DisplayPlayerConversationOptions(PlayerController* interactingPlayer,
                                                  const std::vector<std::string>& responses) = 0;
    // Whether the player has chosen, and which.
    virtual bool GetPlayerConversationResponse(int& responseIndex) const = 0;
    virtual void SelectConversationResponse() = 0;

protected:
    ~Answers() = default;
};
