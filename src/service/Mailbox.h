#pragma once
#include <unordered_set>

#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "engine/net/Budget.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

class Accounts;

// Keeps what players shall hear until their games have it, or until it is too old to be of use.
class Mailbox {
public:
    struct MailLimits {
        Allowance messages{40, 4};           // of a player
        Allowance invitations{3, 1 / 20.0};  // of a player to another one
        Allowance strangers{5, 1 / 60.0};    // who ask a player for his friendship
    };
    Mailbox(Database& data, Accounts& accounts, const MailLimits& limits)
        : m_data(data),
          m_accounts(accounts),
          m_messages(limits.messages),
          m_invitations(limits.invitations),
          m_strangers(limits.strangers) {}

    DefaultResponse SendMessage(const Caller& caller, const MessageRequest& request);
    // False when there is no room for them, or he has been asked enough.
    bool Send(const std::string& to, ServiceNewsKind kind, const std::string& from, const std::string& text);
    // Those after the given one, up to which all have arrived.
    ListenResponse Collect(const std::string& id, int64_t after);
    void DropOldNews();

    // Who got news since the last call.
    std::unordered_set<std::string> TakeReceivers() { return std::exchange(m_receivers, {}); }

private:
    void CheckInvitation(const Caller& caller, const std::string& to);

    Database& m_data;
    Accounts& m_accounts;
    Budgets<std::string> m_messages, m_invitations, m_strangers;
    std::unordered_set<std::string> m_receivers;
    std::unordered_map<std::string, int64_t> m_arrived;  // by account; they go at the next tidying
    int64_t m_lastAged = 0, m_old = 0;                   // news up to this number were there before
};
