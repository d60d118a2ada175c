/*
 * Declares the part of the service that keeps friendships, friend requests and rich presence, and
 * finds players by nickname or id. OnlineService offers its public methods to the games under
 * names and hands each the Caller. Friends and requests live in the database, so the object itself
 * holds no lists, only references.
 */
#pragma once
#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

class Accounts;
class Mailbox;
class Presence;

// Who is whose friend, and who wants to be.
class Friendships {
public:
    Friendships(Database& data, Accounts& accounts, Mailbox& mailbox, const Presence& presence)
        : m_data(data), m_accounts(accounts), m_mailbox(mailbox), m_presence(presence) {}

    FriendsResponse SearchByNickName(const Caller& caller, const SearchRequest& request);
    FriendsResponse SearchByObjectId(const Caller& caller, const SearchRequest& request);
    FriendsResponse List(const Caller& caller);

    DefaultResponse Add(const Caller& caller, const SearchRequest& request);
    DefaultResponse Delete(const Caller& caller, const SearchRequest& request);
    FriendRequestsResponse Requests(const Caller& caller);
    DefaultResponse AnswerRequest(const Caller& caller, const FriendAnswerRequest& request);

    DefaultResponse SetRichPresence(const Caller& caller, const RichPresenceRequest& request);

private:
    FriendsResponse Read(Rows users);
    void Befriend(const std::string& one, const std::string& other);
    void CheckRoomFor(const std::string& id);

    // References, not owned: all four objects have to outlive this one.
    Database& m_data;
    Accounts& m_accounts;
    Mailbox& m_mailbox;
    const Presence& m_presence;
};
