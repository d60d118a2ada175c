#include "app/DataRecords.h"

#include "engine/core/NotBuiltYet.h"

void DR_ShopRoleData::ParseDataRow(const std::string& dataLine) { NotBuiltYet(); }
void DR_RoleSkinData::ParseDataRow(const std::string& dataLine) { NotBuiltYet(); }
void DRDropConfig::ParseDataRow(const std::string& dataLine) { NotBuiltYet(); }
void DRTest::ParseDataRow(const std::string& dataLine) { NotBuiltYet(); }
