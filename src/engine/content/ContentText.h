#pragma once
#include <string>

#include "engine/core/Value.h"

class Pack;

// What stands in a .yaml file of a pack.
struct ContentText {
    Value value;
    std::string name;      // the file's, without folders and endings
    std::string fileName;  // for messages
    Pack* pack = nullptr;  // null for text from elsewhere
};
