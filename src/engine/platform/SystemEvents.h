#pragma once

// What the system tells the program: input goes to InputFeed and the devices, the rest to the program.
class SystemEvents {
public:
    static void Open();
    static void Close();
    // Handles all that has come since the last call. While a script plays, only the window's size and its closing
    // count.
    static void Handle(bool isInputHeard);
};
