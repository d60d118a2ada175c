/*
 * Groups free functions on time stamps, versions, language, player names and failed joins under
 * one namespace. Each hands straight over to NotBuiltYet and reads none of its arguments, so what
 * a caller gets back rests on that call alone.
 */
#include "app/CommonTool.h"

#include "app/ConnectResult.h"
#include "engine/platform/SystemLanguage.h"

namespace CommonTool {
DateTime TimestampConvertToDate(int64_t timestamp) { return NotBuiltYet(); }
int64_t DataTimeConvertToTimeStamp(const std::optional<DateTime>& dataTime) { return NotBuiltYet(); }
int64_t DataTimeConvertToTimeStampOnlyYYYYMMDD(const std::optional<DateTime>& dataTime) { return NotBuiltYet(); }
int VersionCheck(const std::string& localStr, const std::string& networkStr) { return NotBuiltYet(); }
bool GetCurrentLanguageIsChinese(SystemLanguage language) { return NotBuiltYet(); }
void JoinRoomFail(ConnectResult status) { NotBuiltYet(); }
std::string EncodePlayerName(const std::string& playerName) { return NotBuiltYet(); }
std::string DecodePlayerName(const std::string& playerName) { return NotBuiltYet(); }
}  // namespace CommonTool
