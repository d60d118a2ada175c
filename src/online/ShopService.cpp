#include "online/ShopService.h"

#include "online/RoleSkinData.h"

void ShopService::Init() { NotBuiltYet(); }
Routine ShopService::GetResultShopData() { return NotBuiltYet(); }
const std::vector<Ref<RoleSkinData>>* ShopService::GetRoleSkinData(PlayableCharacters roleType) {
    return NotBuiltYet();
}
void ShopService::AddDebris(RoleSkinData* skin, int count) { NotBuiltYet(); }
