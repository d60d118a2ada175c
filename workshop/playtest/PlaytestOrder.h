#pragma once
#include <string>

#include "playtest/PlaytestHands.h"

// What a playtest shall do, written as "from=tt5 floors=2 mortal".
struct PlaytestOrder {
    int seed = 0;
    std::string from;        // the floor's scene; empty for the run's first one
    bool takesLift = false;  // to it, from the hub, where two find it built
    std::string flow;        // the first floor's plan; empty for its usual ones
    int floors = 0;          // 0 for all there are
    std::string hero;        // a part of the template's name; empty for the seed's own
    int gun = 0;             // the id of the only one that he has, and keeps; 0 for an ordinary run
    bool isMortal = false;
    bool isDoomed = false;    // and now and then something kills him, wherever he is
    std::string moment;       // in which he dies, once on each floor; of two players the seed chooses one
    bool isDeserter = false;  // something takes him out of each fight once
    std::string challenge;    // each fight has this one, such as King
    bool isPaired = false;    // two play together
    bool isOnCouch = false;   // the same on one device
    PlaytestHands hands = PlaytestHands::Pad, secondHands = PlaytestHands::Pad;
    bool isSecond = false;  // of two players, who dies at other times
    int runs = 1;           // one after the other, once he has died
    bool isTimed = true;    // slow frames are a fault
    bool isChaos = false;
    bool isShow = false;   // a scene that has no run
    bool isHardy = false;  // errors in the log don't end it
    bool isHeir = false;   // goes on as the host when the host has left
    int arsenal = 0;    // try all guns and items, in so many parts, of which the seed says one; 0 for an ordinary run
    std::string range;  // measure how well the gun hits, with "mouse" or "pad"; empty for an ordinary run
    int windows = 0;    // open so many over the game while something happens; 0 for an ordinary run
    int seconds = 0;    // after which the run ends well; 0 for as long as it takes
    bool isKilled = false;       // the system ends the program at once, as phones do
    int killedAfter = 0;         // after so many seconds; 0 for some rooms, which the seed says
    bool takesSideWays = false;  // to every floor beside the main road
    bool isContinued = false;    // what was saved goes on

    // Throws DataError for what it doesn't understand.
    static PlaytestOrder Parse(const std::string& text, int seed);
};
