/*
 * Tells the RECORD macro which fields each message of the online service has, and the LIMITS macro
 * how large the fields of requests may be. Limits follow the record that they belong to. The names
 * given here are the members of the structs in the header, so a member renamed there has to be
 * renamed here too.
 */
#include "cloud/ServiceRecords.h"

#include "engine/core/Limits.h"

// What players write has a limit in letters besides, where it is kept.
static constexpr size_t kKey = 256, kName = 400, kLine = 8000;  // bytes
// The first is 4 * 1048576 = 4194304 bytes, for a save's content. The second counts entries, not
// bytes, as it bounds a list of names.
static constexpr size_t kSave = 4 << 20, kStatistics = 2;

RECORD(SDKUser, ObjectId, nickname, avatar);
RECORD(SDKFriendInfo, User, IsOnline, RichPresence);
RECORD(SDKFriendRequest, ObjectId, User);
RECORD(SDKGameSave, Name, Summary, FileAddress, CreatedAt, Number);
RECORD(SDKRankingEntry, Rank, Value, User, IncludedStatistics);

RECORD(AccountRequest, name, password, nickname);
// In UTF-8 most Chinese characters take three bytes, so a name of 400 bytes has room for 133 of
// them.
LIMITS(AccountRequest, AT_MOST(name, kName), AT_MOST(password, kKey), AT_MOST(nickname, kName));
RECORD(GuestRequest, key);
LIMITS(GuestRequest, AT_MOST(key, kKey));
RECORD(SessionResponse, code, msg, token, user, isVisitor);
RECORD(NickNameRequest, nickname);
LIMITS(NickNameRequest, AT_MOST(nickname, kName));
RECORD(UserResponse, code, msg, user);
RECORD(SearchRequest, text);
LIMITS(SearchRequest, AT_MOST(text, kName));
RECORD(FriendsResponse, code, msg, list);
RECORD(FriendRequestsResponse, code, msg, list);
RECORD(FriendAnswerRequest, ObjectId, isAccepted);
LIMITS(FriendAnswerRequest, AT_MOST(ObjectId, kKey));
RECORD(RichPresenceRequest, key, value);
// The value may take 4 * 256 = 1024 bytes, four times as much as its key.
LIMITS(RichPresenceRequest, AT_MOST(key, kKey), AT_MOST(value, 4 * kKey));
RECORD(MessageRequest, to, text);
LIMITS(MessageRequest, AT_MOST(to, kKey), AT_MOST(text, kLine));
RECORD(ListenRequest, after);
RECORD(ServiceNews, number, kind, from, text);
RECORD(ListenResponse, code, msg, news);
RECORD(CreateSaveRequest, name, summary, content);
LIMITS(CreateSaveRequest, AT_MOST(name, kName), AT_MOST(summary, kName), AT_MOST(content, kSave));
RECORD(SavesResponse, code, msg, list);
RECORD(DeleteSaveRequest, FileAddress);
LIMITS(DeleteSaveRequest, AT_MOST(FileAddress, kKey));
RECORD(ScoreRequest, key, value);
// The score itself is bounded here, not a length: it must lie between 0 and 1e12.
LIMITS(ScoreRequest, AT_MOST(key, kKey), BETWEEN(value, 0, 1e12));
RECORD(RankingRequest, key, count, includeStatistics);
LIMITS(RankingRequest, AT_MOST(key, kKey), AT_MOST(includeStatistics, kStatistics));
RECORD(RankingResponse, code, msg, list);
RECORD(AnnouncementsResponse, code, msg, list);
RECORD(TextCheckRequest, text);
LIMITS(TextCheckRequest, AT_MOST(text, kLine));
RECORD(TextCheckAnswer, code, msg, filtered_text);
RECORD(GetOneChallengeData, date);
LIMITS(GetOneChallengeData, AT_MOST(date, kKey));
RECORD(GetOneChallengeResponse, id, eventdata, from_date, to_date, code, msg);
