#pragma once
#include <string>
#include <vector>

#include "engine/core/Dictionary.h"
#include "online/RoleSkinData.h"

// A character in the shop, with his looks in the order in which they are shown.
struct RoleShopData {
    PlayableCharacters playerFlag{};
    bool roleIsLock = false;
    std::string LeftIcon;
    std::vector<Ref<RoleSkinData>> roleSkinData;
};

// What the shop has, and what of it the account owns.
struct ShopData {
    Dictionary<PlayableCharacters, RoleShopData> roleData;

    std::string Serialize() const;
    // Throws DataError when the text is no JSON.
    static ShopData Deserialize(std::string_view json);
};
