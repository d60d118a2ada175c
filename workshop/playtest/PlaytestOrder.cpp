/*
 * Turns a line of words into an order: each word is a name, with a value after its first '=' if it
 * has one. The words take effect from left to right, so a later one overrides an earlier one for
 * the same field. What depends on several words is settled after the loop, when their order no
 * longer matters.
 */
#include "playtest/PlaytestOrder.h"

#include <sstream>

#include "engine/core/Value.h"
#include "playtest/PlaytestFate.h"

PlaytestOrder PlaytestOrder::Parse(const std::string& text, int seed) {
    PlaytestOrder order{.seed = seed};
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        // "from=tt5" gives "from" and "tt5". Without a sign, as in "mortal", the name is the whole
        // word and the value is empty.
        size_t sign = word.find('=');
        std::string name = word.substr(0, sign);
        std::string value = sign == std::string::npos ? "" : word.substr(sign + 1);
        // Words that only set a flag ignore their value. Numbers go through atoi, so a missing
        // value or one that isn't a number counts as 0.
        if (name == "from")
            order.from = value;
        else if (name == "lift")
            order.takesLift = true;
        else if (name == "flow")
            order.flow = value;
        else if (name == "floors")
            order.floors = std::atoi(value.c_str());
        else if (name == "hero")
            order.hero = value;
        else if (name == "gun")
            order.gun = std::atoi(value.c_str());
        else if (name == "mortal")
            order.isMortal = true;
        else if (name == "deserter")
            order.isDeserter = true;
        else if (name == "challenge")
            order.challenge = value;
        else if (name == "doomed") {
            order.isDoomed = true;
            // An empty moment means that he may die anywhere, so "doomed" alone and
            // "doomed=anywhere" come to the same.
            if (value != "anywhere") order.moment = value;
        } else if (name == "second")
            order.isSecond = true;
        else if (name == "paired")
            order.isPaired = true;
        else if (name == "couch") {
            order.isOnCouch = true;
            // "couch=keys" gives the keys to the first player and "couch=pad" to the second; the
            // other one stays with the pad.
            if (value == "keys") order.hands = PlaytestHands::Keys;
            if (value == "pad") order.secondHands = PlaytestHands::Keys;
        } else if (name == "runs")
            order.runs = std::atoi(value.c_str());
        else if (name == "thumbs")
            order.hands = PlaytestHands::Thumbs;
        else if (name == "untimed")
            order.isTimed = false;
        else if (name == "chaos")
            order.isChaos = true;
        else if (name == "show")
            order.isShow = true;
        else if (name == "hardy")
            order.isHardy = true;
        else if (name == "heir")
            order.isHeir = true;
        else if (name == "arsenal")
            order.arsenal = std::atoi(value.c_str());
        else if (name == "windows")
            order.windows = std::atoi(value.c_str());
        else if (name == "range")
            order.range = value;
        else if (name == "killed") {
            order.isKilled = true;
            order.killedAfter = std::atoi(value.c_str());
        } else if (name == "continued")
            order.isContinued = true;
        else if (name == "sideways")
            order.takesSideWays = true;
        else if (name == "seconds")
            order.seconds = std::atoi(value.c_str());
        else
            throw DataError{Format("A playtest has no '{0}'", word)};
    }
    PlaytestFate::CheckMoment(order.moment);
    const bool isForOne = order.isPaired && !order.moment.empty() && order.moment != "both";
    // Both players need the same seed for this, since its parity chooses: 7 leaves the second one
    // doomed, 8 the first.
    if (isForOne && order.isSecond != (seed % 2 != 0)) order.isDoomed = false;
    // Only after the choice above, or the player who was spared would become mortal with the
    // other.
    order.isMortal |= order.isDoomed;
    return order;
}
