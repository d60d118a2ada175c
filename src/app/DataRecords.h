#pragma once
#include <string>
#include <vector>

// The rows of the data tables. ParseDataRow reads a line's columns in the order of the fields.

// A character in the shop of skins and in the wardrobe.
struct DR_ShopRoleData {
    int Id = 0;
    int RoleType = 0;  // PlayableCharacters
    std::string RoleName;
    std::string LeftIcon;
    int IsLock = 0;
    std::vector<int> RoleSkinList;  // rows of DR_RoleSkinData

    void ParseDataRow(const std::string& dataLine);
};

struct DR_RoleSkinData {
    int Id = 0;
    std::string Name;
    std::string skinDescribe;
    int ForRole = 0;
    int GameSkinID = 0;  // the costume
    int CanUse = 0;
    std::string IconStr;
    int Price = 0;
    int NeedDebris = 0;
    int BuyType = 0;  // at first: 1 unlocked, 2 by fragments, 3 for diamonds

    void ParseDataRow(const std::string& dataLine);
};

struct DRDropConfig {
    int Id = 0;
    std::string Type;
    std::string Name;

    void ParseDataRow(const std::string& dataLine);
};

// Has a column of every kind.
struct DRTest {
    int Id = 0;
    int Type = 0;
    std::string Name;
    std::vector<std::string> TestListString;
    std::vector<int> TestListInt;
    std::vector<float> TestListFloat;
    std::vector<std::vector<std::string>> TestListListString;
    std::vector<std::vector<int>> TestListListInt;
    std::vector<std::vector<float>> TestListListFloat;

    void ParseDataRow(const std::string& dataLine);
};
