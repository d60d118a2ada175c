#pragma once
#include <memory>

// Keeps players from everything else while the game waits for a service, as long as this or a copy of it lives. Whoever
// is to answer takes one along, so that it goes with the answer, and also when there will never be one:
//     service->AskFriend(id, [waiting = WaitingSign()](bool isFriend) { ... });
class WaitingSign {
public:
    WaitingSign();

private:
    std::shared_ptr<void> m_hold;
};

// Hides the sign while the player himself is asked something.
class WaitingBreak {
public:
    WaitingBreak();

private:
    std::shared_ptr<void> m_hold;
};
