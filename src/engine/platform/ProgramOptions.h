#pragma once
#include <optional>
#include <span>
#include <string>

#include "engine/net/Step.h"

// What the command line asks for.
struct ProgramOptions {
    bool isHelpWanted = false;
    std::string scene = "launch";
    std::string contentFolder;  // empty for the one beside the program
    std::string dataFolder;     // empty for the usual one, or a new one for runs with fixed steps
    std::optional<int> seed;
    bool isOffscreen = false;
    bool isDrawn = true;
    int width = 1280;
    int height = 720;
    bool isSizeGiven = false;
    int dotsPerInch = 0;   // 0 for the screen's own
    int notch = 0;         // at the left and the right, in pixels
    std::string language;  // its code, as "zh"; empty for the system's
    int frames = 0;        // 0 to go on until the player ends it
    std::string inputFile;
    std::optional<std::string> playtest;  // what the game shall do when it plays itself
    int rate = 60;                        // of those frames in a second; 0 if they are uneven
    bool isPaced = false;
    int speed = 1;             // of paced time
    std::string relayAddress;  // empty for the configured one
    StepSeat step;             // beside other programs, if it names a meeting
    bool isTimed = false;      // tells what frames spend their time on
    std::string pictureFile;
    std::string soundFile;

    // Runs that can be repeated: every frame lasts as long each time.
    bool HasFixedSteps() const { return frames > 0 || !inputFile.empty() || playtest || !step.meeting.empty(); }

    // Throws DataError for what it doesn't understand.
    static ProgramOptions Parse(std::span<char* const> arguments);
    static std::string Help();
};
