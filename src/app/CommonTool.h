#pragma once
#include "engine/Core.h"
#include "engine/platform/DateTime.h"

enum class ConnectResult : int;
enum class SystemLanguage : int;

namespace CommonTool {
// Milliseconds of Unix time to local time and back. Without a date, the time is now.
DateTime TimestampConvertToDate(int64_t timestamp);
int64_t DataTimeConvertToTimeStamp(const std::optional<DateTime>& dataTime = {});
// Of the day's beginning.
int64_t DataTimeConvertToTimeStampOnlyYYYYMMDD(const std::optional<DateTime>& dataTime = {});

// 1 when the second one is newer, like "V1_2_0"; -1 also when one isn't a version.
int VersionCheck(const std::string& localStr, const std::string& networkStr);
bool GetCurrentLanguageIsChinese(SystemLanguage language);
// Tells the player why.
void JoinRoomFail(ConnectResult status);

// Names as the servers keep them: the numbers of their bytes.
std::string EncodePlayerName(const std::string& playerName);
std::string DecodePlayerName(const std::string& playerName);

// With copies of what it holds.
template <class T>
Ref<T> Clone(const T* original) {
    return As<T>(CopyOf(original));
}
}  // namespace CommonTool
