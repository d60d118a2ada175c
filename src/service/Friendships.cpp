/*
 * Keeps who is friends with whom, who has asked, and what players let others see. A friendship is
 * two rows, one for each side; a request is one row, whose declined is 0 while it is open and
 * otherwise the time of the refusal. Add makes a request, or goes straight to AnswerRequest when
 * the other has already asked, and Befriend turns requests into a friendship. The searches and
 * List hand the same five columns to Read, which builds the answer.
 */
#include "service/Friendships.h"

#include "service/Accounts.h"
#include "service/Mailbox.h"
#include "service/Presence.h"

static constexpr int kMostFriends = 1000, kMostRequests = 100;
static constexpr int64_t kQuiet = 30LL * 24 * 3600 * 1000;

// --- Players ---

// Their ids, names and pictures, with what each lets others see on rows that follow each other.
FriendsResponse Friendships::Read(Rows users) {
    FriendsResponse answer;
    while (users.Next()) {
        const std::string id = users.Text(0);
        // Joined with presence, a player has one row for each key: two keys give two rows but one
        // entry here. This needs his rows side by side, hence the ordering by id in queries that
        // find several players.
        if (answer.list.empty() || answer.list.back().User.ObjectId != id)
            answer.list.push_back({SDKUser{id, users.Text(1), users.Text(2)}, m_presence.IsOnline(id), {}});
        // A player without presence still comes as one row from the LEFT JOIN; its key is NULL,
        // read as empty, and adds nothing.
        if (const std::string key = users.Text(3); !key.empty()) answer.list.back().RichPresence[key] = users.Text(4);
    }
    return answer;
}

FriendsResponse Friendships::SearchByNickName(const Caller&, const SearchRequest& request) {
    // The limit stands inside, where it counts players. Outside it would count rows of presence,
    // and four players with 16 keys each would already exceed 50.
    return Read(m_data.Find(
        "SELECT id, nickname, avatar, key, value FROM (SELECT * FROM accounts WHERE nickname = ? AND nickname != '' "
        "LIMIT 50) LEFT JOIN presence ON presence.account = id ORDER BY id",
        request.text));
}

FriendsResponse Friendships::SearchByObjectId(const Caller&, const SearchRequest& request) {
    return Read(
        m_data.Find("SELECT id, nickname, avatar, key, value FROM accounts LEFT JOIN presence ON presence.account = id "
                    "WHERE id = ?",
                    request.text));
}

FriendsResponse Friendships::List(const Caller& caller) {
    return Read(
        m_data.Find("SELECT id, nickname, avatar, key, value FROM friendships JOIN accounts ON accounts.id = friend "
                    "LEFT JOIN presence ON presence.account = friend WHERE friendships.account = ? ORDER BY friend",
                    caller.id));
}

DefaultResponse Friendships::SetRichPresence(const Caller& caller, const RichPresenceRequest& request) {
    constexpr int kMostKeys = 16;
    if (request.key.empty() || !ServiceTools::IsPlain(request.key, 64) || !ServiceTools::IsPlain(request.value, 256))
        throw kMalformed;
    m_data.Change("INSERT OR REPLACE INTO presence (account, key, value) VALUES (?, ?, ?)", caller.id, request.key,
                  request.value);
    // Counted after the change, so replacing one of sixteen keys passes and a seventeenth throws.
    // Its row is then already written, and the caller has to take the transaction's changes back.
    Rows keys = m_data.Find("SELECT count(*) FROM presence WHERE account = ?", caller.id);
    if (keys.Next() && keys.Int(0) > kMostKeys) throw kTooLarge;
    return {};
}

// --- Friends ---

void Friendships::CheckRoomFor(const std::string& id) {
    Rows friends = m_data.Find("SELECT count(*) FROM friendships WHERE account = ?", id);
    if (friends.Next() && friends.Int(0) >= kMostFriends) throw kTooLarge;
}

void Friendships::Befriend(const std::string& one, const std::string& other) {
    // The friendship counts for both, so both need room before anything is written.
    CheckRoomFor(one);
    CheckRoomFor(other);
    // Both directions are written because List and the counts look only at the account column.
    // Requests between the two go in either direction, since they are settled now.
    m_data.Change("INSERT OR IGNORE INTO friendships (account, friend) VALUES (?1, ?2), (?2, ?1)", one, other);
    m_data.Change("DELETE FROM requests WHERE (sender = ?1 AND receiver = ?2) OR (sender = ?2 AND receiver = ?1)", one,
                  other);
}

DefaultResponse Friendships::Add(const Caller& caller, const SearchRequest& request) {
    const std::string& other = request.text;
    // Called only because it throws for an unknown player.
    m_accounts.UserOf(other);
    if (other == caller.id) throw kNotAllowed;
    if (m_data.Find("SELECT 1 FROM friendships WHERE account = ? AND friend = ?", caller.id, other).Next()) return {};
    // Both want it.
    Rows asked = m_data.Find("SELECT id FROM requests WHERE sender = ? AND receiver = ?", other, caller.id);
    // A request that the caller declined earlier is found as well, so he can still change his mind
    // by asking back.
    if (asked.Next()) return AnswerRequest(caller, {asked.Text(0), true});

    // Declined requests don't count towards the hundred.
    Rows waiting = m_data.Find("SELECT count(*) FROM requests WHERE receiver = ? AND declined = 0", other);
    if (waiting.Next() && waiting.Int(0) >= kMostRequests) throw kBusy;
    // Who has been declined isn't heard for long, and needn't know.
    m_data.Change("DELETE FROM requests WHERE sender = ? AND receiver = ? AND declined > 0 AND declined < ?", caller.id,
                  other, ServiceTools::Now() - kQuiet);
    // A refusal of 31 days ago has just been deleted and he may ask anew; one of ten days ago
    // stays. If the insert is ignored, added is 0 and no news goes out, and LastId, which would
    // still be that of an earlier insert, isn't used.
    const int added =
        m_data.Change("INSERT OR IGNORE INTO requests (sender, receiver) VALUES (?, ?)", caller.id, other);
    // Without the news, his next login tells him.
    if (added) m_mailbox.Send(other, ServiceNewsKind::FriendRequest, caller.id, std::to_string(m_data.LastId()));
    return {};
}

DefaultResponse Friendships::Delete(const Caller& caller, const SearchRequest& request) {
    // Removes both rows, so the friendship ends for the other one too.
    m_data.Change("DELETE FROM friendships WHERE (account = ?1 AND friend = ?2) OR (account = ?2 AND friend = ?1)",
                  caller.id, request.text);
    return {};
}

FriendRequestsResponse Friendships::Requests(const Caller& caller) {
    FriendRequestsResponse answer;
    Rows row = m_data.Find(
        "SELECT requests.id, accounts.id, nickname, avatar FROM requests JOIN accounts ON accounts.id = sender "
        "WHERE receiver = ? AND declined = 0 ORDER BY requests.id",
        caller.id);
    while (row.Next()) answer.list.push_back({row.Text(0), SDKUser{row.Text(1), row.Text(2), row.Text(3)}});
    return answer;
}

DefaultResponse Friendships::AnswerRequest(const Caller& caller, const FriendAnswerRequest& request) {
    // The receiver belongs to the condition, so nobody can answer a request that was meant for
    // another.
    Rows row = m_data.Find("SELECT sender FROM requests WHERE id = ? AND receiver = ?",
                           static_cast<int64_t>(std::atoll(request.ObjectId.c_str())), caller.id);
    if (!row.Next()) throw kUnknown;
    const std::string sender = row.Text(0);
    // Accepting deletes the request within Befriend. Declining keeps the row with its time, from
    // which Add reckons the thirty days of quiet.
    if (request.isAccepted)
        Befriend(caller.id, sender);
    else
        m_data.Change("UPDATE requests SET declined = ? WHERE sender = ? AND receiver = ?", ServiceTools::Now(), sender,
                      caller.id);
    m_mailbox.Send(sender, request.isAccepted ? ServiceNewsKind::RequestAccepted : ServiceNewsKind::RequestDeclined,
                   caller.id, request.ObjectId);
    return {};
}
