#pragma once
#include <string>

// What is shown of a save in the cloud without loading it.
struct CloudSaveInfo {
    std::string saveTime;  // Unix time in milliseconds
    int metaCurrencyNum = 0;
    std::string gameTime;  // seconds
    std::string passNum;
};
