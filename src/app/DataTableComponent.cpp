#include "app/DataTableComponent.h"

#include "app/DataRecords.h"

CLASS(DataTableComponent, ComponentBase);
CLASS(DataTableBase, Object);
CLASS(DataTable<DR_ShopRoleData>, DataTableBase);
CLASS(DataTable<DR_RoleSkinData>, DataTableBase);
CLASS(DataTable<DRDropConfig>, DataTableBase);
CLASS(DataTable<DRTest>, DataTableBase);
RECORD(DR_ShopRoleData, Id, RoleType, RoleName, LeftIcon, IsLock, RoleSkinList);
RECORD(DR_RoleSkinData, Id, Name, skinDescribe, ForRole, GameSkinID, CanUse, IconStr, Price, NeedDebris, BuyType);
RECORD(DRDropConfig, Id, Type, Name);
RECORD(DRTest, Id, Type, Name, TestListString, TestListInt, TestListFloat, TestListListString, TestListListInt,
       TestListListFloat);

std::vector<std::string> DataTableComponent::ReadRows(const std::string& dataTableName) { return NotBuiltYet(); }
