#pragma once
#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

// Who may play here: accounts with a name and a password, and guests, whom a secret of their device makes known. Each
// login begins a session, which ends by itself when it isn't used for a month.
class Accounts {
public:
    explicit Accounts(Database& data) : m_data(data) {}

    // --- In two steps, since passwords take their time ---

    // Throws for what can't be a new account.
    void CheckNew(const AccountRequest& request);
    SessionResponse Create(const AccountRequest& request, const std::string& passwordHash);
    // Whose name it is, the first one or the one that others read, and what is stored of his password; of nobody's for
    // an unknown name, so that both take the same time.
    struct Owner {
        std::string id;
        std::string passwordHash;
    };
    Owner OwnerOf(const std::string& name);
    SessionResponse LogIn(const std::string& id);
    static bool IsPassword(const std::string& password);
    // Whoever knows the old one is logged out. False for a guest, who has none.
    bool SetPassword(const std::string& id, const std::string& passwordHash);

    SessionResponse LogInGuest(const GuestRequest& request);
    SessionResponse Resume(const std::string& token);
    void LogOut(const std::string& token);
    // The account of a session; empty when there is none.
    std::string AccountOf(const std::string& token);
    void DropOldSessions();
    // Who came once, more than a month ago, and has left nothing here. Looks at some accounts with each call.
    void DropUnusedGuests();

    // With all that is kept of it.
    DefaultResponse Delete(const Caller& caller);

    static bool IsName(const std::string& name);
    // No other account than this one is called so.
    bool IsFree(const std::string& name, const std::string& id);
    UserResponse ChangeNickName(const Caller& caller, const NickNameRequest& request);
    void SetNickName(const std::string& id, const std::string& nickname);
    // Throws for an unknown one.
    SDKUser UserOf(const std::string& id);

private:
    std::string Insert(const std::string& name, const std::string& passwordHash, const std::string& guestKey,
                       const std::string& nickname);
    SessionResponse Begin(const std::string& id, bool isVisitor);

    Database& m_data;
    std::string m_lastLookedAt;
};
