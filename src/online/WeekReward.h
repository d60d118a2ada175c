#pragma once
#include <string>

#include "modes/week/RewardIdType.h"

class GameObject;
class Image;
class Label;
class Sprite;

// A reward of the weekly challenge. The window AwardShow is opened with a list of them.
struct WeekReward {
    RewardIdType id{};
    int count = 0;
    std::string iconName;  // of a look; empty for diamonds

    // Only looks have a shadow behind them.
    void ShowOn(Image& icon, GameObject& shadow, Label& number, Sprite* diamondSprite) const;
};
