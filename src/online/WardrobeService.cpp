/*
 * Lists each role that isn't locked with its skins and their states, and keeps the list until the
 * account or the shop's stored text changes. For each skin StateOf prefers the stored state to the
 * one in the shop's table.
 */
#include "online/WardrobeService.h"

#include "net/PlayerService.h"
#include "online/ShopData.h"
#include "online/ShopService.h"

// As the shop has stored it: fragments that are complete count there first.
static UIWardrobeSkinStateType StateOf(const DR_RoleSkinData& row, const RoleShopData* stored, size_t place) {
    using enum UIWardrobeSkinStateType;
    // A skin that can't be used waits, even if the save says it is unlocked.
    if (row.CanUse == 0) return Wait;
    auto state = static_cast<PlayerSkinState>(row.BuyType);
    if (stored && place < stored->roleSkinData.size()) state = stored->roleSkinData[place]->playerSkinState;
    if (state == PlayerSkinState::已解锁) return Open;
    // None means waiting only if the role has stored data; without them the skin is locked.
    return state == PlayerSkinState::None && stored ? Wait : Lock;
}

const WardrobeData& WardrobeService::GetWardrobeData() {
    const std::string account = PlayerService::SelfPlayerObjectId();
    if (m_wardrobeData && m_account == account && m_stored == ShopService::Stored()) return *m_wardrobeData;
    m_account = account;
    m_stored = ShopService::Stored();
    m_wardrobeData.emplace();
    const std::optional<ShopData> stored = ShopService::LoadDynamicData();
    for (const DR_ShopRoleData& row : ShopService::RoleRows()) {
        if (row.IsLock != 0) continue;
        const auto character = static_cast<PlayableCharacters>(row.RoleType);
        const RoleShopData* known = stored ? stored->roleData.Find(character) : nullptr;
        WardrobeRoleData& role = m_wardrobeData->roleData[character];
        role = {character, row.RoleName, {}};
        // The place goes on counting past skins without a row, because StateOf finds the stored
        // state by this position.
        for (size_t place = 0; place < row.RoleSkinList.size(); ++place)
            if (const DR_RoleSkinData* skin = ShopService::SkinRow(row.RoleSkinList[place]))
                role.wardrobeRoleSkinData.push_back(
                    {skin->GameSkinID, skin->Name, skin->skinDescribe, skin->IconStr, StateOf(*skin, known, place)});
    }
    return *m_wardrobeData;
}
