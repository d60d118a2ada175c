/*
 * Stores what the owner announces, rejects or starts, and answers the games' questions about it.
 * Announcements, rejected words and the end of the crossover are rows in the database, so a change
 * holds from the next request on. The challenge and the version are worked out without it.
 */
#include "service/Notices.h"

#include <algorithm>

#include "cloud/ChallengeWeek.h"
#include "cloud/LobbyConst.h"
#include "engine/core/JsonRecords.h"

void Notices::Announce(const std::string& text) {
    m_data.Change("INSERT INTO announcements (text, created) VALUES (?, ?)", text, ServiceTools::Now());
}

void Notices::Reject(const std::string& word) {
    // An empty word would be found everywhere, and CheckText would put in stars without end. A
    // word that is there already is ignored.
    if (!word.empty()) m_data.Change("INSERT OR IGNORE INTO rejected VALUES (?)", word);
}

void Notices::InviteSheep(int days) {
    constexpr int64_t kDay = 24 * 3600;
    // The old row goes first, so that Config finds one end at most. It is stored in seconds, while
    // Now counts milliseconds.
    m_data.Change("DELETE FROM crossover");
    m_data.Change("INSERT INTO crossover VALUES (?)", ServiceTools::Now() / 1000 + days * kDay);
}

AnnouncementsResponse Notices::Announcements(const Caller&) {
    constexpr int64_t kNewFor = 14LL * 24 * 3600 * 1000;
    AnnouncementsResponse answer;
    // The three newest of the last 14 days, the newest first.
    Rows row = m_data.Find("SELECT text FROM announcements WHERE created > ? ORDER BY id DESC LIMIT 3",
                           ServiceTools::Now() - kNewFor);
    while (row.Next()) answer.list.push_back(row.Text(0));
    return answer;
}

// Letters beyond ASCII have no other case here.
static size_t FindWord(const std::string& text, const std::string& word, size_t from) {
    // Bytes outside A to Z are compared as they are, so the result doesn't depend on the locale.
    const auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; };
    const auto found = std::search(text.begin() + static_cast<ptrdiff_t>(from), text.end(), word.begin(), word.end(),
                                   [lower](char a, char b) { return lower(a) == lower(b); });
    return found == text.end() ? std::string::npos : static_cast<size_t>(found - text.begin());
}

TextCheckAnswer Notices::CheckText(const Caller&, const TextCheckRequest& request) {
    TextCheckAnswer answer;
    answer.filtered_text = request.text;
    for (Rows row = m_data.Find("SELECT word FROM rejected"); row.Next();) {
        const std::string word = row.Text(0);
        size_t at = 0;
        while ((at = FindWord(answer.filtered_text, word, at)) != std::string::npos)
            answer.filtered_text.replace(at++, word.size(), "*");
    }
    return answer;
}

GetOneChallengeResponse Notices::Challenge(const Caller&, const GetOneChallengeData& request) {
    // What isn't a number is read as 0, which the clamp below turns into the day 30 days ago.
    // Dates further off than that, either way, give the week at the limit.
    const int64_t now = ServiceTools::Now(), asked = std::atoll(request.date.c_str());
    constexpr int64_t kFar = 30LL * 24 * 3600 * 1000;
    const ChallengeWeek week = ChallengeWeek::At(std::clamp(asked, now - kFar, now + kFar));
    GetOneChallengeResponse answer;
    answer.id = std::to_string(week.number);
    answer.eventdata = WriteJson(week.Words());
    answer.from_date = std::to_string(week.start);
    answer.to_date = std::to_string(week.lastDay);
    return answer;
}

GetConfigRequestInfo Notices::Config(const Caller&) {
    GetConfigRequestInfo answer;
    Rows row = m_data.Find("SELECT expires FROM crossover");
    // Without a row the answer is "0".
    answer.linkageExpire = std::to_string(row.Next() ? row.Int(0) : 0);
    return answer;
}

GetNetVersionRequestInfo Notices::NetVersion(const Caller&) {
    GetNetVersionRequestInfo answer;
    answer.version = LobbyConst::ClientVersion;
    return answer;
}
