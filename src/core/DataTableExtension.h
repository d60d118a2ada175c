#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextParts.h"

// Reads the columns of a table's row, which tabs part, one after the other:
//     DataTableExtension::ParseRow(line, Id, Name, Prices);
// Numbers that are missing are 0. Lists are written as 1,2,3 and lists of lists as [1,2][3,4]. What can't be read is a
// DataError.
namespace DataTableExtension {
void Parse(std::string_view column, std::string& value);
void Parse(std::string_view column, int& value);
void Parse(std::string_view column, float& value);

// At each of the characters; what lies between two of them may be empty.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators);
[[noreturn]] void FailForColumns();

inline void ParseElement(std::string_view text, std::string& element) { element = text; }
template <class T>
void ParseElement(std::string_view text, T& element) {
    Parse(text, element);
}

template <class T>
void Parse(std::string_view column, std::vector<T>& list) {
    list.clear();
    column = Trim(column);
    if (column.empty()) return;
    for (std::string_view piece : Split(column, ",")) ParseElement(piece, list.emplace_back());
}
template <class T>
void Parse(std::string_view column, std::vector<std::vector<T>>& lists) {
    lists.clear();
    for (std::string_view piece : Split(Trim(column), "[]"))
        if (!piece.empty()) Parse(piece, lists.emplace_back());
}

template <class... Fields>
void ParseRow(std::string_view line, Fields&... fields) {
    std::vector<std::string_view> columns = Split(line, "\t");
    if (columns.size() < sizeof...(Fields)) FailForColumns();
    size_t next = 0;
    (Parse(columns[next++], fields), ...);
}
}  // namespace DataTableExtension
