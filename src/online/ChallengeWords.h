#pragma once
#include <string>

class Sprite;

// How players see the words of the weekly challenge, which are given by their numbers.
namespace ChallengeWords {
// In the player's language.
std::string NameOf(int word);
std::string DescriptionOf(int word);
Sprite* PictureOf(int word);
}  // namespace ChallengeWords
