#pragma once

// The enemies that the code names.
struct GlobalEnemyGuids {
    static constexpr const char* ZivudaZivaToadieAngry = "d4dd2b2bbda64cc9bcec534b4e920518";
    static constexpr const char* GraspMaster = "22fc2c2c45fb47cf9fb5f7b043a70122";
    static constexpr const char* AdvancedVivOdi = "05b8afe0b6cc4fffa9dc6036fa24c8ec";
};

// The encounters that the code names.
struct GlobalEncounterGuids {
    static constexpr const char* Mimic = "0dcef380e17d409684da9787b04994bf";
};
