#pragma once

// The program around the game: reads the options, opens what the game is shown and heard through, and runs the frames.
class Program {
public:
    // Returns what main returns: 0 when all went well, 1 after an error in a run that can be repeated, 2 for options
    // that it doesn't understand.
    static int Run(int argumentCount, char** arguments);

    // At the end of the frame.
    static void Quit();

    static bool IsFocused();
    // The system's: they tell all components.
    static void SetFocused(bool isFocused);
    static void SetPaused(bool isPaused);
};
