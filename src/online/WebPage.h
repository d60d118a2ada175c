#pragma once
#include <string>

// What the game shows beside itself: a page of the web in the player's browser, or a text of the game by its key.
struct WebPage {
    static void Open(const std::string& address);
};
