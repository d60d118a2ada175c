#pragma once
#include <string>

// An item of the heist crew. All those of a player remember the same order of the crew's companions.
struct IPaydayItem {
    virtual ~IPaydayItem() = default;

    void StoreData(const std::string& id1, const std::string& id2, const std::string& id3) {
        ID01 = id1;
        ID02 = id2;
        ID03 = id3;
        HasSetOrder = true;
    }
    const std::string& GetID(int placement) const { return placement == 0 ? ID01 : placement == 1 ? ID02 : ID03; }
    bool HasCachedData() const { return HasSetOrder; }

protected:
    bool HasSetOrder = false;
    std::string ID01, ID02, ID03;
};
