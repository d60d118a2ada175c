#pragma once
#include "core/SingletonBase.h"
#include "engine/core/Dictionary.h"

enum class PlayableCharacters : int;

// Owned, to be unlocked in the shop, or not offered yet.
enum class UIWardrobeSkinStateType : int { None = 0, Open = 1, Lock = 2, Wait = 3 };

struct WardrobeRoleSkinData {
    int skinId = 0;  // the costume
    std::string skinName;
    std::string skinDescribe;
    std::string iconStr;
    UIWardrobeSkinStateType wardrobeSkinStateType = UIWardrobeSkinStateType::None;
};

struct WardrobeRoleData {
    PlayableCharacters playerFlag{};
    std::string roleName;
    std::vector<WardrobeRoleSkinData> wardrobeRoleSkinData;
};

struct WardrobeData {
    Dictionary<PlayableCharacters, WardrobeRoleData> roleData;
};

// Knows which looks the player may put on.
class WardrobeService : public SingletonBase<WardrobeService> {
public:
    // Of the account that plays; made anew after the shop has sold something.
    const WardrobeData& GetWardrobeData();
    void SetWardrobeData(std::optional<WardrobeData> value) { m_wardrobeData = std::move(value); }

private:
    std::optional<WardrobeData> m_wardrobeData;
    std::string m_account;  // whose data these are
    std::string m_stored;   // as his save had them
};
