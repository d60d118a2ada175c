#pragma once
#include "cloud/PlayerNames.h"
#include "engine/Core.h"
#include "engine/core/AnyValue.h"
#include "engine/platform/DateTime.h"

enum class SystemLanguage : int;

namespace CommonTool {
// Milliseconds of Unix time to local time and back. Without a date, the time is now.
DateTime TimestampConvertToDate(int64_t timestamp);
int64_t DataTimeConvertToTimeStamp(const std::optional<DateTime>& dataTime = {});
// Of the day's beginning.
int64_t DataTimeConvertToTimeStampOnlyYYYYMMDD(const std::optional<DateTime>& dataTime = {});

// Sets the field or the property of this name, if the object has one. False when the value doesn't fit.
bool SetTargetProperty(Object* target, const std::string& propertyName, const AnyValue& propertyValue);
// Reads a table whose columns tabs part: a line of field names, then a line for each object.
template <class T>
std::vector<Ref<T>> TextConvertToList(const std::string& str, int fieldNameRow = 0, int dataStartRow = 1);

// 1 when the second one is newer, like "V1_2_0"; -1 also when one isn't a version.
int VersionCheck(const std::string& localStr, const std::string& networkStr);
bool GetCurrentLanguageIsChinese(SystemLanguage language);

// With copies of what it holds.
template <class T>
Ref<T> Clone(const T* original) {
    return As<T>(CopyOf(original));
}

// Hands on the number of the line and its cells by their columns' names.
void ReadTable(const std::string& str, int fieldNameRow, int dataStartRow,
               const std::function<void(size_t row, const std::string& fieldName, const std::string& cell)>& setCell);

template <class T>
std::vector<Ref<T>> TextConvertToList(const std::string& str, int fieldNameRow, int dataStartRow) {
    std::vector<Ref<T>> objects;
    ReadTable(str, fieldNameRow, dataStartRow, [&](size_t row, const std::string& fieldName, const std::string& cell) {
        while (objects.size() <= row) objects.push_back(New<T>());
        if (!SetTargetProperty(objects[row], fieldName, cell))
            Log::Error("'{0}' doesn't fit the field {1}", cell, fieldName);
    });
    return objects;
}
}  // namespace CommonTool
