#pragma once
#include "engine/net/MessageLink.h"
#include "service/OnlineService.h"

// Players who behave: each waits for news, and every few seconds tells where he is, writes to another one, looks at the
// ranking or his friends, or stores his progress. Some play together through the relay, and tell each other where they
// are many times a second.
class Crowd {
public:
    struct Size {
        int players = 0;
        int inRooms = 0;
        double secondsBetweenActs = 4;
        size_t savedBytes = 0;  // of a save; 0 for none
    };
    Crowd(int webPort, int relayPort, const Size& size);
    ~Crowd();

    // Until everybody is logged in, or has met his partner. False when that takes too long.
    bool Gather(double seconds);
    void Play(double seconds);

    // Milliseconds, in order.
    const std::vector<double>& Requests();
    const std::vector<double>& Words();
    // The slowest request and word since the last question.
    struct Slowest {
        double request = 0, word = 0;
        std::string function;
    };
    Slowest TakeSlowest() { return std::exchange(m_slowest, {}); }
    int failures = 0;   // requests without the answer that was due
    int thrownOut = 0;  // of rooms, or of the service
    std::vector<std::string> ids;
    std::vector<std::string> roomIds;

private:
    class Connection;
    struct Player;
    struct Partner;

    void AnswerRequests(int milliseconds);
    void HandleAnswer(Player& player, bool isNews, double time);
    void HearRelay();
    void HandleNotice(uint32_t line, std::string_view bytes);
    void TalkInRooms();

    Size m_size;
    int m_epoll;
    int m_relayPort;
    std::vector<std::unique_ptr<Player>> m_players;
    MessageLink m_link;
    std::unordered_map<uint32_t, Partner> m_partners;  // by their lines
    int m_met = 0;
    bool m_isMeasuring = false;
    uint32_t m_random = 7;
    std::vector<double> m_requests, m_words;
    Slowest m_slowest;
};
