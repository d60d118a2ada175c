#pragma once
#include "engine/Core.h"

// A table of the game's data as it was read; each kind of row has its own.
class DataTableBase : public Object {
public:
    std::string DataTableName;
};

// T has an Id, and ParseDataRow, which fills it from a line.
template <class T>
class DataTable : public DataTableBase {
public:
    // Null when there is none.
    const T* GetDataRow(int id) const {
        return GetDataRow([id](const T& row) { return row.Id == id; });
    }
    const T* GetDataRow(const std::function<bool(const T& row)>& predicate) const {
        auto found = std::ranges::find_if(m_dataRows, predicate);
        return found == m_dataRows.end() ? nullptr : &*found;
    }
    std::vector<const T*> GetDataRows(const std::function<bool(const T& row)>& predicate) const {
        std::vector<const T*> rows;
        for (const T& row : m_dataRows)
            if (predicate(row)) rows.push_back(&row);
        return rows;
    }
    const std::vector<T>& GetAllDataRows() const { return m_dataRows; }

    void AddRow(const std::string& line) { m_dataRows.emplace_back().ParseDataRow(line); }

private:
    std::vector<T> m_dataRows;
};
