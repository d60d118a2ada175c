#pragma once
#include "core/Question.h"
#include "core/UIWindowId.h"
#include "engine/Core.h"
#include "engine/core/AnyValue.h"

class Sprite;

// What a window is opened with; each window says what it takes.
using UIWindowData = std::vector<AnyValue>;

// A few words that go by themselves; times are seconds.
struct PlayerMessage {
    std::string text;
    float fadeTime = 0.3f;
    float stayTime = 1.2f;
    std::function<void()> whenGone = {};
};

// A button shows when it has an action; without a text it has the usual one.
struct PlayerQuestion {
    std::string title;
    std::string content;
    std::function<void()> confirm = {};
    std::function<void()> cancel = {};
    std::string confirmText = {};
    std::string cancelText = {};
};

// The windows above the game, and what it tells and asks its player there. Who shows them stands on top and hears it
// here. Without him, as in scenes for trying things out, nothing opens.
namespace GameWindows {
inline constinit Question<bool()> AreThere{[] { return false; }};
inline constinit Question<void(UIWindowId id, const UIWindowData& data)> Open{[](UIWindowId, const UIWindowData&) {}};
inline constinit Question<void(UIWindowId id)> Close{[](UIWindowId) {}};
inline constinit Question<bool(UIWindowId id)> IsOpen{[](UIWindowId) { return false; }};
// All at once, and what they show beside the game.
inline constinit Question<void(bool isShown)> SetShown{[](bool) {}};
inline constinit Question<void(bool isShown)> SetGroupsShown{[](bool) {}};

// The text of a "#T_" key in the player's language; empty when there is none.
inline constinit Question<std::string(const std::string& key)> TextOf{[](const std::string&) { return std::string(); }};
inline constinit Question<void(const PlayerMessage& message)> Tell{[](const PlayerMessage&) {}};
// The same for the text of a key; a notice only while no other message shows, and with the partner's name in its
// place.
inline constinit Question<void(const std::string& key)> ShowTextOf{[](const std::string&) {}};
inline constinit Question<void(const std::string& key)> ShowNotice{[](const std::string&) {}};

inline constinit Question<void(const PlayerQuestion& question)> Ask{[](const PlayerQuestion&) {}};
// Whether to give up the hall for another mode.
inline constinit Question<void(const std::function<void()>& cancel)> AskToLeaveHall{
    [](const std::function<void()>&) {}};
// The same over everything else, for connections; it waits for the end of a fight.
inline constinit Question<void(const PlayerQuestion& question)> AskAboutConnection{[](const PlayerQuestion&) {}};
inline constinit Question<void()> CloseConnectionQuestion{[] {}};
// What can't be declined. It takes the place of any other question.
inline constinit Question<void(const PlayerQuestion& word)> TellLastWord{[](const PlayerQuestion&) {}};
// The picture of an item; null when there is none.
inline constinit Question<Sprite*(int pickupId)> IconOf{[](int) -> Sprite* { return nullptr; }};
// While the game waits for a service: nothing else can be touched.
inline constinit Question<void(bool isShown)> ShowWaiting{[](bool) {}};
}  // namespace GameWindows
