#pragma once
#include "app/SingletonBase.h"

enum class PlayableCharacters : int;
struct RoleSkinData;

// Sells looks for the characters.
class ShopService : public SingletonBase<ShopService> {
public:
    void Init();
    // Reads what there is to buy.
    Routine GetResultShopData();

    // Null for a character without looks.
    const std::vector<Ref<RoleSkinData>>* GetRoleSkinData(PlayableCharacters roleType);
    void AddDebris(RoleSkinData* skin, int count);
};
