/*
 * Names the members that make up each record exchanged with the online service, spelled as in
 * their structs. A member added to a struct has to be added to its line here too, if it is to be
 * part of the record.
 */
#include "online/ServiceRecords.h"

#include "engine/core/Class.h"

RECORD(SDKUser, ObjectId, nickname, avatar);
RECORD(SDKFriendInfo, User, IsOnline, RichPresence);
RECORD(SDKFriendRequest, ObjectId, User);
RECORD(SDKGameSave, Name, Summary, FileAddress, CreatedAt);
RECORD(SDKRankingEntry, Rank, Value, User, IncludedStatistics);

RECORD(AccountRequest, name, password, nickname);
RECORD(GuestRequest, key);
// A response that was never filled in has the code 0, which isn't the 100 of success.
RECORD(SessionResponse, code, msg, token, user, isVisitor);
RECORD(NickNameRequest, nickname);
RECORD(UserResponse, code, msg, user);
RECORD(SearchRequest, text);
RECORD(FriendsResponse, code, msg, list);
RECORD(FriendRequestsResponse, code, msg, list);
RECORD(FriendAnswerRequest, ObjectId, isAccepted);
RECORD(RichPresenceRequest, key, value);
RECORD(MessageRequest, to, text);
RECORD(ListenRequest, after);
// The number is what the next ListenRequest gives as its "after": once number 7 has arrived, it
// asks with 7.
RECORD(ServiceNews, number, kind, from, text);
RECORD(ListenResponse, code, msg, news);
RECORD(CreateSaveRequest, name, summary, content);
RECORD(SavesResponse, code, msg, list);
RECORD(DeleteSaveRequest, FileAddress);
RECORD(ScoreRequest, key, value);
RECORD(RankingRequest, key, count, includeStatistics);
RECORD(RankingResponse, code, msg, list);
RECORD(AnnouncementsResponse, code, msg, list);
RECORD(TextCheckRequest, text);
RECORD(TextCheckAnswer, code, msg, filtered_text);
RECORD(GetOneChallengeData, date);
RECORD(GetOneChallengeResponse, id, eventdata, from_date, to_date, code, msg);
