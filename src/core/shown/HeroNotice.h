#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class PlayerController;

// Messages about one of two heroes, which name him.
namespace HeroNotice {
// The key's text has a place for the name.
inline constinit Question<std::string(const char* key, const PlayerController& player)> Text{
    [](const char* key, const PlayerController&) { return std::string(key); }};
// Only while no other message shows.
inline constinit Question<void(const char* key, const PlayerController& player, float seconds)> Show{
    [](const char*, const PlayerController&, float) {}};
// On the banner at the lower edge, which hides neither hero, until it is no news any more.
void Announce(const char* titleKey, const char* key, const PlayerController& player, std::function<bool()> isOver = {});
}  // namespace HeroNotice
