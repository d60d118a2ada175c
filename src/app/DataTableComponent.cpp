/*
 * Reads the text of a data table and passes its rows, one line at a time, to the callback from
 * LoadDataTable, which adds them to a new table. That table enters the dictionary only if Parse
 * returns true, so a failure halfway leaves no partly filled table behind. A new kind of row needs
 * its table declared as a class and its fields as a record here.
 */
#include "app/DataTableComponent.h"

#include "app/DataRecords.h"
#include "app/GameEntry.h"
#include "app/ResourceComponent.h"
#include "core/DataTableExtension.h"
#include "engine/content/TextAsset.h"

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

// Three lines of header, then the rows up to the first empty line.
bool DataTableComponent::Parse(const std::string& dataTableName,
                               const std::function<void(const std::string& line)>& addRow) {
    const auto* asset = GameEntry::Resource()->LoadAsset<TextAsset>(DataTableAssetBundleName, dataTableName);
    if (!asset) {
        Log::Error("There is no table {0}{1}", dataTableName, ExtensionName);
        return false;
    }
    constexpr int kHeaderLines = 3;
    int number = 0;
    std::string text = asset->Text();
    // Makes every line end a single \n: "a\r\nb\rc" becomes "a\nb\nc". A \r at the very end is
    // fine, since text[size()] is a null character.
    for (size_t at = 0; (at = text.find('\r', at)) != std::string::npos;)
        text[at + 1] == '\n' ? text.erase(at, 1) : text.replace(at, 1, "\n");
    for (std::string_view line : DataTableExtension::Split(text, "\n")) {
        // Spaces alone count as empty too, and an empty line within the header already ends the
        // table, leaving it without rows.
        if (Trim(line).empty()) break;
        if (++number <= kHeaderLines) continue;
        try {
            addRow(std::string(line));
        } catch (const DataError& error) {
            Log::Error("{0}{1}, line {2}: {3}", dataTableName, ExtensionName, number, error.text);
            return false;
        }
    }
    return true;
}
