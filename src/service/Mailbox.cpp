#include "service/Mailbox.h"

#include "service/Accounts.h"

static constexpr size_t kLongestMessage = 2000;
static constexpr int kMostNews = 200;
static constexpr int64_t kUseful = 60 * 1000;

DefaultResponse Mailbox::SendMessage(const Caller& caller, const MessageRequest& request) {
    if (!ServiceTools::IsPlain(request.text, kLongestMessage)) throw kTooLarge;
    Send(request.to, ServiceNewsKind::Message, caller.id, request.text);
    return {};
}

void Mailbox::Send(const std::string& to, ServiceNewsKind kind, const std::string& from, const std::string& text) {
    m_accounts.UserOf(to);
    Rows waiting = m_data.Find("SELECT count(*) FROM news WHERE account = ?", to);
    if (waiting.Next() && waiting.Int(0) >= kMostNews) throw kBusy;
    m_data.Change("INSERT INTO news (account, kind, sender, text, created) VALUES (?, ?, ?, ?, ?)", to,
                  static_cast<int>(kind), from, text, ServiceTools::Now());
    m_receivers.insert(to);
}

ListenResponse Mailbox::Collect(const std::string& id, int64_t after) {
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
    m_data.Change("DELETE FROM news WHERE created < ?", ServiceTools::Now() - kUseful);
}
