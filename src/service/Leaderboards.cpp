/*
 * Keeps the weekly scores and statistics in the database and reads the rankings back. Update
 * checks a score, turns it into a merit by which rows can be compared, and stores it if it beats
 * the player's stored one. Ranking and SelfRanking order by merit and then by account, and they
 * have to agree on this, or a player would see two different ranks. The week is worked out anew at
 * each call, so a new week starts with empty boards without anything being reset.
 */
#include "service/Leaderboards.h"

#include <algorithm>
#include <cmath>

#include "cloud/ChallengeWeek.h"

// A score is the level times this, plus the time written as the digits HHMMSS: 3001530 is level 3
// after 15 minutes and 30 seconds.
static constexpr int64_t kTimeDigits = 1000000;

static int Week() { return ChallengeWeek::At(ServiceTools::Now()).number; }

static bool IsBoard(const std::string& key) { return key == RankBoards::Single || key == RankBoards::Double; }
static bool IsStatistic(const std::string& key) {
    return key == RankBoards::TeammateIdFront || key == RankBoards::TeammateIdBack;
}

// Higher for a better score. Nobody is through a level at once.
static int64_t MeritOf(double score) {
    constexpr double kHighest = 10.0 * kTimeDigits + 235959;
    constexpr int64_t kFastest = 20;  // seconds
    // Written with a negation so that NaN fails too. It has to come before the cast, which is
    // undefined for numbers that don't fit.
    if (!(score >= 0 && score <= kHighest) || score != std::floor(score)) throw kMalformed;
    const auto number = static_cast<int64_t>(score);
    const int64_t seconds = number % 100, minutes = number / 100 % 100;
    const bool isEarly = number % kTimeDigits < kFastest;
    if (seconds > 59 || minutes > 59 || (number >= kTimeDigits && isEarly)) throw kMalformed;
    // Turns the time round within its level, so that less time gives more merit: 3001530 becomes
    // 3998469 and the faster 3001200 becomes 3998799, while all of level 4 stays above both.
    return number / kTimeDigits * kTimeDigits + (kTimeDigits - 1 - number % kTimeDigits);
}

DefaultResponse Leaderboards::Update(const Caller& caller, const ScoreRequest& request) {
    if (IsStatistic(request.key)) {
        if (!(request.value >= 0 && request.value < 1e12)) throw kMalformed;
        // The latest value replaces the one before, even a higher one, unlike the scores below.
        m_data.Change("INSERT OR REPLACE INTO statistics (week, name, account, value) VALUES (?, ?, ?, ?)", Week(),
                      request.key, caller.id, request.value);
        return {};
    }
    if (!IsBoard(request.key)) throw kUnknown;
    const int64_t merit = MeritOf(request.value);
    if (request.value < kTimeDigits) return {};  // no level
    // The bare merit is that of the stored row. An equal or worse score changes nothing, so
    // sending the same one twice does no harm.
    m_data.Change(
        "INSERT INTO scores (week, board, account, value, merit) VALUES (?, ?, ?, ?, ?) ON CONFLICT DO UPDATE "
        "SET value = excluded.value, merit = excluded.merit WHERE excluded.merit > merit",
        Week(), request.key, caller.id, request.value, merit);
    return {};
}

RankingResponse Leaderboards::Ranking(const Caller&, const RankingRequest& request) {
    constexpr int kMost = 100;
    RankingResponse answer;
    // The clamp also keeps negative counts out, which SQLite would take for no limit at all.
    Rows row = m_data.Find(
        "SELECT value, id, nickname, avatar FROM scores JOIN accounts ON accounts.id = account "
        "WHERE week = ? AND board = ? ORDER BY merit DESC, account LIMIT ?",
        Week(), request.key, std::clamp(request.count, 0, kMost));
    while (row.Next()) {
        // Ranks count from 0: the size before the entry is added is its place.
        SDKRankingEntry entry{
            static_cast<int>(answer.list.size()), row.Float(0), SDKUser{row.Text(1), row.Text(2), row.Text(3)}, {}};
        Include(request.includeStatistics, entry);
        answer.list.push_back(std::move(entry));
    }
    return answer;
}

void Leaderboards::Include(const std::vector<std::string>& statistics, SDKRankingEntry& entry) {
    for (const std::string& name : statistics) {
        Rows row = m_data.Find("SELECT value FROM statistics WHERE week = ? AND name = ? AND account = ?", Week(), name,
                               entry.User.ObjectId);
        if (row.Next()) entry.IncludedStatistics[name] = row.Float(0);
    }
}

RankingResponse Leaderboards::SelfRanking(const Caller& caller, const RankingRequest& request) {
    RankingResponse answer;
    Rows row = m_data.Find(
        "SELECT value, merit, id, nickname, avatar FROM scores JOIN accounts ON accounts.id = account "
        "WHERE week = ? AND board = ? AND account = ?",
        Week(), request.key, caller.id);
    if (!row.Next()) return answer;
    // Those ahead are counted, which gives the same rank from 0 as the order in Ranking. With four
    // better scores and one equal score of a smaller account id, the rank is 5.
    Rows better = m_data.Find(
        "SELECT count(*) FROM scores WHERE week = ?1 AND board = ?2 AND (merit > ?3 OR (merit = ?3 AND account < ?4))",
        Week(), request.key, row.Int(1), caller.id);
    better.Next();
    answer.list.push_back(
        {static_cast<int>(better.Int(0)), row.Float(0), SDKUser{row.Text(2), row.Text(3), row.Text(4)}, {}});
    return answer;
}

void Leaderboards::DropOldWeeks() {
    // The running week and the one before it stay.
    m_data.Change("DELETE FROM scores WHERE week < ?", Week() - 1);
    m_data.Change("DELETE FROM statistics WHERE week < ?", Week() - 1);
}
