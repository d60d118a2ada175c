#pragma once

// The encounters that the code names.
struct GlobalEncounterGuids {
    static constexpr const char* Mimic = "0dcef380e17d409684da9787b04994bf";
};
