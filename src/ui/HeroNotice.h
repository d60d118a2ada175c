#pragma once
#include <functional>
#include <string>

class PlayerController;

// Messages about one of two heroes, which name him.
namespace HeroNotice {
// The key's text has a place for the name.
std::string Text(const char* key, const PlayerController& player);
// Only while no other message shows.
void Show(const char* key, const PlayerController& player, float seconds);
// On the banner at the lower edge, which hides neither hero, until it is no news any more.
void Announce(const char* titleKey, const char* key, const PlayerController& player, std::function<bool()> isOver = {});
}  // namespace HeroNotice
