/*
 * Draws a weekly reward as icon, shadow and number; diamonds take the caller's sprite, looks one
 * found by iconName.
 */
#include "online/WeekReward.h"

#include "engine/gfx/Sprite.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "run/ResourceManager.h"

RECORD(WeekReward, id, count, iconName);

void WeekReward::ShowOn(Image& icon, GameObject& shadow, Label& number, Sprite* diamondSprite) const {
    static constexpr float kLookScale = 3;
    const bool isDiamond = id == RewardIdType::Diamond;
    const float scale = isDiamond ? 1 : kLookScale;
    shadow.SetActive(!isDiamond);
    icon.SetSprite(isDiamond ? diamondSprite : ResourceManager::GetPlayerSkinUISprite(iconName));
    // The size is taken from the sprite, so the sprite has to be set first.
    icon.SetNativeSize();
    icon.transform()->SetLocalScale({scale, scale, 1});
    number.SetText(std::to_string(count));
}
