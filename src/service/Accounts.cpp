/*
 * Keeps accounts, sessions and names in the tables of a database. Create, LogIn and LogInGuest all
 * end in Begin, which hands out a fresh token and stores its digest; AccountOf later turns a token
 * back into an account's id, and Resume builds on that. Passwords aren't hashed or compared here:
 * OwnerOf gives out the stored hash, Create and SetPassword take a finished one. An account whose
 * name is NULL is a guest, and several queries rely on this. Refused names, passwords and logins
 * are thrown.
 */
#include "service/Accounts.h"

#include <sodium.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/Utf8.h"

static constexpr size_t kMaxName = 20, kMinPassword = 8, kMaxPassword = 64;
// Milliseconds, thirty days and one day. The LL matters: 30 * 24 * 3600 * 1000 is 2592000000, more
// than an int of 32 bits can hold.
static constexpr int64_t kSessionTime = 30LL * 24 * 3600 * 1000, kRenewAfter = 24LL * 3600 * 1000;

// With what can't be seen, or turns the line around, two names look the same.
static bool IsHidden(char32_t character) {
    // Pairs of the first and the last character, both included; a single one such as 0x00AD stands
    // at both ends.
    static constexpr std::pair<char32_t, char32_t> kHidden[] = {
        {0x00A0, 0x00A0}, {0x00AD, 0x00AD}, {0x034F, 0x034F}, {0x061C, 0x061C}, {0x115F, 0x1160}, {0x17B4, 0x17B5},
        {0x180B, 0x180F}, {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3000, 0x3000},
        {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(
        kHidden, [character](const auto& range) { return character >= range.first && character <= range.second; });
}

// Names stand in messages, whose parts | separates, and in texts with tags.
bool Accounts::IsName(const std::string& name) {
    // IsHidden compares whole characters, so the name is decoded first. Spaces at the ends or in
    // pairs are refused because "Ann" and "Ann " would look alike and yet be two names.
    return ServiceTools::IsPlain(name, kMaxName) && name.size() >= 2 &&
           name.find_first_of("<>|#") == std::string::npos && name.find("  ") == std::string::npos &&
           name.front() != ' ' && name.back() != ' ' && std::ranges::none_of(Utf8::ToCharacters(name), IsHidden);
}

// Names for logging in and nicknames share one pool, so nobody can take as a nickname what another
// logs in with. The account's own row is left out, which lets him use his own name for both.
bool Accounts::IsFree(const std::string& name, const std::string& id) {
    return !m_data.Find("SELECT 1 FROM accounts WHERE (name = ?1 OR nickname = ?1) AND id != ?2", name, id).Next();
}

// --- New ones ---

void Accounts::CheckNew(const AccountRequest& request) {
    if (!IsName(request.name) || (!request.nickname.empty() && !IsName(request.nickname)))
        throw Refusal{kServiceBadRequest, "#T_ACCOUNT_BAD_NAME"};
    // Only the length is judged here, and before the tables are asked.
    if (!IsPassword(request.password)) throw Refusal{kServiceBadRequest, "#T_ACCOUNT_SHORT_PASSWORD"};
    if (!IsFree(request.name, "") || (!request.nickname.empty() && !IsFree(request.nickname, "")))
        throw Refusal{kServiceTaken, "#T_ACCOUNT_TAKEN"};
}

SessionResponse Accounts::Create(const AccountRequest& request, const std::string& passwordHash) {
    CheckNew(request);  // another one may have come first
    // Without a nickname others read the login name, so CheckNew lets an empty one pass.
    const std::string& nickname = request.nickname.empty() ? request.name : request.nickname;
    return Begin(Insert(request.name, passwordHash, "", nickname), false);
}

// Twelve digits, of which the seventh isn't 0: scores of two tell them as two numbers of six.
static std::string NewAccountId() {
    // Each half runs from 100000 to 999999, so it has six digits and doesn't begin with 0: draws
    // of 5 and 23456 give 100005123456.
    constexpr uint32_t kLeast = 100000, kCount = 900000;
    return Format("{0}{1}", kLeast + randombytes_uniform(kCount), kLeast + randombytes_uniform(kCount));
}

std::string Accounts::Insert(const std::string& name, const std::string& passwordHash, const std::string& guestKey,
                             const std::string& nickname) {
    // Draws again until no account has this id.
    std::string id = NewAccountId();
    while (m_data.Find("SELECT 1 FROM accounts WHERE id = ?", id).Next()) id = NewAccountId();
    // An empty name or key becomes NULL: the NULL name marks a guest, and a NULL key equals no
    // digest in LogInGuest. Without a nickname the first half of the id serves, so 123456654321 is
    // called Guest123456.
    m_data.Change(
        "INSERT INTO accounts (id, name, password, guestKey, nickname, created) "
        "VALUES (?, nullif(?, ''), ?, nullif(?, x''), ?, ?)",
        id, name, passwordHash, Blob{guestKey}, nickname.empty() ? "Guest" + id.substr(0, 6) : nickname,
        ServiceTools::Now());
    return id;
}

// --- Logins ---

Accounts::Owner Accounts::OwnerOf(const std::string& name) {
    // A comparison gives 0 or 1 in SQLite, so ordering by name != ?1 puts the account with this
    // login name before one that merely has it as a nickname. Guests are left out, since they have
    // no password.
    Rows row = m_data.Find(
        "SELECT id, password FROM accounts WHERE (name = ?1 OR nickname = ?1) AND name IS NOT NULL "
        "ORDER BY name != ?1 LIMIT 1",
        name);
    if (row.Next()) return {row.Text(0), row.Text(1)};
    // The cost of checking a hash is written in its own text. If the cost of the real ones
    // changes, this has to change too, or the time of the answer would tell whether a name exists.
    static constexpr const char* kNobodys =
        "$argon2id$v=19$m=19456,t=2,p=1$AAAAAAAAAAAAAAAAAAAAAA$AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA";
    return {"", kNobodys};
}

// Checks no password: the caller must have compared it with the hash from OwnerOf before. The
// empty id that OwnerOf gives for nobody is refused here.
SessionResponse Accounts::LogIn(const std::string& id) {
    if (!m_data.Find("SELECT 1 FROM accounts WHERE id = ?", id).Next())
        throw Refusal{kServiceNotAllowed, "#T_ACCOUNT_WRONG"};
    return Begin(id, false);
}

bool Accounts::IsPassword(const std::string& password) {
    // Counts bytes: 64 characters of UTF-8 take at most 64 * 4 = 256.
    return password.size() >= kMinPassword && password.size() <= kMaxPassword * 4;
}

bool Accounts::SetPassword(const std::string& id, const std::string& passwordHash) {
    if (m_data.Change("UPDATE accounts SET password = ? WHERE id = ? AND name IS NOT NULL", passwordHash, id) == 0)
        return false;
    // All sessions end, also that of the player who made the change, so he needs a new login.
    m_data.Change("DELETE FROM sessions WHERE account = ?", id);
    return true;
}

SessionResponse Accounts::LogInGuest(const GuestRequest& request) {
    constexpr size_t kKeySize = 64;
    if (request.key.size() != kKeySize) throw kMalformed;
    // The table holds the digest alone, so the device's key can't be read from it. The same key
    // leads to the same account again; an unknown one makes a new guest.
    const std::string digest = ServiceTools::DigestOf(request.key);
    std::string id;
    if (Rows row = m_data.Find("SELECT id FROM accounts WHERE guestKey = ?", Blob{digest}); row.Next())
        id = row.Text(0);
    if (id.empty()) id = Insert("", "", digest, "");
    return Begin(id, true);
}

SessionResponse Accounts::Begin(const std::string& id, bool isVisitor) {
    SessionResponse answer;
    answer.token = ServiceTools::NewSecret();
    // Throws for an unknown id before any session is dropped or written.
    answer.user = UserOf(id);
    answer.isVisitor = isVisitor;
    // The nine sessions that expire last stay and the new one makes ten. With ten stored, the one
    // that expires first has to go.
    m_data.Change(
        "DELETE FROM sessions WHERE account = ?1 AND token NOT IN "
        "(SELECT token FROM sessions WHERE account = ?1 ORDER BY expires DESC LIMIT 9)",
        id);
    m_data.Change("INSERT INTO sessions (token, account, expires) VALUES (?, ?, ?)",
                  Blob{ServiceTools::DigestOf(answer.token)}, id, ServiceTools::Now() + kSessionTime);
    return answer;
}

std::string Accounts::AccountOf(const std::string& token) {
    if (token.empty()) return {};
    const std::string digest = ServiceTools::DigestOf(token);
    const int64_t now = ServiceTools::Now();
    std::string id;
    int64_t expires = 0;
    if (Rows row = m_data.Find("SELECT account, expires FROM sessions WHERE token = ?", Blob{digest}); row.Next()) {
        id = row.Text(0);
        expires = row.Int(1);
    }
    // An unknown token leaves expires at 0 and is turned away here like an ended session.
    if (expires < now) return {};
    // Use prolongs a session, but with at most about one write a day instead of one with each
    // request. After 25 hours a new session has 28 days and 23 hours left, less than 29 days, and
    // gets its full thirty again.
    if (expires < now + kSessionTime - kRenewAfter)
        m_data.Change("UPDATE sessions SET expires = ? WHERE token = ?", now + kSessionTime, Blob{digest});
    return id;
}

SessionResponse Accounts::Resume(const std::string& token) {
    // This may prolong the session as well. The token stays the same and no further session is
    // made.
    const std::string id = AccountOf(token);
    if (id.empty()) throw kEnded;
    SessionResponse answer;
    answer.token = token;
    answer.user = UserOf(id);
    answer.isVisitor = m_data.Find("SELECT 1 FROM accounts WHERE id = ? AND name IS NULL", id).Next();
    return answer;
}

void Accounts::LogOut(const std::string& token) {
    m_data.Change("DELETE FROM sessions WHERE token = ?", Blob{ServiceTools::DigestOf(token)});
}

void Accounts::DropOldSessions() { m_data.Change("DELETE FROM sessions WHERE expires < ?", ServiceTools::Now()); }

void Accounts::DropUnusedGuests() {
    constexpr int kAtOnce = 50;
    // Goes through the accounts in the order of their ids, fifty with each call, and remembers
    // where it stopped. With 120 accounts the calls look at 50, 50, 20 and none, and then it
    // starts from the beginning.
    const std::string first = m_lastLookedAt;
    std::vector<std::string> ids;
    for (Rows row = m_data.Find("SELECT id FROM accounts WHERE id > ? ORDER BY id LIMIT ?", first, kAtOnce);
         row.Next();)
        ids.push_back(row.Text(0));
    m_lastLookedAt = ids.empty() ? "" : ids.back();
    std::vector<std::string> unused;
    // Any row in sessions protects a guest, even an expired one, so he goes only after
    // DropOldSessions has removed it. The ids are gathered first and deleted afterwards, when no
    // query is reading the accounts any more.
    for (const std::string& id : ids)
        if (m_data
                .Find("SELECT 1 FROM accounts WHERE id = ?1 AND name IS NULL AND playTime = 0 AND created < ?2 "
                      "AND NOT EXISTS (SELECT 1 FROM sessions WHERE account = ?1) "
                      "AND NOT EXISTS (SELECT 1 FROM saves WHERE account = ?1) "
                      "AND NOT EXISTS (SELECT 1 FROM friendships WHERE account = ?1)",
                      id, ServiceTools::Now() - kSessionTime)
                .Next())
            unused.push_back(id);
    for (const std::string& id : unused) Delete({id, ""});
}

// Friendships, requests and news name two accounts, so both columns are searched; otherwise other
// players would keep rows that lead to nobody. A new table that refers to accounts needs its own
// line here.
DefaultResponse Accounts::Delete(const Caller& caller) {
    const std::string& id = caller.id;
    m_data.Change("DELETE FROM accounts WHERE id = ?", id);
    m_data.Change("DELETE FROM sessions WHERE account = ?", id);
    m_data.Change("DELETE FROM uses WHERE account = ?", id);
    m_data.Change("DELETE FROM friendships WHERE ?1 IN (account, friend)", id);
    m_data.Change("DELETE FROM requests WHERE ?1 IN (sender, receiver)", id);
    m_data.Change("DELETE FROM presence WHERE account = ?", id);
    m_data.Change("DELETE FROM news WHERE ?1 IN (account, sender)", id);
    m_data.Change("DELETE FROM saves WHERE account = ?", id);
    m_data.Change("DELETE FROM scores WHERE account = ?", id);
    m_data.Change("DELETE FROM statistics WHERE account = ?", id);
    return {};
}

// --- Names ---

UserResponse Accounts::ChangeNickName(const Caller& caller, const NickNameRequest& request) {
    SetNickName(caller.id, request.nickname);
    UserResponse answer;
    answer.user = UserOf(caller.id);
    return answer;
}

void Accounts::SetNickName(const std::string& id, const std::string& nickname) {
    if (!IsName(nickname)) throw Refusal{kServiceBadRequest, "#T_ACCOUNT_BAD_NAME"};
    // His own row doesn't count, so setting the same nickname again isn't refused.
    if (!IsFree(nickname, id)) throw Refusal{kServiceTaken, "#T_ACCOUNT_TAKEN"};
    m_data.Change("UPDATE accounts SET nickname = ? WHERE id = ?", nickname, id);
}

SDKUser Accounts::UserOf(const std::string& id) {
    Rows row = m_data.Find("SELECT id, nickname, avatar FROM accounts WHERE id = ?", id);
    if (!row.Next()) throw kUnknown;
    return {row.Text(0), row.Text(1), row.Text(2)};
}
