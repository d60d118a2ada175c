#pragma once
#include "engine/net/UdpSocket.h"

// Where no relay is configured, the players of one network find each other all the same: whoever makes a room starts a
// relay beside the game, and the others hear of it.
class LocalRelay {
public:
    // Starts the program. It ends by itself when nobody has needed it for a while, and outlives this game until then.
    static bool Start(int port);
    // What it tells the network, again and again.
    static void Announce(UdpSocket& socket, int port);

    // Where the one is that was heard of last, with its port; empty after some seconds without a word.
    std::string Address(float now);

private:
    UdpSocket m_news;
    std::string m_address;
    float m_heardAt = 0;
};
