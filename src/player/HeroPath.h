#pragma once
#include <string>

enum class PlayableCharacters : int;

// The template of a hero.
std::string HeroPathOf(PlayableCharacters character);
