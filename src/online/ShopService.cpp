/*
 * Builds the shop from the data tables, lays the state from the account's save over it and writes
 * changes back. GetShopData is the way in: it keeps the built objects while account and stored
 * text are the same, and otherwise makes new ones. Buying, fragments and rewards change these
 * objects in place and end in SaveDynamicData. A skin pointer is therefore good only until the
 * next rebuild, which Holds checks before anything is changed.
 */
#include "online/ShopService.h"

#include "app/DataRecords.h"
#include "app/DataTableComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureLogin.h"
#include "app/ResourceComponent.h"
#include "net/PlayerService.h"
#include "online/ShopData.h"
#include "online/WardrobeService.h"
#include "player/PlayableCharacters.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameStatsManager.h"
#include "run/SettingDataKey.h"
#include "run/TombrelFlags.h"

ShopService::ShopService() = default;
ShopService::~ShopService() = default;

// The start of the game has read the tables, but not every scene begins there.
template <class T>
static const std::vector<T>& RowsOf(const char* table) {
    // The bundle has to be loaded before the table can be read from it, but only if no earlier
    // scene has done so.
    DataTableComponent* tables = GameEntry::DataTable();
    if (!tables->HasDataTable<T>(table))
        GameEntry::Resource()->LoadAssetBundle(DataTableComponent::DataTableAssetBundleName);
    return tables->GetOrLoadDataTable<T>(table)->GetAllDataRows();
}

const std::vector<DR_ShopRoleData>& ShopService::RoleRows() { return RowsOf<DR_ShopRoleData>("DR_ShopRoleData"); }

Routine ShopService::GetResultShopData() {
    resultShopData = RowsOf<DR_RoleSkinData>("DR_RoleSkinData");
    ProcedureLogin::shopServiceIsSucceed = true;
    co_await NextFrame();
}

const DR_RoleSkinData* ShopService::SkinRow(int id) {
    // Filled on first use, for callers that come before GetResultShopData. The pointer returned
    // leads into this vector, so it must not be kept across a new reading of the table.
    if (resultShopData.empty()) resultShopData = RowsOf<DR_RoleSkinData>("DR_RoleSkinData");
    const auto row = std::ranges::find(resultShopData, id, &DR_RoleSkinData::Id);
    return row == resultShopData.end() ? nullptr : &*row;
}

static Ref<RoleSkinData> MakeSkin(const DR_RoleSkinData& row) {
    auto skin = New<RoleSkinData>();
    skin->id = row.Id;
    skin->ForRole = static_cast<PlayableCharacters>(row.ForRole);
    skin->canUse = row.CanUse != 0;
    skin->name = row.Name;
    skin->iconStr = row.IconStr;
    skin->price = row.Price;
    skin->needDebris = row.NeedDebris;
    // The table gives only the state to start with. Collected fragments are no part of the row;
    // TakeOver brings them from the save.
    skin->playerSkinState = static_cast<PlayerSkinState>(row.BuyType);
    return skin;
}

// What is known of the same place in the character's list. Fragments that are complete unlock it: true then.
static bool TakeOver(RoleSkinData& skin, const ShopData& stored, PlayableCharacters character, size_t place) {
    const RoleShopData* role = stored.roleData.Find(character);
    if (!role || place >= role->roleSkinData.size()) return false;
    const RoleSkinData& known = *role->roleSkinData[place];
    // Only state and fragments come from the save; price and needed fragments stay the table's. So
    // if 35 are stored and the table now asks for 30 instead of 50, the look is unlocked here,
    // while loading.
    skin.playerSkinState = known.playerSkinState;
    skin.currentDebris = known.currentDebris;
    const bool isComplete = skin.playerSkinState == PlayerSkinState::碎片解锁 && skin.currentDebris >= skin.needDebris;
    if (isComplete) skin.playerSkinState = PlayerSkinState::已解锁;
    return isComplete;
}

ShopData& ShopService::GetShopData() {
    const std::string account = PlayerService::SelfPlayerObjectId();
    // The stored text is compared too, so a save that was replaced under the same account leads to
    // a rebuild.
    if (m_shopData && m_account == account && m_stored == Stored()) return WithLooksOfHub();
    m_account = account;
    m_stored = Stored();
    m_shopData = std::make_unique<ShopData>();
    const std::optional<ShopData> stored = LoadDynamicData();
    bool hasNew = false;
    for (const DR_ShopRoleData& row : RoleRows()) {
        const auto character = static_cast<PlayableCharacters>(row.RoleType);
        RoleShopData& role = m_shopData->roleData[character];
        role = {character, row.IsLock != 0, row.LeftIcon, {}};
        for (size_t place = 0; place < row.RoleSkinList.size(); ++place) {
            const DR_RoleSkinData* skinRow = SkinRow(row.RoleSkinList[place]);
            // An id without a row is left out of the shop; the other looks still appear.
            if (!skinRow) continue;
            role.roleSkinData.push_back(MakeSkin(*skinRow));
            if (stored && TakeOver(*role.roleSkinData.back(), *stored, character, place)) hasNew = true;
        }
    }
    // Only after the loop, since saving writes the whole of m_shopData: in the middle of it, the
    // characters not yet built would be missing from the save.
    if (hasNew) StoreUnlocked();
    return WithLooksOfHub();
}

// Who has settled a hero's past has his other clothes, which hang in the hub.
static bool HangsInHub(const RoleSkinData& skin) {
    const DR_RoleSkinData* row = ShopService::SkinRow(skin.id);
    if (!row || row->GameSkinID != 1) return false;
    const GameStatsManager& account = *GameStatsManager::Instance();
    // One character's past has a flag of the whole account; for the others it is kept per
    // character.
    return skin.ForRole == PlayableCharacters::Zoruvezade
               ? account.GetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED)
               : account.GetCharacterSpecificFlag(skin.ForRole, CharacterSpecificTombrelFlags::KILLED_PAST);
}

ShopData& ShopService::WithLooksOfHub() {
    // This runs for kept data as well, because a past can be settled without any change to the
    // stored text. Looks already unlocked are passed over, so a second call saves nothing.
    if (!GameStatsManager::HasInstance()) return *m_shopData;
    bool hasNew = false;
    for (auto&& [character, role] : m_shopData->roleData)
        for (RoleSkinData* skin : role.roleSkinData)
            if (skin->playerSkinState != PlayerSkinState::已解锁 && HangsInHub(*skin)) {
                skin->playerSkinState = PlayerSkinState::已解锁;
                hasNew = true;
            }
    if (hasNew) StoreUnlocked();
    return *m_shopData;
}

const std::vector<Ref<RoleSkinData>>* ShopService::GetRoleSkinData(PlayableCharacters roleType) {
    const RoleShopData* role = GetShopData().roleData.Find(roleType);
    return role ? &role->roleSkinData : nullptr;
}

// --- What the player gets ---

bool ShopService::Holds(const RoleSkinData* skin) {
    // Compares addresses, not ids: a look from before a rebuild is no longer found, and the caller
    // then does nothing. The skin must not be null.
    const std::vector<Ref<RoleSkinData>>* skins = GetRoleSkinData(skin->ForRole);
    return skins && std::ranges::any_of(*skins, [skin](const RoleSkinData* each) { return each == skin; });
}

void ShopService::Unlock(RoleSkinData* skin) {
    skin->playerSkinState = PlayerSkinState::已解锁;
    StoreUnlocked();
}

// The wardrobe reads it from there.
void ShopService::StoreUnlocked() {
    WardrobeService::Instnace()->SetWardrobeData(std::nullopt);
    SaveDynamicData();
}

void ShopService::BuyItem(RoleSkinData* skin) {
    GameStatsManager* account = GameStatsManager::Instance();
    if (!Holds(skin) || account->Diamond() < skin->price) return;
    // A price equal to the balance goes through: 100 diamonds less 100 leaves 0.
    account->diamond -= skin->price;
    Unlock(skin);  // saves both at once
}

void ShopService::DebrisUnLock(RoleSkinData* skin) {
    if (Holds(skin) && skin->currentDebris >= skin->needDebris) Unlock(skin);
}

// Completing the count doesn't unlock by itself. With 28 of 30, adding 3 stores 31, and the look
// stays as it is until DebrisUnLock or the next rebuild.
void ShopService::AddDebris(RoleSkinData* skin, int count) {
    if (!Holds(skin)) return;
    skin->currentDebris += count;
    SaveDynamicData();
}

RoleSkinData* ShopService::Find(int id) {
    for (auto&& [character, role] : GetShopData().roleData)
        for (RoleSkinData* skin : role.roleSkinData)
            if (skin->id == id) return skin;
    return nullptr;
}

// Changes only the reward, not the account; Take books it. An id other than Diamond is read as the
// id of a look: 3 fragments of an unlocked one become 15 diamonds, and for others the look's icon
// is filled in.
WeekReward ShopService::InExchange(WeekReward reward) {
    constexpr int kDiamondsForFragment = 5;  // as the shop reckons for the looks that cost either
    if (reward.id == RewardIdType::Diamond) return reward;
    const RoleSkinData* look = Find(static_cast<int>(reward.id));
    if (look && look->playerSkinState == PlayerSkinState::已解锁)
        return {RewardIdType::Diamond, reward.count * kDiamondsForFragment, ""};
    reward.iconName = look ? look->iconStr : "";
    return reward;
}

void ShopService::Take(const WeekReward& reward) {
    GameStatsManager* account = GameStatsManager::Instance();
    if (reward.id == RewardIdType::Diamond)
        account->SetDiamond(account->Diamond() + reward.count);
    else if (RoleSkinData* look = Find(static_cast<int>(reward.id)))
        AddDebris(look, reward.count);
}

// --- In the account's save ---

void ShopService::SaveDynamicData() {
    // GetShopData must have built m_shopData before. Keeping the same text in m_stored lets the
    // next GetShopData find no difference, so pointers that callers hold stay good.
    m_stored = m_shopData->Serialize();
    GameStatsManager::Instance()->SetBelonging(SettingDataKey::ShopDataSave, m_stored);
}

std::string ShopService::Stored() {
    return GameStatsManager::HasInstance() ? GameStatsManager::Instance()->Belonging(SettingDataKey::ShopDataSave) : "";
}

std::optional<ShopData> ShopService::LoadDynamicData() {
    const std::string stored = Stored();
    if (stored.empty()) return std::nullopt;
    try {
        return ShopData::Deserialize(stored);
    } catch (const DataError& error) {
        // Unreadable text counts as none, and the shop starts from the tables. The old text stays
        // in the save until the next SaveDynamicData replaces it.
        Log::Warning("The shop's stored data can't be read: {0}", error.text);
        return std::nullopt;
    }
}
