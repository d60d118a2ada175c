#pragma once
#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

// What the service's owner tells all players, and the words that he doesn't want to read.
class Notices {
public:
    explicit Notices(Database& data) : m_data(data) {}

    static constexpr size_t kLongestAnnouncement = 1000;  // bytes, which a window can show
    void Announce(const std::string& text);
    void Reject(const std::string& word);
    // For so many days from now, players find its fleece; 0 ends that.
    void InviteSheep(int days);

    AnnouncementsResponse Announcements(const Caller& caller);
    TextCheckAnswer CheckText(const Caller& caller, const TextCheckRequest& request);
    GetOneChallengeResponse Challenge(const Caller& caller, const GetOneChallengeData& request);
    GetConfigRequestInfo Config(const Caller& caller);
    GetNetVersionRequestInfo NetVersion(const Caller& caller);

private:
    Database& m_data;
};
