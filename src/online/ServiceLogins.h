#pragma once
#include <string>

#include "engine/core/Dictionary.h"
#include "online/SDKRecords.h"

// What this device keeps to be known again by the online services it has been to. Only its owner can read it.
struct ServiceLogin {
    std::string token;     // of the session; empty after logging out
    std::string guestKey;  // of this device's own guest account
    SDKUser player;        // who belongs to the token: he may play while the service is away
    bool isVisitor = false;
    std::string guest;  // the number of who has played here without an account
};

struct ServiceLogins {
    // Those at the configured service; no other is ever told them.
    static ServiceLogin Load();
    static void Save(const ServiceLogin& login);
    // Makes one if there is none yet.
    static std::string GuestKey();
};
