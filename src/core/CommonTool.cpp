/*
 * Converts times, compares versions and fills objects from tables of text. ReadTable splits the
 * text and hands each cell to a callback with its row and column name; TextConvertToList makes the
 * objects there and sets their members through SetTargetProperty. Text that is no version or
 * number gives an empty optional inside, which VersionCheck turns into -1.
 */
#include "core/CommonTool.h"

#include <charconv>
#include <chrono>

#include "core/DataTableExtension.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Members.h"

namespace CommonTool {
using DataTableExtension::Split;

DateTime TimestampConvertToDate(int64_t timestamp) {
    return DateTime::FromUnix(timestamp, !Time::HasFixedSteps());  // as DateTime::Now
}

// Counts the date's fields from the beginning of 1970 as they stand, without a shift for a time
// zone: one and a half seconds past that midnight give 1500.
int64_t DataTimeConvertToTimeStamp(const std::optional<DateTime>& dataTime) {
    using namespace std::chrono;
    if (!dataTime) return DateTime::UnixMilliseconds();
    const DateTime& date = *dataTime;
    sys_days days = year(date.year) / date.month / date.day;
    milliseconds sinceMidnight =
        hours(date.hour) + minutes(date.minute) + seconds(date.second) + milliseconds(date.millisecond);
    return duration_cast<milliseconds>(days.time_since_epoch()).count() + sinceMidnight.count();
}

int64_t DataTimeConvertToTimeStampOnlyYYYYMMDD(const std::optional<DateTime>& dataTime) {
    // Without a date it is the current day in UTC.
    DateTime date = dataTime.value_or(DateTime::UtcNow());
    return DataTimeConvertToTimeStamp(DateTime{.year = date.year, .month = date.month, .day = date.day});
}

template <class T>
static std::optional<T> ToNumber(std::string_view text) {
    T number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be a number: "12a", an empty text and one too large for T all give
    // none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// The second and the third number of V1_2_0, which decide.
static std::optional<std::pair<int, int>> ReadVersion(std::string_view text) {
    // V1_2_0 falls into V1, 2 and 0; of the first piece only the V is looked at.
    std::vector<std::string_view> parts = Split(text, "_");
    if (!text.starts_with('V') || parts.size() < 3) return std::nullopt;
    std::optional<int> first = ToNumber<int>(parts[1]), second = ToNumber<int>(parts[2]);
    if (!first || !second) return std::nullopt;
    return std::pair(*first, *second);
}

int VersionCheck(const std::string& localStr, const std::string& networkStr) {
    auto local = ReadVersion(localStr), network = ReadVersion(networkStr);
    if (!local || !network) return -1;
    // Pairs compare their first numbers before their second: V1_3_0 is newer than V1_2_9, as 3 is
    // more than 2.
    return *network > *local ? 1 : *network < *local ? -1 : 0;
}

bool GetCurrentLanguageIsChinese(SystemLanguage language) {
    using enum SystemLanguage;
    return language == Chinese || language == ChineseSimplified || language == ChineseTraditional;
}

bool SetTargetProperty(Object* target, const std::string& propertyName, const AnyValue& propertyValue) {
    DataMember member = DataMember::Find(target->GetClass(), propertyName);
    // A member that is missing or read-only counts as done, so a table may have columns the object
    // doesn't know.
    return !member || member.IsReadOnly() || member.Set(target, propertyValue);
}

void ReadTable(const std::string& str, int fieldNameRow, int dataStartRow,
               const std::function<void(size_t row, const std::string& fieldName, const std::string& cell)>& setCell) {
    std::vector<std::string_view> lines = Split(str, "\n");
    // Both row parameters therefore count only the lines that aren't empty.
    std::erase(lines, "");
    if (static_cast<size_t>(fieldNameRow) >= lines.size()) return;
    std::vector<std::string_view> names = Split(lines[fieldNameRow], "\t");
    for (size_t line = dataStartRow; line < lines.size(); ++line) {
        std::vector<std::string_view> cells = Split(lines[line], "\t");
        if (cells.size() > names.size()) Log::Error("Line {0} has more cells than there are names", line);
        // A short line leaves its last fields unset, and cells beyond the names are dropped. Rows
        // count from 0 at dataStartRow.
        for (size_t i = 0; i < std::min(cells.size(), names.size()); ++i)
            setCell(line - dataStartRow, std::string(names[i]), std::string(cells[i]));
    }
}
}  // namespace CommonTool
