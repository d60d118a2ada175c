/*
 * Names fixed pickup ids as compile-time integers, so code can use them without an instance, even
 * in constant expressions such as case labels. The numbers follow no scheme that code could
 * compute with, so each pickup has to be looked up by its own name.
 */
#pragma once

// The ids of pickups that the code names.
struct GlobalItemIds {
    static constexpr int SmallHeart = 73;
    static constexpr int FullHeart = 85;
    static constexpr int AmmoPickup = 78;
    static constexpr int SpreadAmmoPickup = 600;
    static constexpr int ViveviVezuriChallengeGun = 251;
    static constexpr int UnfinishedGun = 83;
    static constexpr int FinishedGun = 762;
    static constexpr int Vevodudiz = 417;
    static constexpr int Spice = 276;
    static constexpr int CathedralCrest = 305;
    static constexpr int RobotArm = 415;
    static constexpr int RobotBalloons = 416;
    static constexpr int Junk = 127;
    static constexpr int JunkTruth = 148;
    static constexpr int SackKnightBoon = 580;
    static constexpr int GoldJunk = 641;
    static constexpr int Key = 67;
    static constexpr int Blank = 224;
    static constexpr int GlassWardStone = 565;
    static constexpr int Map = 137;
    static constexpr int SevenLeafClover = 289;
    static constexpr int EitrShield = 447;
    static constexpr int Dudavor = 507;
    static constexpr int RatKey = 727;
    static constexpr int GunMimicID = 734;
    static constexpr int RodIzaItem = 832;
    static constexpr int RodIzaGun = 833;
    // The six notes have consecutive ids, from 243 to 248, in the order of their numbers.
    static constexpr int RatNote01 = 243;
    static constexpr int RatNote02 = 244;
    static constexpr int RatNote03 = 245;
    static constexpr int RatNote04 = 246;
    static constexpr int RatNote05 = 247;
    static constexpr int RatNote06 = 248;
    // The five tokens fill the range from 467 to 471, but not in the order in which they are
    // listed: Castle is 469, Mines 468. Don't derive one from another by counting up.
    static constexpr int MasteryToken_Castle = 469;
    static constexpr int MasteryToken_Tombrel = 471;
    static constexpr int MasteryToken_Mines = 468;
    static constexpr int MasteryToken_Catacombs = 470;
    static constexpr int MasteryToken_Forge = 467;
};
