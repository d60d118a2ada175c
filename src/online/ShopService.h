#pragma once
#include <optional>

#include "app/DataRecords.h"
#include "core/SingletonBase.h"
#include "online/WeekReward.h"

enum class PlayableCharacters : int;
struct RoleSkinData;
struct ShopData;

// Sells looks for the characters. What an account owns is part of its save, as its diamonds are.
class ShopService : public SingletonBase<ShopService> {
public:
    ShopService();
    ~ShopService() override;

    // The rows of what there is to buy.
    static inline std::vector<DR_RoleSkinData> resultShopData;

    void Init() {}
    // Reads what there is to buy.
    Routine GetResultShopData();
    static const std::vector<DR_ShopRoleData>& RoleRows();
    // Null when there is no such row.
    static const DR_RoleSkinData* SkinRow(int id);

    // Of the account that plays.
    ShopData& GetShopData();
    // Null for a character without looks.
    const std::vector<Ref<RoleSkinData>>* GetRoleSkinData(PlayableCharacters roleType);

    // The skin is one of those in the shop. Without enough diamonds or fragments nothing happens.
    void BuyItem(RoleSkinData* skin);
    void DebrisUnLock(RoleSkinData* skin);
    void AddDebris(RoleSkinData* skin, int count);

    // Fragments of a look that he has are worth diamonds.
    WeekReward InExchange(WeekReward reward);
    void Take(const WeekReward& reward);

    void SaveDynamicData();
    static std::string Stored();
    // None when nothing has been stored yet.
    static std::optional<ShopData> LoadDynamicData();

private:
    ShopData& WithLooksOfHub();
    // Null without one.
    RoleSkinData* Find(int id);
    bool Holds(const RoleSkinData* skin);
    void Unlock(RoleSkinData* skin);
    void StoreUnlocked();

    std::unique_ptr<ShopData> m_shopData;
    std::string m_account;  // whose data these are
    std::string m_stored;   // as his save has them
};
