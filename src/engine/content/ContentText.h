#pragma once
#include <memory>
#include <string>

#include "engine/core/Value.h"

class Pack;

// What stands in a .yaml file of a pack.
struct ContentText {
    std::shared_ptr<const Value> value;
    std::string type;      // the class of a data asset, which doesn't stand among its fields
    std::string name;      // the file's, without folders and endings
    std::string fileName;  // for messages
    Pack* pack = nullptr;  // null for text from elsewhere
};
