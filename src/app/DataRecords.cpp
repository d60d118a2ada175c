/*
 * Fills each kind of row from one line of its table. The order of the arguments to ParseRow is the
 * order of the columns: swapping two of them, or leaving one out, puts values into the wrong
 * fields.
 */
#include "app/DataRecords.h"

#include "core/DataTableExtension.h"

using DataTableExtension::ParseRow;

void DR_ShopRoleData::ParseDataRow(const std::string& dataLine) {
    ParseRow(dataLine, Id, RoleType, RoleName, LeftIcon, IsLock, RoleSkinList);
}
void DR_RoleSkinData::ParseDataRow(const std::string& dataLine) {
    ParseRow(dataLine, Id, Name, skinDescribe, ForRole, GameSkinID, CanUse, IconStr, Price, NeedDebris, BuyType);
}
void DRDropConfig::ParseDataRow(const std::string& dataLine) { ParseRow(dataLine, Id, Type, Name); }
void DRTest::ParseDataRow(const std::string& dataLine) {
    ParseRow(dataLine, Id, Type, Name, TestListString, TestListInt, TestListFloat, TestListListString, TestListListInt,
             TestListListFloat);
}
