#pragma once

// The program around the game: reads the options, opens what the game is shown and heard through, and runs the frames.
struct Program {
    static int Run(int argumentCount, char** arguments);
};
