/*
 * Keeps saved games as rows of a table, each with its content and an address made from a fresh
 * secret. Create first checks the limits of the account, of the sender's address and of the disk,
 * then answers with the new entry in the form that List uses. List and Delete are bound to the
 * caller's id, while ContentAt goes by the address alone.
 */
#include "service/CloudSaves.h"

#include <algorithm>
#include <filesystem>

static constexpr int kMostSaves = 100;  // some twenty of each slot

// The address's bytes are counted by the tables themselves.
void CloudSaves::CheckRoomFor(const Caller& caller, int64_t size) {
    // Without any saves the sum is NULL, which Int reads as 0. With the default limit, 47 MB kept
    // and 2 MB more exceed 48 MB and are refused.
    Rows own = m_data.Find("SELECT count(*), sum(length(content)) FROM saves WHERE account = ?", caller.id);
    if (own.Next() && (own.Int(0) >= kMostSaves || own.Int(1) + size > m_limits.ofAccount)) throw kTooLarge;
    // Found by the same digest that Create stores as home. An address without a row passes.
    Rows home = m_data.Find("SELECT bytes FROM homes WHERE home = ?", Blob{ServiceTools::DigestOf(caller.address)});
    if (home.Next() && home.Int(0) + size > m_limits.ofAddress) throw kTooLarge;
    std::error_code isUnknown;
    // A bare file name has no parent, hence the absolute path. If the disk can't be asked, this
    // check is left out and the save goes on.
    const auto disk = std::filesystem::space(std::filesystem::absolute(m_file).parent_path(), isUnknown);
    if (!isUnknown && static_cast<int64_t>(disk.available) - size < m_limits.reserve) throw kFull;
}

// The number and the time only ever grow, whatever the clocks of the devices, and this one, say.
SavesResponse CloudSaves::Create(const Caller& caller, const CreateSaveRequest& request) {
    if (request.name.empty() || !ServiceTools::IsPlain(request.name, 100) ||
        !ServiceTools::IsPlain(request.summary, 100))
        throw kMalformed;
    CheckRoomFor(caller, static_cast<int64_t>(request.content.size()));
    // If the latest save has 1000 and the clock says 900, the new one gets 1001.
    int64_t created = ServiceTools::Now();
    if (Rows last = m_data.Find("SELECT max(created) FROM saves WHERE account = ?", caller.id); last.Next())
        created = std::max(created, last.Int(0) + 1);
    const std::string address = "/save/" + ServiceTools::NewSecret();
    m_data.Change(
        "INSERT INTO saves (account, name, summary, address, created, content, home) VALUES (?, ?, ?, ?, ?, ?, ?)",
        caller.id, request.name, request.summary, address, created, Blob{request.content},
        Blob{ServiceTools::DigestOf(caller.address)});
    SavesResponse answer;
    answer.list.push_back({request.name, request.summary, address, created, m_data.LastId()});
    return answer;
}

SavesResponse CloudSaves::List(const Caller& caller) {
    SavesResponse answer;
    Rows row =
        m_data.Find("SELECT name, summary, address, created, id FROM saves WHERE account = ? ORDER BY id", caller.id);
    while (row.Next()) answer.list.push_back({row.Text(0), row.Text(1), row.Text(2), row.Int(3), row.Int(4)});
    return answer;
}

DefaultResponse CloudSaves::Delete(const Caller& caller, const DeleteSaveRequest& request) {
    // Another player's address matches no row, and the answer is the same.
    m_data.Change("DELETE FROM saves WHERE account = ? AND address = ?", caller.id, request.FileAddress);
    return {};
}

std::optional<std::string> CloudSaves::ContentAt(const std::string& address) {
    Rows row = m_data.Find("SELECT content FROM saves WHERE address = ?", address);
    if (!row.Next()) return {};
    return row.Text(0);
}
