#include "service/CloudSaves.h"

static constexpr int kMostSaves = 64;

DefaultResponse CloudSaves::Create(const Caller& caller, const CreateSaveRequest& request) {
    if (request.name.empty() || !ServiceTools::IsPlain(request.name, 100) ||
        !ServiceTools::IsPlain(request.summary, 100))
        throw kMalformed;
    if (request.content.size() > kLargest) throw kTooLarge;
    Rows kept = m_data.Find("SELECT count(*) FROM saves WHERE account = ?", caller.id);
    if (kept.Next() && kept.Int(0) >= kMostSaves) throw kTooLarge;
    m_data.Change("INSERT INTO saves (account, name, summary, address, created, content) VALUES (?, ?, ?, ?, ?, ?)",
                  caller.id, request.name, request.summary, "/save/" + ServiceTools::NewSecret(), ServiceTools::Now(),
                  Blob{request.content});
    return {};
}

SavesResponse CloudSaves::List(const Caller& caller) {
    SavesResponse answer;
    Rows row =
        m_data.Find("SELECT name, summary, address, created FROM saves WHERE account = ? ORDER BY id", caller.id);
    while (row.Next()) answer.list.push_back({row.Text(0), row.Text(1), row.Text(2), row.Int(3)});
    return answer;
}

DefaultResponse CloudSaves::Delete(const Caller& caller, const DeleteSaveRequest& request) {
    m_data.Change("DELETE FROM saves WHERE account = ? AND address = ?", caller.id, request.FileAddress);
    return {};
}

std::optional<std::string> CloudSaves::ContentAt(const std::string& address) {
    Rows row = m_data.Find("SELECT content FROM saves WHERE address = ?", address);
    if (!row.Next()) return {};
    return row.Text(0);
}
