#pragma once
#include "app/DataTable.h"
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"

// The tables of the game's data, by their names and the classes of their rows.
class DataTableComponent : public ComponentBase {
public:
    static constexpr const char* DataTableAssetBundleName = "datatable";
    static constexpr const char* ExtensionName = ".txt";

    // Null and an error when it can't be read; a table of this name that was loaded before then stays.
    template <class T>
    DataTable<T>* LoadDataTable(const std::string& dataTableName) {
        Ref<DataTable<T>> table = New<DataTable<T>>();
        table->DataTableName = dataTableName;
        if (!Parse(dataTableName, [&](const std::string& line) { table->AddRow(line); })) return nullptr;
        m_dataTableDict[dataTableName] = table.Get();
        return table;
    }
    template <class T>
    bool HasDataTable(const std::string& dataTableName) const {
        const Ref<DataTableBase>* table = m_dataTableDict.Find(dataTableName);
        return table && As<DataTable<T>>(*table);
    }
    // A table that was loaded; null and an error when there is none.
    template <class T>
    DataTable<T>* GetDataTable(const std::string& dataTableName) const {
        if (HasDataTable<T>(dataTableName)) return As<DataTable<T>>(*m_dataTableDict.Find(dataTableName));
        Log::Error("数据表类型={0} 表名={1}未加载，无法使用！", RecordInfoOf<T>.name, dataTableName);
        return nullptr;
    }
    template <class T>
    DataTable<T>* GetDataTable() const {
        for (const auto& [name, table] : m_dataTableDict)
            if (auto* found = As<DataTable<T>>(table)) return found;
        Log::Error("数据表{0}未加载，无法使用！", RecordInfoOf<T>.name);
        return nullptr;
    }
    template <class T>
    DataTable<T>* GetOrLoadDataTable(const std::string& dataTableName) {
        return HasDataTable<T>(dataTableName) ? GetDataTable<T>(dataTableName) : LoadDataTable<T>(dataTableName);
    }

private:
    static bool Parse(const std::string& dataTableName, const std::function<void(const std::string& line)>& addRow);

    Dictionary<std::string, Ref<DataTableBase>> m_dataTableDict;
};
