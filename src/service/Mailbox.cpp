/*
 * Stores news for players in the table news and hands them out by number. A game names the last
 * number it has with its next Collect; that confirms the earlier ones, which DropOldNews then
 * deletes. Send refuses once too many unconfirmed ones wait, and it notes the receiver so that
 * OnlineService can wake his waiting request.
 */
#include "service/Mailbox.h"

#include "service/Accounts.h"

static constexpr size_t kLongestMessage = 2000;
static constexpr int kMostNews = 200;
static constexpr int64_t kUseful = 60 * 1000;
static constexpr std::string_view kInvitation = "[corvane]1001";

DefaultResponse Mailbox::SendMessage(const Caller& caller, const MessageRequest& request) {
    if (!ServiceTools::IsPlain(request.text, kLongestMessage)) throw kTooLarge;
    // Taken before the invitation is looked at, so a refused invitation counts as a message too.
    if (!m_messages.Take(caller.id)) throw kBusy;
    if (request.text.starts_with(kInvitation)) CheckInvitation(caller, request.to);
    if (!Send(request.to, ServiceNewsKind::Message, caller.id, request.text)) throw kBusy;
    return {};
}

// Its question takes the controls from the other's hero.
void Mailbox::CheckInvitation(const Caller& caller, const std::string& to) {
    // Asks whether the receiver has the caller as a friend, not the other way round.
    if (!m_data.Find("SELECT 1 FROM friendships WHERE account = ? AND friend = ?", to, caller.id).Next())
        throw kNotAllowed;
    if (!m_invitations.Take(caller.id + " " + to)) throw kBusy;
}

bool Mailbox::Send(const std::string& to, ServiceNewsKind kind, const std::string& from, const std::string& text) {
    m_accounts.UserOf(to);
    // Counted for the one who is asked, so all who send him requests share this budget.
    if (kind == ServiceNewsKind::FriendRequest && !m_strangers.Take(to)) return false;
    // News he has confirmed may still be in the table until the next tidying; they don't count
    // against his room.
    const auto arrived = m_arrived.find(to);
    Rows waiting = m_data.Find("SELECT count(*) FROM news WHERE account = ? AND number > ?", to,
                               arrived != m_arrived.end() ? arrived->second : int64_t{0});
    if (waiting.Next() && waiting.Int(0) >= kMostNews) return false;
    m_data.Change("INSERT INTO news (account, kind, sender, text, created) VALUES (?, ?, ?, ?, ?)", to,
                  static_cast<int>(kind), from, text, ServiceTools::Now());
    m_receivers.insert(to);
    return true;
}

ListenResponse Mailbox::Collect(const std::string& id, int64_t after) {
    // Only noted here and deleted later in DropOldNews. A 0 confirms nothing.
    if (after > 0) m_arrived[id] = after;
    ListenResponse answer;
    Rows row = m_data.Find(
        "SELECT number, kind, accounts.id, nickname, avatar, text FROM news JOIN accounts ON accounts.id = sender "
        "WHERE account = ? AND number > ? ORDER BY number",
        id, after);
    while (row.Next())
        answer.news.push_back({row.Int(0), static_cast<ServiceNewsKind>(row.Int(1)),
                               SDKUser{row.Text(2), row.Text(3), row.Text(4)}, row.Text(5)});
    return answer;
}

void Mailbox::DropOldNews() {
    for (const auto& [id, last] : std::exchange(m_arrived, {}))
        m_data.Change("DELETE FROM news WHERE account = ? AND number <= ?", id, last);
    m_messages.ForgetTheQuiet();
    m_invitations.ForgetTheQuiet();
    m_strangers.ForgetTheQuiet();
    const int64_t now = ServiceTools::Elapsed();
    if (now - m_lastAged < kUseful) return;
    m_lastAged = now;
    // News go in the second round after they came: if the highest number was 70 in the last round,
    // up to 70 go now, and 71 stays until the next one. So even unread news last at least kUseful.
    m_data.Change("DELETE FROM news WHERE number <= ?", m_old);
    Rows last = m_data.Find("SELECT max(number) FROM news");
    if (last.Next()) m_old = last.Int(0);
}
