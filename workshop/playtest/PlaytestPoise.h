#pragma once
#include <string>

class PlayerController;

// What a hero can do, and how he and his world look, while nothing is done to him.
class PlaytestPoise {
public:
    // As he is now, he shall be again.
    void Remember(const PlayerController& hero);
    // What differs from it, in words; empty when all is well.
    std::string Missing(const PlayerController& hero) const;
    // What of it concerns the screen alone.
    static std::string MissingInPicture();

private:
    struct Measures {
        float speed = 0, rollDistance = 0, rollTime = 0;
    };
    static Measures Measure(const PlayerController& hero);

    Measures m_before;
};
